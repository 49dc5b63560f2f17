#include "match/hud/match_cover.h"

#include "avatars/avatar_packet.h"
#include "device/level_scenes.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/graphics/screen.h"
#include "engine/gui/gui.h"
#include "engine/ui/build.h"
#include "kit/button.h"
#include "kit/layers.h"
#include "kit/wallet_effects.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/online/online_session.h"
#include "match/online/open_watchdog.h"
#include "online/match/online_match.h"
#include "online/online_runtime.h"
#include "shop/remote_art.h"

using engine::Color;
using engine::Scenes;
using engine::Time;

namespace {

constexpr const char* TooLate = "SAFETY_TIMEOUT";
constexpr double MostForCue = 2, MostForFace = 4;
constexpr Color Plain = Color::Hex(0x132e5c);
constexpr float FadeSeconds = 0.3f, Nearer = 0.12f; // one walks into the room

constexpr int StandingFrames = 2;                         // a table that has been drawn that often stands
constexpr double MostSeconds = 4, MostSecondsOnline = 30; // then patience ends
constexpr double MostForCupsOpponent = 8;                 // he has minutes: the table tells how many, and has a way out

engine::Ref<MatchCover> cover;

// A table that stands already shows the end, also when the server knows of no winner.
void GiveUp()
{
    const auto match = engine::FindFirst<GameRebuildBootstrap>();
    if (!match || !match->online.SurrenderOnline(reason::NeverBegan))
        PoolOnlineRuntime::Ensure()->match.GiveUp(reason::NeverBegan);
}

} // namespace

void MatchCover::Install()
{
    Scenes::Loaded.Always([](const engine::Scene& scene) {
        if (!PoolLevelSceneUtility::IsGameplaySceneName(scene.name)) {
            if (IsUp()) cover->Hide("RETURNED_HOME_BEFORE_MATCH_READY");
            if (cover) cover->Clear();
            return;
        }
        if (!cover) {
            const auto made =
                ui::CreateCanvas("MATCH COVER", ui::Canvas::Scaling::Pixels, {}, kit::layer::MatchCover, true);
            cover = made->Owner().Add<MatchCover>();
            cover->canvas = made;
        }
        cover->Show(scene.name);
    });
}

bool MatchCover::IsUp() { return cover && !cover->scene.empty(); }

