#pragma once

#include "engine/graphics/texture.h"

// Small pictures of a level's balls, for lists: each is drawn once, by the same light as on the table.
struct LegendTournamentBallArt {
    static engine::Ref<engine::Sprite> Get(int level, int number);
};
