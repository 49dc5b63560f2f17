#pragma once

#include "engine/ui/widgets.h"
#include "match/replay/tape.h"

// What lies over the replayed table: faces, names and scores, the two cards of the intro, and at the end the match's
// figures.
class ReplayPanels {
public:
    ReplayPanels(const VRXReplayTapeV30& tape, Ref<Object> screen);

    // `table`: from the screen's upper left, in the canvas's units.
    void LayOut(const Rect& table, bool showsFaces);
    void Show(const VRXReplayFrameV30& frame, bool isIntroOver, bool isTurnKnown);
    void FadeIntro(float alpha);
    void FadeEnd(float secondsSinceEnd); // below 0: it hasn't ended

    static constexpr float BarHeight = 77, TimelineHeight = 16, Below = BarHeight + TimelineHeight;
    static inline const std::string Art = "ReplayTv/V30/";
    static std::string RingOf(int ball) { return Art + "Ring" + std::to_string(ball); } // the ball that has won

private:
    void BuildFace(MatchTurn side);
    void BuildIntro();
    void BuildIntroCard(MatchTurn side, Ref<Object> intro);
    void BuildTabs();
    void BuildSummary();
    void BuildSummaryColumn(MatchTurn side);
    Ref<Object> AddFace(MatchTurn side, Ref<Object> parent, const std::string& name);
    void AddFlag(MatchTurn side, Ref<Object> parent, Vec2 anchor, const Rect& place);

    const VRXReplayTapeV30& tape;
    Ref<Object> screen, summary;
    PerSide<Ref<Object>> faces;
    PerSide<Ref<ui::Image>> nameTabs;
    PerSide<Ref<ui::Text>> scores;
    Ref<ui::CanvasGroup> introGroup, summaryGroup;
    Ref<ui::Image> dim;
    Ref<ui::Text> notice;
};
