#pragma once

#include "engine/core/object.h"

class PoolBootstrap;

// The older game hangs in a museum: its wall fills what a wide screen leaves at both sides, with a sign on each.
void HangMuseumWall(PoolBootstrap& game, engine::Ref<engine::Object> screen, float aspect);
