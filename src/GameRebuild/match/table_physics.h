#pragma once

#include "GameRebuild/match/match_types.h"
#include "GameRebuild/physics/table_world.h"

#include <memory>

// The table that the balls run on. Its cushions lie exactly on the drawn ones, because both come from the same pixels:
// the world is built from where the cloth's picture stands, and again whenever that moves.
class ManualTablePhysics final : public engine::Component {
public:
    void Initialize(int level, Ref<SpriteRenderer> cloth);
    const physics::VRXTableWorld* TableWorld() const { return world.get(); }

    Vec2 SourcePixelToWorld(Vec2 pixel) const; // 1192 x 697, y down
    Vec2 WorldToSourcePixel(Vec2 position) const;
    Vec2 ClampBallCenterInsidePlayable(Vec2 position, float radius) const;

    // Where cue ball and rack start on a pool table, in pixels. Authors may move them and keep that for the level.
    Vec2 cueBallStartPoint{0, 0}, rackStartPoint{0, 0};
    void LoadLayout(); // none: the printed spots
    bool SaveLayout() const;

    void FixedUpdate() override { RebuildIfMoved(); }
    static constexpr int Order = -9001; // before the balls move

private:
    void RebuildIfMoved();
    int level = 1;
    Ref<SpriteRenderer> cloth;
    Rect area{}; // the cloth's picture in the world
    std::unique_ptr<physics::VRXTableWorld> world;
};
