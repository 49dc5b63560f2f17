#pragma once

#include "engine/graphics/texture.h"

// What an arrow of the aim guide draws behind it when it is told to look as if it moved: a soft streak, whole at its
// round beginning, thinner and fainter towards its end.
engine::Ref<engine::Sprite> AimTrail();
bool AreAimTrailsOn(); // no player's setting: a preference that authors write
