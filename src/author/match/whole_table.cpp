#include "author/match/whole_table.h"

#include "GameRebuild/layout/pose_overlay.h"
#include "GameRebuild/layout/table_pose.h"
#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "GameRebuild/match/prototype_ball.h"
#include "GameRebuild/match/table_physics.h"
#include "GameRebuild/presentation/match_scene.h"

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
    cloth.SetLocalPosition(pose.position);
    cloth.SetLocalScale(pose.scale);
    if (const auto& frame = match->scene.tableFrame) {
        frame->Pose().SetLocalPosition({Vec2(pose.position), frame->Pose().LocalPosition().z});
        frame->Pose().SetLocalScale(frame->Pose().LocalScale() * Vec3(Vec2(times), 1));
    }
    table.SyncToTableVisualNow();
    for (const auto& [ball, pixel] : balls) ball->PutOnTable(table.SourcePixelToWorld(pixel));
}

void WholeTable::Save() const
{
    const engine::Bounds bounds = match->scene.tableSurface->Bounds();
    TablePose pose;
    pose.position = Vec2(Cloth()->transform.Position());
    pose.scale = TablePose::UsualScale * Vec2(bounds.size) / TablePose::UsualSize;
    pose.Save(match->currentGameLevel);
}
