#pragma once

#include "engine/ui/build.h"
#include "match/core/match_types.h"

#include <array>

// The upper part of a match's frame at a desk: faces, names, levels and flags, what each side has potted, the clock
// beside the name of whoever plays, score and prize, and the way out.
class DeskHeadLine final : public engine::Component {
public:
    DeskHeadLine(GameRebuildBootstrap& match, Ref<Object> page) : match(match), page(page) {}
    void Awake() override;
    void LateUpdate() override;
    Object& FaceOf(MatchTurn side) const { return sides[side].face->Owner(); }

private:
    static constexpr int TrayPlaces = 8;
    struct Side {
        Ref<Object> bar, clock;
        Ref<ui::Image> face, flag, clockLine;
        Ref<ui::Text> name, level, time;
        std::array<Ref<ui::Image>, TrayPlaces> tray;
        bool isLit = true;
        std::string country = "?";
    };
    void BuildSide(MatchTurn turn);
    void BuildMiddle();
    void RefreshSide(MatchTurn turn);
    void RefreshTray(MatchTurn turn);

    GameRebuildBootstrap& match;
    Ref<Object> page;
    PerSide<Side> sides;
    Ref<ui::Text> score;
    PerSide<Ref<ui::Image>> links; // how good they are
    bool hasTrays = false;
    float nextLook = 0;
};