void MatchCover::LetCancel(const engine::Object& button)
{
    const auto corners = button.transform.WorldCorners();
    cancel = {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
}

void MatchCover::Show(const std::string& newScene)
{
    if (!scene.empty()) Hide("ANOTHER_TABLE");
    Clear();
    scene = newScene;
    VRXWalletDeltaFxV1::tableOpens = true;
    shownAt = Time::Real();
    tableFrames = 0;
    gui::Suspend(true);
    const engine::Ref<engine::Object> root(&Owner());
    if (Time::Frame() > 1) picture = engine::KeepSurface();
    if (picture) { // a screen came before
        const auto shown = ui::Build(root, {"Last picture", ui::Empty{}, ui::Fill{}})->Add<ui::RawImage>();
        shown->texture = picture->Picture();
        BuildCancel();
    } else {
        ui::Build(root, {"Opaque first frames", ui::Box{Plain, ui::Touchable}, ui::Fill{}});
    }
    canvas->SetEnabled(true);
    if (picture)
        engine::LogInfo("VRX V35.50.85 MATCH ENTRY: GAME_SCENE_ENTERED=" + scene + " cached=True");
    else
        engine::LogInfo("VRX V35.50.83.1: mobile match first-frame visual gate ACTIVE before rendering; scene=" +
                        scene);
}

void MatchCover::BuildCancel()
{
    const engine::Rect place = std::exchange(cancel, {});
    if (place.w <= 0 || !PoolOnlineRuntime::Ensure()->match.HasActiveMatch()) return;
    const auto button = ui::Build(engine::Ref<engine::Object>(&Owner()),
                                  {"Cancel while the table opens", ui::Press{"", "", GiveUp},
                                   ui::Exactly{{0, 0}, {0, 0}, {0, 0}, {place.x, place.y}, {place.w, place.h}}});
    button->Get<ui::Button>()->transition = ui::Button::Transition::None;
    button->Get<ui::Image>()->color = engine::White.WithAlpha(0);
    kit::AddClickSound(*button);
}

// The first turn shall not begin with another cue or face than the opponent's. Nobody waits long for them.
bool MatchCover::IsOpponentShown() const
{
    const double waited = Time::Real() - shownAt;
    return (waited >= MostForCue ||
            PoolRemoteCueAssets::OpponentCueReadyV190(PoolOnlineRuntime::Ensure()->match.opponent.cueId)) &&
           (waited >= MostForFace || !PoolAvatarSyncBridge::IsOpponentPhotoComing());
}

const char* MatchCover::ReasonToGo()
{
    const PoolOnlineRuntime& online = *PoolOnlineRuntime::Ensure();
    const bool isOnline = online.match.HasActiveMatch();
    if (Time::Real() - shownAt >= (isOnline ? MostSecondsOnline : MostSeconds)) return TooLate;
    if (!VRXMatchOpenWatchdogV1::IsTableDrawn()) {
        tableFrames = 0;
        return nullptr;
    }
    const bool hasStood = ++tableFrames >= StandingFrames;
    const bool isOfCup = online.match.IsLegendTournamentMatch() && !online.match.IsWeeklyLeagueMatch();
    const bool isReady = !isOnline || online.match.IsDecided() || (online.match.matchStarted && IsOpponentShown()) ||
                         (isOfCup && Time::Real() - shownAt >= MostForCupsOpponent);
    return hasStood && isReady ? "MATCH_TABLE_READY" : nullptr;
}

void MatchCover::Update()
{
    if (scene.empty()) return Fade();
    if (const char* reason = ReasonToGo()) Hide(reason);
}

void MatchCover::OnDestroy()
{
    gui::Suspend(false);
    VRXWalletDeltaFxV1::tableOpens = false;
}

void MatchCover::TellEnd(const std::string& why) const
{
    const OnlineMatch& match = PoolOnlineRuntime::Ensure()->match;
    const double seconds = Time::Real() - shownAt;
    if (why == TooLate)
        engine::LogInfo({"VRX V35.50.85 MATCH ENTRY: READINESS_TIMEOUT scene=", scene, " tableReady=", tableFrames > 0,
                         " stableFrames=", tableFrames});
    if (picture)
        engine::LogInfo("VRX V35.50.85 MATCH ENTRY: RELEASED=" + why + " scene=" + scene);
    else
        engine::LogInfo({"VRX V35.50.83.1: mobile match first-frame visual gate RELEASED; scene=", scene,
                         "; elapsed=", engine::Decimals(seconds, 3), "s"});
    if (!match.HasActiveMatch()) return;
    if (!match.matchStarted)
        return engine::LogWarning(
            {"VRX_BOTH_START_GATE_V2: startMatch not received after ", int(seconds), "s; opening the table anyway."});
    engine::LogInfo({"[VRX_V190_CUE] pretable ready=", PoolRemoteCueAssets::OpponentCueReadyV190(match.opponent.cueId),
                     " waitMs=", engine::Decimals(1000 * std::min(seconds, MostForCue), 0)});
    engine::LogInfo({"VRX V35.50.99: original Web wait released at ", engine::Decimals(seconds, 2),
                     "s after a fully rendered, stable online table."});
}

void MatchCover::Hide(const std::string& why)
{
    TellEnd(why);
    VRXWalletDeltaFxV1::tableOpens = false;
    scene.clear();
    if (!picture) return Clear();
    goneAt = Time::Unscaled();
    const auto group = Owner().GetOrAdd<ui::CanvasGroup>();
    group->interactable = group->blocksTouches = false; // the match has begun
}

void MatchCover::Fade()
{
    if (!picture) return;
    const float way = engine::SmoothStep(0, 1, (Time::Unscaled() - goneAt) / FadeSeconds);
    if (way >= 1) return Clear();
    Owner().Get<ui::CanvasGroup>()->alpha = 1 - way;
    Owner().Child(0)->transform.SetLocalScale(1 + Nearer * way);
}

void MatchCover::Clear()
{
    gui::Suspend(false);
    canvas->SetEnabled(false);
    for (const auto& child : Owner().Children()) engine::Destroy(child);
    if (picture) engine::RenderTarget::Destroy(picture);
    picture = nullptr;
    const auto group = Owner().GetOrAdd<ui::CanvasGroup>();
    group->alpha = 1;
    group->interactable = group->blocksTouches = true;
}
