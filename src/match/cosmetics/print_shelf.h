#pragma once

#include "match/panels/skins_hud.h"

// The player's table prints, to be changed during a match.
VantrelSkinsHudV22::Shelf PrintShelf(GameRebuildBootstrap& match);
