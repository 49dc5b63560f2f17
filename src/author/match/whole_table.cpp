#include "author/match/whole_table.h"

#include "match/core/game_rebuild_bootstrap.h"
#include "match/core/prototype_ball.h"
#include "match/core/table_physics.h"
#include "match/layout/pose_overlay.h"
#include "match/layout/table_pose.h"
#include "match/presentation/match_scene.h"

WholeTable::WholeTable() : match(engine::FindFirst<GameRebuildBootstrap>()) {}

bool WholeTable::CanMove() const { return match && TablePose::CanMove(match->currentGameLevel); }

Ref<Object> WholeTable::Cloth() const { return &match->scene.tableSurface->Owner(); }

void WholeTable::Place(const LocalPose& pose)
{
    if (!match) return;
    ManualTablePhysics& table = *match->manualTablePhysics;
    std::vector<std::pair<Ref<PrototypeBall>, Vec2>> balls; // where they lie on the cloth
    for (const auto& ball : match->ballBodies)
        if (ball->IsOnTable()) balls.emplace_back(ball, table.WorldToSourcePixel(ball->Position()));
    engine::Transform& cloth = Cloth()->transform;
    const Vec3 times = pose.scale / cloth.LocalScale();
    const engine::Quat turn = engine::TurnZ(pose.Turn()); // never out of the picture's plane
    cloth.SetLocalPosition(pose.position);
    cloth.SetLocalRotation(turn);
    cloth.SetLocalScale(pose.scale);
    if (const auto& frame = match->scene.tableFrame) {
        frame->Pose().SetLocalPosition({Vec2(pose.position), frame->Pose().LocalPosition().z});
        frame->Pose().SetLocalRotation(turn);
        frame->Pose().SetLocalScale(frame->Pose().LocalScale() * Vec3(Vec2(times), 1));
    }
    table.SyncToTableVisualNow();
    for (const auto& [ball, pixel] : balls) ball->PutOnTable(table.SourcePixelToWorld(pixel));
}

LocalPose WholeTable::Packaged() const
{
    const TablePose pose = TablePose::OfLevel(match->currentGameLevel, true);
    const Vec2 size = pose.Size() / match->scene.tableSurface->sprite->Size();
    return {Vec3(pose.position, LocalPose::Of(*Cloth()).position.z), engine::TurnZ(pose.turn), Vec3(size, 1)};
}

void WholeTable::Save() const
{
    const LocalPose cloth = LocalPose::Of(*Cloth());
    TablePose pose;
    pose.position = Vec2(cloth.position);
    pose.scale =
        TablePose::UsualScale * Vec2(cloth.scale) * match->scene.tableSurface->sprite->Size() / TablePose::UsualSize;
    pose.turn = cloth.Turn();
    pose.Save(match->currentGameLevel);
}
