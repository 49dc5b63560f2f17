#include "home/top_players/weekly_rewards.h"

#include "avatars/avatar_view.h"
#include "device/server_address.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "kit/button.h"
#include "kit/looks.h"
#include "online/online_runtime.h"
#include "online/session/ranking_sync.h"
#include "wire/addresses.h"

using engine::Color;
using engine::Object;
using engine::Ref;
using engine::Time;
using Rewards = VRXWeeklyTop3RewardButtonsV1;

namespace {

constexpr float PollEvery = 45, RefreshEvery = 0.5f, Width = 942, Height = 64, FaceSize = 43;
constexpr Color Metals[] = {Color::Hex(0xfff0b0), Color::Hex(0xffffff), Color::Hex(0xffd8b0)}; // of the cups
constexpr Color Gold = Color::Hex(0xffdb75);

// Middles from a banner's upper left corner, y down.
constexpr ui::Centre At(float x, float y, float w, float h) { return {x - Width / 2, Height / 2 - y, w, h}; }

// A weekly row of this week, or of the last one if he hasn't played since.
const LeaderboardRowV86* FindRow(const std::string& avatarKey)
{
    for (const bool previous : {false, true})
        for (const LeaderboardRowV86& row : PoolOnlineRuntime::Ensure()->rankings.Rows(period::Week, previous))
            if (engine::EqualIgnoringCase(PublicAvatarKey(row.userId), avatarKey)) return &row;
    return nullptr;
}

} // namespace

void Rewards::Awake()
{
    const Ref<Object> host(&Owner());
    for (int i = 0; i < int(banners.size()); ++i) {
        const std::string rank = std::to_string(i + 1);
        const auto banner = ui::Build(host, {"WEEKLY TOP " + rank + " REAL BUTTON V5",
                                             ui::Press{"VantrelWeeklyTop3/WeeklyBannerStackedTop" + rank + "V5", "",
                                                       [this, i] { OpenDetails(i + 1); }},
                                             ui::Centre{0, apart * float(1 - i), Width, Height}});
        banner->Get<ui::Image>()->type = ui::Image::Type::Simple;
        kit::AddClickSound(*banner);
        const auto made = ui::Build(
            banner,
            {{"TITLE", ui::Label{"WEEKLY TOP 3", 24, ui::Bold, {}, engine::Anchor::MiddleLeft}.ShrinksTo(14),
              At(395, 21, 530, 30)},
             {"CALL",
              ui::Label{"Win and take the prize", 18, false, Metals[size_t(i)], engine::Anchor::MiddleLeft}.ShrinksTo(
                  12),
              At(395, 46, 530, 24)},
             {"CURRENT RANK PLAYER AVATAR",
              ui::Empty{},
              At(715.5f, 32, FaceSize, FaceSize),
              {{"GROUND", ui::Box{}, ui::Fill{}},
               {"AVATAR INITIAL", ui::Label{"?", 24, ui::Bold, Gold}, ui::Fill{}},
               {"REAL SAVED AVATAR", ui::Empty{}, ui::Fill{}}}},
             {"LIVE RANK PLAYER NAME",
              ui::Label{"Awaiting Weekly", 18, ui::Bold, {}, engine::Anchor::MiddleLeft}.ShrinksTo(11),
              At(845, 20, 164, 26)},
             {"LIVE RANK PLAYER ID", ui::Label{"", 16, ui::Bold, Gold, engine::Anchor::MiddleLeft}.ShrinksTo(9),
              At(845, 45, 164, 22)}});
        // Cup and number are painted on the banner's left end: what belongs to them stays beside them in all languages.
        for (const size_t words : {0, 1, 3, 4}) made[words]->Get<ui::Text>()->keepsSide = true;
        kit::Dress(*made[2]->Child(0), {9, {{0, Color::Hex(0x3f7fd4)}, {1, Color::Hex(0x1a458c)}}});
        kit::CutRound(*made[2], 9);
        banners[size_t(i)] = {made[3]->Get<ui::Text>(), made[4]->Get<ui::Text>(), made[2]->Child(1)->Get<ui::Text>(),
                              made[2], made[2]->Child(2)};
    }
}

