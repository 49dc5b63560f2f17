#include "match/core/prototype_ball.h"

void PrototypeBall::Follow() { Pose().SetPosition({Motor.Position.x, Motor.Position.y, Pose().Position().z}); }

void PrototypeBall::SetPosition(Vec2 position)
{
    Motor.Position = ToPhysics(position);
    Follow();
}

void PrototypeBall::TakeOffTable()
{
    Motor.ResetMotion();
    Motor.Simulated = false;
}

void PrototypeBall::PutOnTable(Vec2 position)
{
    Motor.ResetMotion();
    Motor.Simulated = true;
    Motor.InPocketFallV3 = false;
    SetPosition(position);
}
