#pragma once

#include "engine/ui/build.h"

#include <functional>
#include <string>

class DeskRooms;
class LegendWeeklyLeagueService;
class PoolTourManualLayout;

// The large buttons below the rooms: what one can play in the chosen one, and for what fee. The last stop has those of
// the weekly league.
class DeskPlayRow final : public engine::Component {
public:
    struct Doors {
        std::function<void()> play, playWithFriend;
    };
    DeskPlayRow(DeskRooms& rooms, PoolTourManualLayout& layout, Doors doors)
        : rooms(rooms), layout(layout), doors(std::move(doors))
    {
    }
    void Awake() override;
    void Update() override;
    // Who shows a league of his own at the last stop gives its middle button words and work.
    struct OwnLeague {
        std::string words;
        std::function<void()> press;
    };
    static inline OwnLeague ownLeague;
    void ShowTrouble(const std::string& message); // on the play button, for a moment
    void ShowFee();

private:
    engine::Ref<engine::Object> AddSideButton(const char* name, const char* words, const char* icon,
                                              const char* picture, const ui::Centre& place, float letters,
                                              std::function<void()> press);
    engine::Ref<engine::Object> AddMiddleButton(const char* name, std::function<void()> press);
    void BuildMiddle();
    void ShowLeague();

    DeskRooms& rooms;
    PoolTourManualLayout& layout;
    Doors doors;
    engine::Ref<LegendWeeklyLeagueService> league;
    engine::Ref<engine::Object> withFriend, leaderboard, play, greyPlate, enter;
    engine::Ref<ui::Text> title, fee, trouble, leagueFee, status;
    engine::Subscription newPrices;
    std::pair<int, int> shown; // level and fee
    float troubleUntil = 0, nextLook = 0;
};