void Rewards::Update()
{
    if (asking && transfer.IsDone()) TakeAnswer();
    if (!asking && Time::Unscaled() >= nextPoll) {
        nextPoll = Time::Unscaled() + PollEvery;
        engine::HttpRequest request;
        request.url = GameServerAddress::Url(address::WeeklyTopRewards);
        request.timeoutSeconds = 8;
        transfer = engine::HttpTransfer::Start(std::move(request));
        asking = true;
    }
    if (Time::Unscaled() < nextRefresh) return;
    nextRefresh = Time::Unscaled() + RefreshEvery;
    // Their rows tell whose avatars to show.
    PoolOnlineRuntime::Ensure()->rankings.PollCurrentLeaderboardV28(period::Week);
    PoolOnlineRuntime::Ensure()->rankings.RequestPreviousLeaderboardV1(period::Week);
    RefreshLeaderNames();
}

void Rewards::TakeAnswer()
{
    asking = false;
    auto told = engine::FromJson<WeeklyState>(transfer.Reply().body);
    if (transfer.Reply().Ok() && told && told->ok && told->period) current = std::move(*told);
    RefreshLeaderNames();
    FollowDetails();
}

void Rewards::RefreshLeaderNames()
{
    const auto online = PoolOnlineRuntime::Ensure();
    const std::vector<LeaderboardRowV86>& rows = online->rankings.Rows(period::Week, false);
    std::vector<std::string> faces;
    for (size_t i = 0; i < banners.size(); ++i) {
        const WeeklyLeader* leader = FindLeader(current, int(i) + 1);
        const LeaderboardRowV86* row = leader && !leader->avatarKey.empty() ? FindRow(leader->avatarKey)
                                       : i < rows.size()                    ? &rows[i]
                                                                            : nullptr;
        const std::string name = leader ? leader->name : row ? row->displayName : "";
        Banner& banner = banners[i];
        banner.name->foreign = !name.empty();
        banner.name->SetValue(name.empty() ? "Awaiting Weekly" : name);
        banner.line->SetValue(std::string(current.frozen ? "LOCKED" : "LIVE") + "  |  " +
                              (leader && !leader->publicId.empty() ? "ID " + leader->publicId : "Weekly ranking"));
        banner.initial->SetValue(name.empty() ? "?" : engine::ToUpper(engine::CutUtf16(name, 1)));
        ShowFace(banner, row ? row->userId : "");
        if (row) faces.push_back(row->userId);
    }
    if (!faces.empty()) online->rankings.RequestTopAvatarsV1225659(faces);
}

void Rewards::ShowFace(Banner& banner, const std::string& userId)
{
    const std::string& payload = PoolOnlineRuntime::Ensure()->rankings.GetTopAvatarPayloadV1225659(userId);
    if (userId + payload == banner.shown) return;
    banner.shown = userId + payload;
    engine::Destroy(banner.face);           // the former one's
    constexpr float Size = 1.5f * FaceSize; // the head of a bust: the place is small
    banner.face =
        ui::Build(banner.box, {"REAL SAVED AVATAR", ui::Empty{}, ui::Centre{0, (FaceSize - Size) / 4, Size, Size}});
    const bool isThere = PoolAvatarHudView::TryAttachTopAvatarV1225659(banner.face, payload);
    banner.initial->SetEnabled(!isThere);
}

void Rewards::OpenDetails(int rank)
{
    details = WeeklyRewardDetails::Open(window, rank, viewRanking);
    openRank = rank;
    FollowDetails();
}

void Rewards::FollowDetails()
{
    if (!details) return;
    const std::string& shown = banners[size_t(openRank) - 1].name->Value();
    details->Show(current, shown == "Awaiting Weekly" ? "Awaiting weekly leaderboard" : shown);
}
