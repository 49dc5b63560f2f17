#include "home/top_players/weekly_rewards.h"

#include "Online/online_runtime.h"
#include "Online/server_address.h"
#include "avatars/avatar_view.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "kit/button.h"
#include "kit/window.h"

using engine::Color;
using engine::Object;
using engine::Ref;
using engine::Time;
using Rewards = VRXWeeklyTop3RewardButtonsV1;

namespace {

constexpr float PollEvery = 45, RefreshEvery = 0.5f, Width = 942, Height = 64, Apart = 78;
constexpr Color Metals[] = {Color::Hex(0xfff0b0), Color::Hex(0xffffff), Color::Hex(0xffd8b0)}; // of the cups
constexpr Color Gold = Color::Hex(0xffdb75), Pale = Color::Hex(0xbad1f0);

// Middles from a banner's upper left corner, y down.
constexpr ui::Centre At(float x, float y, float w, float h) { return {x - Width / 2, Height / 2 - y, w, h}; }

std::string Amount(int64_t value) { return value > 0 ? engine::Grouped(value) : "Not configured"; }

void AddReward(Ref<Object> board, const char* name, const char* icon, int64_t amount, float x, const Color& ground)
{
    const auto card = kit::Board(board, std::string(name) + " REWARD", {x, -30, 378, 112}, ground);
    ui::Build(
        card,
        {{"ICON", ui::Picture{icon, {}, true}, ui::Centre{-135, 0, 66, 66}},
         {"REWARD LABEL", ui::Label{name, 21, ui::Bold, Pale, engine::Anchor::MiddleLeft}, ui::Centre{50, 24, 250, 34}},
         {"REAL ADMIN AWARD AMOUNT", ui::Label{Amount(amount), 26, ui::Bold, Gold, engine::Anchor::MiddleLeft},
          ui::Centre{50, -16, 250, 38}}});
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
                                             ui::Centre{0, Apart * float(1 - i), Width, Height}});
        banner->Get<ui::Image>()->type = ui::Image::Type::Simple;
        kit::AddClickSound(*banner);
        const auto made = ui::Build(
            banner,
            {{"TITLE", ui::Label{"WEEKLY TOP 3", 24, ui::Bold, {}, engine::Anchor::MiddleLeft, {}, 14},
              At(395, 21, 530, 30)},
             {"CALL",
              ui::Label{"Win and take the prize", 18, false, Metals[size_t(i)], engine::Anchor::MiddleLeft, {}, 12},
              At(395, 46, 530, 24)},
             {"REAL SAVED AVATAR", ui::Empty{}, At(715.5f, 32, 43, 43)},
             {"LIVE RANK PLAYER NAME",
              ui::Label{"Awaiting Weekly", 18, ui::Bold, {}, engine::Anchor::MiddleLeft, {}, 11}, At(853, 20, 150, 26)},
             {"LIVE RANK PLAYER ID", ui::Label{"", 11, ui::Bold, Gold, engine::Anchor::MiddleLeft, {}, 9},
              At(853, 44, 150, 18)}});
        banners[size_t(i)] = {made[3]->Get<ui::Text>(), made[4]->Get<ui::Text>(), made[2], {}};
    }
}

void Rewards::Update()
{
    if (asking && transfer.IsDone()) TakeAnswer();
    if (!asking && Time::Unscaled() >= nextPoll) {
        nextPoll = Time::Unscaled() + PollEvery;
        engine::HttpRequest request;
        request.url = GameServerAddress::Url("/api/public/weekly-top3-rewards");
        request.timeoutSeconds = 8;
        transfer = engine::HttpTransfer::Start(std::move(request));
        asking = true;
    }
    if (Time::Unscaled() < nextRefresh) return;
    nextRefresh = Time::Unscaled() + RefreshEvery;
    PoolOnlineRuntime::Ensure()->PollCurrentLeaderboardV28("weekly"); // its rows tell whose avatars to show
    RefreshLeaderNames();
}

void Rewards::TakeAnswer()
{
    asking = false;
    auto told = engine::FromJson<WeeklyState>(transfer.Reply().body);
    if (transfer.Reply().Ok() && told && told->ok && told->period) current = std::move(*told);
}

