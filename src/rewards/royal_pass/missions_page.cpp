// What the player has to do on each day.
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "rewards/royal_pass/pass_parts.h"

#include <algorithm>

using engine::Object;
using engine::Ref;
using ui::TopLeft;

namespace pass {

namespace {

constexpr float RowWidth = 1620, RowHeight = 100, RowsApart = 110, ListHeight = 380;

constexpr std::pair<const char*, const char*> MissionTitles[] = {
    {"play_2_matches", "Play 2 matches"},
    {"play_3_matches", "Play 3 matches"},
    {"win_1_match", "Win 1 match"},
    {"pocket_1_ball", "Pocket 1 ball in a match"},
    {"pocket_5_balls", "Pocket 5 balls in a match"},
    {"pocket_10_balls", "Pocket 10 balls in a match"},
    {"legal_shots_3", "Make 3 legal shots"},
    {"legal_shots_5", "Make 5 legal shots"},
    {"use_cue_or_effect", "Use a cue or effect from the shop in a match"},
    {"finish_level", "Complete 1 level"},
    {"online_1_real_player", "Play 1 online match vs a real player"},
    {"win_2_matches", "Win 2 matches"},
    {"pocket_black_ball", "Pocket the 8 ball in a match"},
    {"play_2_online", "Play 2 online matches"},
    {"bank_shot_pocket", "Pocket a bank shot (ball hits a cushion first)"},
    {"combo_pocket", "Pocket a ball using another ball"},
    {"three_pockets_30s", "Pocket 3 balls in under 30 seconds"},
    {"chat_hello_opponent", "Send 'hello' to your opponent in a match"}};

std::string TitleOf(const RoyalPassMission& mission)
{
    for (const auto& [id, title] : MissionTitles)
        if (mission.id == id) return title;
    return mission.title;
}

// 1500 coins as 1K; gold when there are none.
std::string CompactReward(const RoyalPassReward& reward)
{
    if (reward.coins > 999) return std::to_string(reward.coins / 1000) + "K";
    return reward.coins > 0 ? std::to_string(reward.coins) : reward.gold > 0 ? std::to_string(reward.gold) : "-";
}

void AddMission(Ref<Object> list, float y, const RoyalPassMission& mission, const RoyalPassReward& reward,
                const std::function<void()>& go)
{
    const auto row = AddPlate(list, "MISSION", mission.done ? Done : Cell, {0, y, RowWidth, RowHeight});
    ui::Build(row, {"COIN", ui::Picture{reward.coins > 0 ? CoinIcon : GoldIcon, {}, true}, TopLeft{14, 6, 64, 64}});
    AddWords(row, "AMOUNT", CompactReward(reward), 20, Gold, {4, 70, 84, 26});
    AddWords(row, "TITLE", TitleOf(mission), 26, engine::White, {110, 10, RowWidth - 520, RowHeight - 20},
             engine::Anchor::MiddleLeft);
    const int most = std::max(mission.target, 1), shown = std::min(mission.progress, most);
    AddWords(row, "COUNT", std::to_string(shown) + "/" + std::to_string(mission.target), 26, engine::White,
             {RowWidth - 400, 12, 110, 40});
    const auto track = AddPlate(row, "TRACK", {0, 0, 0, 0.5f}, {RowWidth - 400, 60, 110, 12}, 6);
    if (shown > 0)
        AddPlate(track, "FILL", mission.done ? engine::White : Gold,
                 {0, 0, std::max(110 * float(shown) / float(most), 12.0f), 12}, 6);
    if (mission.done)
        AddWords(row, "DONE", "Done", 26, Gold, {RowWidth - 240, 28, 200, 44});
    else
        AddButton(row, "GO", "Go", 26, engine::White, {RowWidth - 240, 22, 200, 56}, go);
}

} // namespace

void BuildMissions(Ref<Object> body, const RoyalPassStatus& status, int chosenDay, std::function<void(int day)> choose,
                   std::function<void()> go)
{
    for (int day = 1; day <= 7; ++day)
        AddButton(body, "DAY TAB " + std::to_string(day), day == 7 ? "MAX" : "Day " + std::to_string(day), 22,
                  day == chosenDay ? Header : Cell, {232 * float(day - 1), 0, 228, 46}, [=] { choose(day); });
    const RoyalPassDay* day = FindDay(status, chosenDay);
    if (!day) return;
    const auto area =
        ui::Build(body, {"MISSIONS VIEWPORT", ui::Box{engine::Clear, true}, TopLeft{0, 60, 1620, ListHeight}});
    area->Add<ui::RectMask>();
    const float height = std::max(ListHeight, 10 + RowsApart * float(day->missions.size()));
    const auto list = ui::Build(area, {"MISSIONS CONTENT", ui::Empty{}, TopLeft{0, 0, RowWidth, height}});
    const auto scroll = area->Add<ui::ScrollView>();
    scroll->content = list;
    scroll->wheelStep = RowsApart;
    const RoyalPassReward& reward = IsOwnTier(status, true) ? day->rewardPremium : day->rewardBasic;
    for (size_t i = 0; i < day->missions.size(); ++i)
        AddMission(list, RowsApart * float(i), day->missions[i], reward, go);
    if (day->MissionsLeft() == 0) return;
    AddWords(body, "COLLECT INFO",
             std::to_string(day->MissionsLeft()) + " missions left to claim day " + std::to_string(chosenDay), 22,
             engine::White, {900, 452, 720, 40}, engine::Anchor::MiddleRight);
}

} // namespace pass
