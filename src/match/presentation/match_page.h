#pragma once

#include "engine/core/math.h"

// Where things stand around the table. The page is drawn for a phone of 2400 x 1080. On squarer screens the strips
// beside the table first close up; what is still too wide is then scaled as a whole, with room above and below.
//
// At a desk the table stands in a frame, with room for nothing but itself; its page is a window of 1920 x 1080, which
// scrolls.
struct MatchPage {
    static constexpr float UnitsPerWorldUnit = 179.03f;

    MatchPage(); // for the screen as it is now

    // A rectangle from the upper left, or with a negative x from the upper right, as pixels of the screen. Where the
    // strips are closed it stands `inset` units nearer to its edge.
    engine::Rect Place(const engine::Rect& place, float inset = 0) const;
    // The same on the whole page, where a desk has room around its frame.
    engine::Rect OnPage(const engine::Rect& place, float inset = 0) const;
    float WorldX(float x, float inset) const; // of a place given likewise
    float ViewCenterX() const;                // the world's x in the middle of the game
    // Pixels from the lower left. A phone's very edge isn't: there a hand holds it, and swipes for the phone begin.
    bool IsInGame(engine::Vec2 screen) const;

    engine::Rect game; // what it takes of the screen, in pixels from the upper left: on a phone all of it
    float scale;       // pixels to a unit
    float unit;        // pixels to one of the whole page
    float width;       // of the game, in units
    float open;        // the side strips: 0 closed up, 1 as drawn

    static float DeskUnit();          // pixels to a unit of the desk's page
    static inline float scrolled = 0; // how far that page has moved up, in its units
};
