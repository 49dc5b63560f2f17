#include "GameRebuild/match/rack.h"

#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "GameRebuild/physics/racks.h"
#include "engine/data/digest.h"

void Rack::InitializeOpeningRack(std::string matchId)
{
    const ManualTablePhysics& table = *match.manualTablePhysics;
    const int level = match.currentGameLevel;
    // Moved start points are this device's own: a rack that two devices share stays on the printed spots.
    const auto moved = [&, isShared = !matchId.empty()](bool cueBall) {
        if (isShared || match.IsSnookerMode()) return Vec2(0, 0);
        return (cueBall ? table.cueBallStartPoint : table.rackStartPoint) -
               ToEngine(physics::PrintedPoolBreakSpotSourcePixelV152(level, cueBall));
    };
    const Vec2 cue = moved(true), rack = moved(false);
    if (matchId.empty()) matchId = engine::NewGuid();
    places.clear();
    for (const physics::RackedBall& ball : physics::RackLevel(match.TableLevel(), matchId)) {
        const Vec2 pixel = ToEngine(ball.Pixel) + (ball.Number == 0 ? cue : rack);
        places.push_back({ball.Number, table.SourcePixelToWorld(pixel)});
    }
}

Vec2 Rack::OpeningPlaceOf(int number) const
{
    for (const Place& place : places)
        if (place.number == number) return place.position;
    return places.front().position;
}

void Rack::RepositionBallsAtConfiguredStartPoints()
{
    for (const Ref<PrototypeBall>& ball : match.ballBodies) ball->PutOnTable(OpeningPlaceOf(ball->BallNumber));
}