void Rewards::RefreshLeaderNames()
{
    const auto online = PoolOnlineRuntime::Ensure();
    std::vector<std::string> faces;
    for (const WeeklyLeader& leader : current.leaders) {
        if (leader.rank < 1 || leader.rank > int(banners.size())) continue;
        Banner& banner = banners[size_t(leader.rank) - 1];
        banner.name->foreign = !leader.name.empty();
        banner.name->SetValue(leader.name.empty() ? "Awaiting Weekly" : leader.name);
        banner.line->SetValue(std::string(current.frozen ? "LOCKED" : "LIVE") + "  |  " +
                              (leader.publicId.empty() ? "Weekly ranking" : "ID " + leader.publicId));
        for (const LeaderboardRowV86& row : online->Rows("weekly", false)) {
            if (PublicAvatarKey(row.userId) != leader.avatarKey) continue;
            faces.push_back(row.userId);
            const std::string& payload = online->GetTopAvatarPayloadV1225659(row.userId);
            if (row.userId + payload != banner.shown &&
                PoolAvatarHudView::TryAttachTopAvatarV1225659(banner.face, payload))
                banner.shown = row.userId + payload;
            break;
        }
    }
    if (!faces.empty()) online->RequestTopAvatarsV1225659(faces);
}

void Rewards::OpenDetails(int rank)
{
    WeeklyLeader leader;
    for (const WeeklyLeader& l : current.leaders)
        if (l.rank == rank) leader = l;
    const std::string number = std::to_string(rank);
    const auto shade = ui::Build(window, {"VRX WEEKLY PREMIUM INFO SHADE V10", ui::Empty{}, ui::Fill{}});
    const auto board = kit::BuildWindow(
        shade, {.title = "WEEKLY TOP " + number + " REWARD", .place = {0, 0, 930, 500}, .darkness = 0.86f});
    const auto made =
        ui::Build(board, {{"CONFIGURABLE PRIZES",
                           ui::Label{current.awardsConfigured ? "WEEKLY COINS AND GOLD REWARDS"
                                                              : "Prize amounts have not been configured",
                                     16, ui::Bold, Pale},
                           ui::Centre{0, 152, 774, 30}},
                          {"V18 PLAYER TITLE", ui::Label{"CURRENT TOP " + number + " PLAYER", 15, ui::Bold, Pale},
                           ui::Centre{0, 112, 730, 24}},
                          {"CURRENT PLAYER",
                           ui::Label{leader.name.empty() ? "Awaiting weekly leaderboard" : leader.name, 28, ui::Bold},
                           ui::Centre{0, 78, 730, 40}},
                          {"WEEKLY UTC TIMER",
                           ui::Label{std::string(current.frozen ? "RANKS LOCKED" : "LIVE WEEKLY TOP 3") +
                                         "  |  Locks Wednesday 23:55 GMT  |  Resets Thursday 00:00 GMT",
                                     15, ui::Bold, Pale},
                           ui::Centre{0, -118, 776, 30}}});
    made[2]->Get<ui::Text>()->foreign = !leader.name.empty();
    const bool hasBoth = (leader.coins > 0) == (leader.gold > 0);
    if (hasBoth || leader.coins > 0)
        AddReward(board, "Coins", "vantrelglobal/Texture2D/Coins Symbol", leader.coins, hasBoth ? -199 : 0,
                  Color::Hex(0x0b1b30));
    if (hasBoth || leader.gold > 0)
        AddReward(board, "Gold", "vantrelglobal/Texture2D/Gold_Symbol", leader.gold, hasBoth ? 199 : 0,
                  Color::Hex(0x291c11));
    kit::AddKey(board, "VIEW WEEKLY RANKING", "VIEW WEEKLY RANKING", {-140, -188, 488, 56}, 24, [this, shade] {
        ui::Vanish(shade);
        viewRanking();
    });
    kit::AddKey(board, "CLOSE", "CLOSE", {262, -188, 262, 56}, 24, [shade] { ui::Vanish(shade); });
}
