#pragma once

#include "editing/layout_editing.h"
#include "match/core/match_types.h"

#include <functional>

// How balls drop into snooker's pockets, as the level's layout file keeps it: a line and two circles at each pocket,
// the net, and the drop's times, which all pockets share. They go with the package; the match itself drops its balls
// where the pockets are drawn and by the speed at which they arrive, so that a looping ball shows here what the values
// mean.
class PocketDrops {
public:
    struct Pocket {
        const char* object;
        Words words;
    };
    static const Pocket Pockets[6];

    explicit PocketDrops(GameRebuildBootstrap& match) : match(match) {}
    bool DrawFields(Column& column, int pocket);            // true when a value has changed
    void Reset(const std::vector<LayoutElement>& elements); // the pockets among them, and the drop that all share
    using ToPage = std::function<Vec2(Vec2 world)>;
    void DrawOverTable(int pocket, const ToPage& toPage) const;

    struct Shape { // in the world
        Vec2 middle, inward;
        Vec2 lineFrom, lineTo, lineNormal;
        float circle = 0;
    };
    Shape ShapeOf(int pocket) const;

private:
    void DrawBall(const Shape& shape, const ToPage& toPage) const;

    GameRebuildBootstrap& match;
    bool isPreviewed = true, areShown = true;
};
