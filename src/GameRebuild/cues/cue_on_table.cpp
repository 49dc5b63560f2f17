#include "GameRebuild/cues/cue_on_table.h"

#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "engine/core/time.h"
#include "engine/storage/assets.h"
#include "engine/storage/preferences.h"

#include <algorithm>

namespace {

constexpr int CueOrder = 32765;
constexpr float CueLength = 4.01f, TipGapPixels = 10, FullDraw = 1.5f; // world units
constexpr float ThrustSeconds = 0.12f;
constexpr const char* StarterCue = "vantrelglobal/Cues/cue_cornerPub";

} // namespace

void CueOnTable::CreateCueVisual()
{
    shadow = Object::Create("Cue Shadow - PLUS V1039", match.runtimeLevelRootV13)->Add<SpriteRenderer>();
    shadow->color = {0, 0, 0, 0.4f};
    shadow->SetSortingOrder(CueOrder - 1);
    cue = Object::Create("Cue Visual", match.runtimeLevelRootV13)->Add<SpriteRenderer>();
    cue->SetSortingOrder(CueOrder);
    ApplySelectedCueSpriteToGameplay();
}

void CueOnTable::ApplySelectedCueSpriteToGameplay()
{
    const std::string wanted = engine::Preferences::GetString("VRW_SELECTED_CUE_RESOURCE", StarterCue);
    auto sprite = engine::Assets::Sprite(wanted);
    if (!sprite) sprite = engine::Assets::Sprite(StarterCue);
    cue->sprite = shadow->sprite = sprite;
}

// The picture stands upright, tip at the top.
void CueOnTable::UpdateCueVisual(bool canAim)
{
    const bool striking = match.shotInProgress && engine::Time::Unscaled() - match.lastShotAt < ThrustSeconds;
    const bool shown = (canAim || striking) && match.cueBallBody && cue->sprite;
    cue->SetEnabled(shown);
    shadow->SetEnabled(shown);
    if (!shown) {
        shownPull = 0;
        return;
    }
    const float wanted = striking ? 0 : match.shotPower * FullDraw;
    shownPull = striking ? shownPull * 0.4f : engine::Lerp(shownPull, wanted, engine::Time::UnscaledDelta() * 30);
    const Vec2 aim = match.aimDirection;
    const float gap = match.GameplayBallRadius() + TipGapPixels * match.RuntimePlusSourcePixelWorld();
    const Vec2 tip = (striking ? strikePoint : match.cueBallBody->Position()) - aim * (gap + shownPull);
    if (!striking) strikePoint = match.cueBallBody->Position();
    const Vec2 middle = tip - aim * (CueLength / 2);
    const float scale = CueLength / cue->sprite->Size().y;
    const engine::Quat turn = engine::TurnZ(std::atan2(aim.y, aim.x) * engine::RadToDeg - 90);
    cue->Pose().SetPosition({middle.x, middle.y, -1.2f});
    cue->Pose().SetLocalScale(scale);
    cue->Pose().SetLocalRotation(turn);
    // The butt is held high: its shadow falls farther away than the tip's.
    const Vec2 fall(0.05f, -0.11f);
    shadow->Pose().SetPosition({middle.x + fall.x, middle.y + fall.y, -1.1f});
    shadow->Pose().SetLocalScale({scale * 1.1f, scale, 1});
    shadow->Pose().SetLocalRotation(turn * engine::TurnZ(1.2f));
}
