#include "desk/home/level_rewards.h"

#include "desk/home/places.h"
#include "device/game_api.h"
#include "engine/core/easing.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "kit/button.h"
#include "kit/plate.h"
#include "languages/reading_order.h"
#include "wire/addresses.h"

#include <algorithm>

using engine::Anchor;
using engine::Color;
using engine::Object;
using engine::Ref;

namespace {

constexpr const char* Star = "vantrelglobal/Texture2D/Level Start";
constexpr float OpenSeconds = 0.25f, LongestFrame = 1 / 30.0f, Hidden = 24; // so far it comes from the right
constexpr float HeaderHeight = 79, ListTop = 137, RowHeight = 96, RowStep = 106, RowWidth = 414, Margin = 18;
constexpr Color Gold = Color::Hex(0xffd233), Pale = Color::Hex(0xb8bfcf), Title = Color::Hex(0xffeb99),
                DarkInk = Color::Hex(0x332000);

const kit::Look Panel{20, {{0, Color::Hex(0x1f3f80)}, {1, Color::Hex(0x0d1c3e)}}, Color::Hex(0x6e9ad8), 1.5f};
const kit::Look ReachedRow{
    14, {{0, Color::Hex(0x4a3d16)}, {1, Color::Hex(0x2b2410)}}, Color::Hex(0xffd133).WithAlpha(0.6f), 1.5f};
const kit::Look LockedRow{
    14, {{0, Color::Hex(0x1d2f58)}, {1, Color::Hex(0x16254a)}}, Color::Hex(0x6e9ad8).WithAlpha(0.3f), 1.2f};
const kit::Look ReachedPill{19, {{0, Color::Hex(0xffe066)}, {1, Color::Hex(0xe8a800)}}, engine::Clear, 0};
const kit::Look LockedPill{19, {{0, Color::Hex(0x4b5568)}, {1, Color::Hex(0x3a4356)}}, engine::Clear, 0};

// "500 Coins": the amount stands out, and the word follows wherever it ends.
void AddGift(Ref<Object> row, int64_t amount, const char* word, float y, bool isReached)
{
    constexpr float Left = 96, Right = 286, Height = 30;
    const auto number =
        ui::Build(row, {"AMOUNT",
                        ui::Label{engine::Grouped(amount), 26, ui::Bold, isReached ? Gold : Pale, Anchor::MiddleLeft},
                        ui::TopLeft{Left, y - Height / 2, 160, Height}})
            ->Get<ui::Text>();
    const float after = Left + number->PreferredWidth() + 9;
    ui::Build(row, {"WORD",
                    ui::Label{word, 23, ui::Bold, isReached ? engine::White : Pale, Anchor::MiddleLeft}.ShrinksTo(12),
                    ui::TopLeft{after, y - Height / 2, Right - after, Height}});
}

} // namespace

void VRXLevelRewardsV1::Awake()
{
    button = ui::Build(&Owner(), {"DESK REWARDS", ui::Press{"", "", [this] { Toggle(); }}, ui::Centre(desk::Rewards)});
    kit::Dress(*button, {14,
                         {{0, Color::Hex(0x6fa4ff)}, {0.5f, Color::Hex(0x2c5fd8)}, {1, Color::Hex(0x1a3fa4)}},
                         Color::Hex(0xd9a94f),
                         2.6f});
    button->Get<ui::Image>()->color = engine::White;
    ui::Build(button, {{"STAR", ui::Fitted(Star), ui::Centre{38 - desk::Rewards.w / 2, 0, 48, 48}},
                       {"CAPTION", ui::Label{"Rewards", 30, ui::Bold}.ShrinksTo(15), ui::Fill{66, 0, 14, 0}}});
    kit::AddClickSound(*button);
}

