#pragma once

#include "engine/ui/build.h"

#include <array>
#include <string>

struct WeeklyLeagueRow;
class LegendWeeklyLeagueService;

// The weekly league as the last stop of the home's rooms: how long the week lasts and what it pays, the first three and
// the player himself, the way to the whole table, and the way in. It looks at the server only while it is seen.
class LegendWeeklyRoom final : public engine::Component {
public:
    static engine::Ref<engine::Object> Install(engine::Ref<engine::Object> home);
    // Its picture alone, for two players before or after a match.
    static engine::Ref<engine::Object> AddBackdrop(engine::Ref<engine::Object> home);

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

private:
    void BuildCard();
    void BuildButtons();
    void Render();
    void ShowRow(size_t line, const WeeklyLeagueRow* row);

    engine::Ref<LegendWeeklyLeagueService> service;
    engine::Ref<engine::Object> frame, card, entry;
    engine::Ref<ui::Text> countdown, prize, nobody, fee, status;
    std::array<engine::Ref<engine::Object>, 4> rows;
    std::array<std::string, 4> drawn; // what they were made of
    engine::Subscription changed;
    float shownAt = 0;
};
