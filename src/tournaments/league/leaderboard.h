#pragma once

#include "engine/ui/build.h"

#include <array>
#include <string>

struct WeeklyLeagueRow;
class LegendWeeklyLeagueService;

// The league's whole table in a window of its own, with the player's line always below it. Hundreds of lines would take
// long to build: only those that are seen exist, and they are filled as the list moves.
class LegendWeeklyLeagueUI final : public engine::Component {
public:
    static void OpenShared();
    static void CloseShared();

    // A player's face, close up, and his flag.
    static void AddFaceAndFlag(engine::Ref<engine::Object> line, const ui::TopLeft& face, const ui::TopLeft& flag,
                               const WeeklyLeagueRow& row);

    void Awake() override;
    void Update() override;
    void OnDestroy() override;

private:
    static constexpr size_t Lines = 16;
    struct Line {
        engine::Ref<engine::Object> root;
        int index = -2;
        std::string content; // what it was made of
    };
    void BuildFrame();
    void BuildList();
    void Render();
    void Fill(Line& line, engine::Ref<engine::Object> parent, int index, const WeeklyLeagueRow* row);
    void ScrollBy(float units);
    void GiveHeight(float height);

    static engine::Ref<LegendWeeklyLeagueUI> shared;
    engine::Ref<LegendWeeklyLeagueService> service;
    engine::Ref<engine::Object> stage, content, pinned, rail, thumb;
    float listHeight = 0;
    engine::Ref<ui::ScrollView> scroll;
    engine::Ref<ui::Text> status, empty;
    std::array<Line, Lines> lines;
    Line own;
    engine::Subscription changed;
    bool isNew = true; // the server has told something
};