void VRXLevelRewardsV1::BuildDrawer()
{
    const desk::Place& place = desk::RewardsDrawer;
    drawer = ui::Build(&Owner(), {"DESK LEVEL REWARDS", ui::Box{{}, ui::Touchable}, ui::Centre(place)});
    kit::Dress(*drawer, Panel);
    drawer->Add<ui::CanvasGroup>();
    const auto made =
        ui::Build(drawer, {{"TITLE", ui::Label{"Level Rewards", 33, ui::Bold, Title, Anchor::MiddleLeft}.ShrinksTo(18),
                            ui::TopLeft{28, 14, 340, 54}},
                           {"CLOSE", kit::Cross([this] { Close(); }), ui::TopLeft{place.w - 64, 19, 44, 44}},
                           {"LINE", ui::Box{Color::Hex(0xffd133, 0.9f)}, ui::TopLeft{2, HeaderHeight, place.w - 4, 2}},
                           {"LEVEL LINE", ui::Empty{}, ui::TopLeft{0, 92, place.w, 36}},
                           {"VIEW", ui::Box{engine::Clear, ui::Touchable},
                            ui::TopLeft{Margin - 2, ListTop, RowWidth + 4, place.h - ListTop - 14}},
                           {"STATUS", ui::Label{"", 25, ui::Bold, Color::Hex(0xe6ebfa)}.ShrinksTo(15),
                            ui::TopLeft{Margin, 360, RowWidth, 90}},
                           {"THUMB", ui::Box{Color::Hex(0x9cb8ea)}, ui::TopLeft{place.w - 17, ListTop, 6, 100}}});
    levelLine = made[3];
    levelLine->Add<ReadingOrder>();
    const auto view = made[4];
    view->Add<ui::RectMask>();
    list = ui::Build(view, {"LIST", ui::Empty{}, ui::Exactly{{0, 1}, {0, 1}, {0, 1}, {0, 0}, {RowWidth + 4, 0}}});
    scroll = view->Add<ui::ScrollView>();
    scroll->content = list;
    scroll->wheelStep = RowStep;
    statusText = made[5]->Get<ui::Text>();
    thumb = made[6];
}

void VRXLevelRewardsV1::Toggle()
{
    if (open) return Close();
    open = true;
    engine::Input::OpenScreen(this);
    if (!drawer) BuildDrawer();
    Load();
}

void VRXLevelRewardsV1::Close()
{
    open = false;
    engine::Input::CloseScreen(this);
}

void VRXLevelRewardsV1::Load()
{
    for (const auto& row : list->Children()) engine::Destroy(row);
    list->transform.SetSizeDelta({RowWidth + 4, 0});
    ShowStatus("Loading...");
    GameApi::Ask("GET", address::LevelRewards, "", [me = Ref<VRXLevelRewardsV1>(this)](const GameApi::Answer& answer) {
        if (!me) return;
        const auto status = engine::FromJson<LevelRewardsStatus>(answer.body).record;
        if (status && answer.isSuccess && status->ok) return me->Populate(*status);
        if (answer.error == GameApi::NotSignedIn || answer.error == GameApi::NotVerified)
            return me->ShowStatus("Login required");
        me->ShowStatus(status && !status->message.empty() ? status->message
                       : !answer.error.empty()            ? answer.error
                                                          : "Server error");
    });
}

void VRXLevelRewardsV1::ShowStatus(const std::string& message) { statusText->SetValue(message); }

void VRXLevelRewardsV1::Populate(const LevelRewardsStatus& status)
{
    for (const auto& row : list->Children()) engine::Destroy(row);
    ShowLevel(status.level);
    ShowStatus(status.rewards.empty() ? "No rewards yet" : "");
    for (size_t i = 0; i < status.rewards.size(); ++i)
        AddRow(status.rewards[i], status.rewards[i].level <= status.level, RowStep * float(i));
    list->transform.SetSizeDelta({RowWidth + 4, RowStep * float(status.rewards.size())});
    // He sees what he has got last, and what comes next.
    const auto next = std::ranges::find_if(status.rewards, [&](const auto& r) { return r.level > status.level; });
    const float seen = scroll->Owner().transform.LocalRect().h, all = RowStep * float(status.rewards.size());
    const float top = std::max(float(next - status.rewards.begin()) - 3, 0.0f) * RowStep;
    scroll->SetNormalized({0, all > seen ? 1 - std::min(top / (all - seen), 1.0f) : 1});
}

