// What the player has to do on each day.
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "kit/button.h"
#include "languages/reading_order.h"
#include "rewards/royal_pass/pass_parts.h"

#include <algorithm>

using engine::Object;
using engine::Ref;
using ui::TopLeft;

namespace pass {

namespace {

constexpr float Side = 32, ListWidth = 1636, RowX = 124, RowWidth = ListWidth - RowX, RowHeight = 126, RowsApart = 138,
                ListHeight = 466;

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

kit::Look Rimmed(kit::Look look)
{
    look.rim = kit::looks::Box.rim;
    look.rimWidth = 2;
    return look;
}

// All missions of a day pay together.
void AddReward(Ref<Object> list, const RoyalPassReward& reward, size_t missions)
{
    const float height = RowsApart * float(missions) - (RowsApart - RowHeight), middle = height / 2;
    const auto board = AddPlate(list, "REWARD", {0, 0, RowX - 12, height}, Rimmed(Own));
    ui::Build(board, {"COIN", ui::Fitted(reward.coins > 0 ? CoinIcon : GoldIcon), TopLeft{18, middle - 58, 76, 76}});
    AddWords(board, "AMOUNT", CompactReward(reward), 34, Gold, {6, middle + 20, RowX - 24, 40});
}

void AddMission(Ref<Object> list, float y, const RoyalPassMission& mission, const std::function<void()>& go)
{
    const auto row = AddPlate(list, "MISSION", {RowX, y, RowWidth, RowHeight}, Rimmed(mission.done ? Done : Own));
    row->Add<ReadingOrder>();
    AddWords(row, "TITLE", TitleOf(mission), 40, engine::White, {30, 10, RowWidth - 500, RowHeight - 20},
             engine::Anchor::MiddleLeft);
    const int most = std::max(mission.target, 1), shown = std::min(mission.progress, most);
    const TopLeft track{RowWidth - 450, 80, 170, 18};
    AddWords(row, "COUNT", std::to_string(shown) + "/" + std::to_string(mission.target), 38, engine::White,
             {track.x, 22, track.w, 50});
    AddPlate(row, "TRACK", track, kit::looks::Bar);
    if (shown > 0)
        AddPlate(row, "FILL", {track.x, track.y, std::max(track.w * float(shown) / float(most), track.h), track.h},
                 Plate(0xffe58a, 0xf0b93a, track.h / 2));
    const TopLeft key{RowWidth - 250, 24, 226, 78};
    if (mission.done)
        AddWords(row, "DONE", "Done", 40, Gold, key);
    else
        ui::Build(row, {"GO", kit::Button("Go", go, kit::Style::Go, 40), key});
}

} // namespace

void BuildMissions(Ref<Object> body, const RoyalPassStatus& status, int chosenDay, std::function<void(int day)> choose,
                   std::function<void()> go)
{
    for (int day = 1; day <= 7; ++day) {
        const auto tab = ui::Build(
            body, {"DAY TAB " + std::to_string(day),
                   kit::Button(
                       day == 7 ? "MAX" : "Day " + std::to_string(day), [=] { choose(day); }, kit::Style::Plain, 34),
                   TopLeft{Side + 235 * float(day - 1), 0, 226, 66}});
        if (day == chosenDay) kit::Wear(*tab, Brown);
    }
    const RoyalPassDay* day = FindDay(status, chosenDay);
    if (!day) return;
    const auto area = ui::Build(
        body, {"MISSIONS VIEWPORT", ui::Box{engine::Clear, ui::Touchable}, TopLeft{Side, 84, ListWidth, ListHeight}});
    area->Add<ui::RectMask>();
    const float height = std::max(ListHeight, 10 + RowsApart * float(day->missions.size()));
    const auto list = ui::Build(area, {"MISSIONS CONTENT", ui::Empty{}, TopLeft{0, 0, ListWidth, height}});
    const auto scroll = area->Add<ui::ScrollView>();
    scroll->content = list;
    list->Add<ReadingOrder>();
    scroll->wheelStep = RowsApart;
    const RoyalPassReward& reward = IsOwnTier(status, true) ? day->rewardPremium : day->rewardBasic;
    if (!day->missions.empty()) AddReward(list, reward, day->missions.size());
    for (size_t i = 0; i < day->missions.size(); ++i) AddMission(list, RowsApart * float(i), day->missions[i], go);
    if (day->MissionsLeft() == 0) return;
    AddWords(body, "COLLECT INFO", MissionsLeft(*day) + " to claim day " + std::to_string(chosenDay), 34, engine::White,
             {Side, 560, ListWidth, 50}, engine::Anchor::MiddleRight)
        ->keepsSide = true; // above the key that pays
}

} // namespace pass
