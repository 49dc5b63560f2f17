#include "GameRebuild/presentation/ball_sizes.h"

#include "GameRebuild/match/game_rebuild_bootstrap.h"

float BallSizes::LegacySourceRadiusPxForCurrentLevel() const
{
    return physics::GeometryForLevel(match.TableLevel()).BallRadiusPx;
}

// The table's picture may be scaled a little differently both ways; balls are round and take the mean.
float BallSizes::RuntimePlusSourcePixelWorld() const
{
    const Vec2 size = match.TableSize();
    return (size.x / physics::VRXTableGeometry::SourceWidth + size.y / physics::VRXTableGeometry::SourceHeight) / 2;
}

float BallSizes::GameplayBallRadius() const
{
    return LegacySourceRadiusPxForCurrentLevel() * RuntimePlusSourcePixelWorld();
}
