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

constexpr float Side = 32, ListWidth = 1636, ListHeight = 466, RowX = 144, RowWidth = ListWidth - RowX, RowGap = 12;
constexpr float LeastRow = 126, HighestRow = 190; // few missions share the list's room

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
void AddReward(Ref<Object> list, const RoyalPassReward& reward, float height)
{
    const float middle = height / 2;
    const auto board = AddPlate(list, "REWARD", {0, 0, RowX - RowGap, height}, Rimmed(Own));
    ui::Build(board, {"COIN", ui::Fitted(reward.coins > 0 ? CoinIcon : GoldIcon), TopLeft{16, middle - 74, 100, 100}});
    AddWords(board, "AMOUNT", CompactReward(reward), 42, Gold, {6, middle + 30, RowX - RowGap - 12, 48});
}

void AddMission(Ref<Object> list, float y, float height, const RoyalPassMission& mission,
                const std::function<void()>& go)
{
    const auto row = AddPlate(list, "MISSION", {RowX, y, RowWidth, height}, Rimmed(mission.done ? Done : Own));
    row->Add<ReadingOrder>();
    AddWords(row, "TITLE", TitleOf(mission), 40, engine::White, {30, 10, RowWidth - 500, height - 20},
             engine::Anchor::MiddleLeft);
    const int most = std::max(mission.target, 1), shown = std::min(mission.progress, most);
    const TopLeft track{RowWidth - 450, height / 2 + 17, 170, 18};
    AddWords(row, "COUNT", std::to_string(shown) + "/" + std::to_string(mission.target), 38, engine::White,
             {track.x, track.y - 58, track.w, 50});
    AddPlate(row, "TRACK", track, kit::looks::Bar);
    if (shown > 0)
        AddPlate(row, "FILL", {track.x, track.y, std::max(track.w * float(shown) / float(most), track.h), track.h},
                 Plate(0xffe58a, 0xf0b93a, track.h / 2));
    const TopLeft key{RowWidth - 250, height / 2 - 39, 226, 78};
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
    const float rows = float(day->missions.size()),
                rowHeight = std::clamp(ListHeight / std::max(rows, 1.0f) - RowGap, LeastRow, HighestRow),
                apart = rowHeight + RowGap, height = std::max(ListHeight, 10 + apart * rows);
    const auto list = ui::Build(area, {"MISSIONS CONTENT", ui::Empty{}, TopLeft{0, 0, ListWidth, height}});
    const auto scroll = area->Add<ui::ScrollView>();
    scroll->content = list;
    list->Add<ReadingOrder>();
    scroll->wheelStep = apart;
    const RoyalPassReward& reward = IsOwnTier(status, true) ? day->rewardPremium : day->rewardBasic;
    if (!day->missions.empty()) AddReward(list, reward, apart * rows - RowGap);
    for (size_t i = 0; i < day->missions.size(); ++i)
        AddMission(list, apart * float(i), rowHeight, day->missions[i], go);
    if (day->MissionsLeft() == 0) return;
    AddWords(body, "COLLECT INFO", MissionsLeft(*day) + " to claim day " + std::to_string(chosenDay), 34, engine::White,
             {Side, 560, ListWidth, 50}, engine::Anchor::MiddleRight)
        ->keepsSide = true; // above the key that pays
}

} // namespace pass
