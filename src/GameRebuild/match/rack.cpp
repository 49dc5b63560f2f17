#include "GameRebuild/match/rack.h"

#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "GameRebuild/physics/racks.h"
#include "engine/data/digest.h"

void Rack::InitializeOpeningRack(std::string matchId)
{
    const ManualTablePhysics& table = *match.manualTablePhysics;
    // Where a pool table's balls start may have been moved on this device only: a rack that two devices share stays on
    // the printed spots. Snooker's places come with the game.
    const bool isPrinted = !matchId.empty() && !match.IsSnookerMode();
    if (matchId.empty()) matchId = engine::NewGuid();
    places.clear();
    for (const physics::RackedBall& ball : physics::RackLevel(match.TableLevel(), matchId)) {
        const Vec2 moved = isPrinted ? Vec2(0, 0) : table.MovedFromPrint(ManualTablePhysics::StartOf(ball.Number));
        places.push_back({ball.Number, table.SourcePixelToWorld(ToEngine(ball.Pixel) + moved)});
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
    for (const Ref<PrototypeBall>& ball : match.ballBodies) {
        ball->SnookerSpot = OpeningPlaceOf(ball->BallNumber);
        ball->PutOnTable(ball->SnookerSpot);
    }
}
