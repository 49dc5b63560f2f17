#pragma once

#include "engine/ui/build.h"
#include "home/venue_carousel.h"
#include "table/rules/levels.h"

#include <array>
#include <functional>

// A dot for each room of the home, and a cup for the league: the way to any of them, and a sign where somebody waits
// for an opponent.
class LevelDots final : public engine::Component {
public:
    struct Look {
        const char* name;
        ui::Centre first; // of what is touched
        float apart, size, leagueSize, chosenScale;
    };
    LevelDots(const Look& look, std::function<void(int position)> choose) : look(look), choose(std::move(choose)) {}
    void Awake() override;
    void Show(int chosen); // its position
    void ShowLocks();      // the rooms that don't open yet are paler

private:
    Look look;
    std::function<void(int)> choose;
    std::array<engine::Ref<ui::Image>, VenueCarousel::Positions> dots;
    int chosen = 0, firstLocked = rules::VenueCount + 1;
};