// The number follows the words, however long they are in the player's language.
void VRXLevelRewardsV1::ShowLevel(int level)
{
    constexpr float Left = 30, Widest = 300, Gap = 10;
    for (const auto& old : levelLine->Children()) engine::Destroy(old);
    const auto caption = ui::Build(
        levelLine,
        {"YOUR LEVEL", ui::Label{"Your level:", 25, ui::Bold, Color::Hex(0xd9e5ff), Anchor::MiddleLeft}.ShrinksTo(14),
         ui::TopLeft{Left, 0, Widest, 36}});
    const float width = std::min(caption->Get<ui::Text>()->PreferredWidth(), Widest);
    ui::Build(levelLine, {"LEVEL", ui::Label{std::to_string(level), 27, ui::Bold, Gold, Anchor::MiddleLeft},
                          ui::TopLeft{Left + width + Gap, 0, 100, 36}});
}

void VRXLevelRewardsV1::AddRow(const LevelReward& reward, bool isReached, float top)
{
    const auto row =
        ui::Build(list, {"LEVEL " + std::to_string(reward.level), ui::Box{}, ui::TopLeft{2, top, RowWidth, RowHeight}});
    kit::Dress(*row, isReached ? ReachedRow : LockedRow);
    row->Add<ReadingOrder>();
    const Color star = isReached ? engine::White : Color::Hex(0x8290ac);
    ui::Build(row, {"STAR",
                    ui::Fitted(Star, star),
                    ui::TopLeft{14, 16, 64, 64},
                    {{"NUMBER",
                      ui::Label{std::to_string(reward.level), 26, ui::Bold, isReached ? DarkInk : Color::Hex(0xe6ebf5)}
                          .ShrinksTo(15),
                      ui::Fill{10, 8, 10, 12}}}});
    std::vector<std::pair<int64_t, const char*>> gifts;
    if (reward.coins > 0) gifts.emplace_back(reward.coins, "Coins");
    if (reward.gold > 0) gifts.emplace_back(reward.gold, "Gold");
    if (!reward.cues.empty()) gifts.emplace_back(int64_t(reward.cues.size()), reward.cues.size() == 1 ? "Cue" : "Cues");
    for (size_t i = 0; i < gifts.size(); ++i)
        AddGift(row, gifts[i].first, gifts[i].second, RowHeight / 2 + 29 * (float(i) - float(gifts.size() - 1) / 2),
                isReached);
    if (gifts.empty())
        ui::Build(row, {"NOTHING", ui::Label{"No gift", 23, ui::Bold, Pale, Anchor::MiddleLeft}.ShrinksTo(12),
                        ui::TopLeft{96, 30, 190, 36}});
    const auto pill = ui::Build(row, {"STATE", ui::Box{}, ui::TopLeft{RowWidth - 122, 29, 110, 38}});
    kit::Dress(*pill, isReached ? ReachedPill : LockedPill);
    ui::Build(pill,
              {"WORD",
               ui::Label{isReached ? "Reached" : "Locked", 20, ui::Bold, isReached ? DarkInk : Color::Hex(0xd1d9eb)}
                   .ShrinksTo(10),
               ui::Fill{8, 0, 8, 0}});
}

void VRXLevelRewardsV1::Update()
{
    if (!drawer) return;
    if (open && engine::Input::TakeBack(this)) Close();
    const float step = std::min(engine::Time::UnscaledDelta(), LongestFrame) / OpenSeconds;
    way = engine::Clamp01(way + (open ? step : -step));
    shown = engine::EaseOutCubic(way);
    drawer->SetActive(way > 0);
    if (way <= 0) return;
    drawer->Get<ui::CanvasGroup>()->alpha = shown;
    const ui::Centre place = desk::RewardsDrawer;
    drawer->transform.SetAnchoredPosition({place.x + Hidden * (1 - shown), place.y});

    const float seen = scroll->Owner().transform.LocalRect().h, all = list->transform.LocalRect().h;
    thumb->SetActive(all > seen);
    if (all <= seen) return;
    const float length = seen * seen / all, top = ListTop + (seen - length) * (1 - scroll->Normalized().y);
    ui::Put(*thumb, ui::TopLeft{place.w - 17, top, 6, length});
}
