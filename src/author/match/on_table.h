#pragma once

#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "match/core/game_rebuild_bootstrap.h"

// Between the table's world and the pixels of the game's screen, from the lower left.
inline float PixelsPerUnit(const GameRebuildBootstrap& match)
{
    return match.gameCamera->PixelRect().h / (2 * match.gameCamera->halfHeight);
}
inline engine::Vec2 OnScreen(const GameRebuildBootstrap& match, engine::Vec2 world)
{
    return engine::Vec2(match.gameCamera->WorldToScreen(engine::Vec3(world, 0)));
}
inline engine::Vec2 OnTable(const GameRebuildBootstrap& match, engine::Vec2 screen)
{
    const float depth = -match.gameCamera->Pose().Position().z;
    return engine::Vec2(match.gameCamera->ScreenToWorld({screen.x, screen.y, depth}));
}
