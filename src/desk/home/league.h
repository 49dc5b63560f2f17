#pragma once

#include "engine/ui/build.h"

#include <array>
#include <string>

struct WeeklyLeagueRow;
class LegendWeeklyLeagueService;

// The weekly league at a desk: its title on the last room, and beside it how long the week lasts, what it pays, the
// first three and the player himself. It looks at the server only while it is seen.
class DeskLeague final : public engine::Component {
public:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

private:
    void Render();
    void ShowRow(size_t line, const WeeklyLeagueRow* row);

    engine::Ref<LegendWeeklyLeagueService> service;
    engine::Ref<engine::Object> panel;
    engine::Ref<ui::Text> countdown, prize, nobody;
    std::array<engine::Ref<engine::Object>, 4> rows; // the last is the player's own
    std::array<std::string, 4> drawn;                // what they were made of
    engine::Subscription changed;
};
