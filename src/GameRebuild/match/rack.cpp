#include "GameRebuild/match/rack.h"

#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "GameRebuild/physics/racks.h"
#include "engine/data/digest.h"

void Rack::InitializeOpeningRack(std::string matchId)
{
    if (matchId.empty()) matchId = engine::NewGuid();
    places.clear();
    for (const physics::RackedBall& ball : physics::RackLevel(match.currentGameLevel, matchId))
        places.push_back({ball.Number, match.manualTablePhysics->SourcePixelToWorld(ToEngine(ball.Pixel))});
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
