#include "GameRebuild/match/life_cycle.h"

#include "GameRebuild/cues/cue_battery.h"
#include "GameRebuild/hud/focus_guard.h"
#include "GameRebuild/hud/link_notice.h"
#include "GameRebuild/hud/performance_info.h"
#include "GameRebuild/hud/shop_button.h"
#include "GameRebuild/hud/snooker_score_popup.h"
#include "GameRebuild/hud/status_overlay.h"
#include "GameRebuild/hud/trophy_cups.h"
#include "GameRebuild/hud/turn_prompt.h"
#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "GameRebuild/match/physics_driver.h"
#include "GameRebuild/panels/chat_window.h"
#include "GameRebuild/panels/exit_popup.h"
#include "GameRebuild/panels/match_chat.h"
#include "GameRebuild/panels/settings_panel.h"
#include "GameRebuild/presentation/legal_ball_hint.h"
#include "GameRebuild/presentation/pocket_nets.h"
#include "GameRebuild/replay/recorder.h"
#include "GameRebuild/results/player_card.h"
#include "app/level_scenes.h"
#include "app/prefs.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/data/log.h"
#include "engine/storage/assets.h"
#include "engine/storage/preferences.h"
#include "home/account_level.h"
#include "home/level_up_popup.h"

#include <algorithm>

using engine::Preferences;

int LifeCycle::ResolveCurrentGameplayLevel()
{
    const bool launched = Preferences::GetInt(LaunchKeys::Requested) == 1;
    const int pending = Preferences::GetInt(LaunchKeys::Pending), tour = Preferences::GetInt(LaunchKeys::Tour);
    const int venue =
        Preferences::GetInt(LaunchKeys::OnlineMode) == 1 ? Preferences::GetInt(LaunchKeys::OnlineVenue, -1) + 1 : 0;
    int scene = 0;
    PoolLevelSceneUtility::TryGetLevelFromSceneName(engine::Scenes::Active().name, scene);

    // The first that names a level decides.
    const struct {
        int level;
        const char* source;
    } rules[] = {{Preferences::GetInt(LaunchKeys::Forced), "FORCE"},
                 {launched ? pending : 0, "PENDING-LAUNCH"},
                 {launched ? tour : 0, "TOUR-LAUNCH"},
                 {venue, "ONLINE-VENUE"},
                 {scene, "SCENE"},
                 {pending, "PENDING"},
                 {tour, "TOUR"},
                 {Preferences::GetInt(LaunchKeys::Active), "ACTIVE"},
                 {1, "fallback"}};
    const auto* rule = std::find_if(std::begin(rules), std::end(rules) - 1,
                                    [](const auto& r) { return r.level >= 1 && r.level <= 16; });

    VRXPrefsV1::SetInt(LaunchKeys::Active, rule->level);
    VRXPrefsV1::SetInt(LaunchKeys::Pending, rule->level);
    VRXPrefsV1::SetInt(LaunchKeys::Requested, 0);
    VRXPrefsV1::DeleteKey(LaunchKeys::Forced);
    VRXPrefsV1::Save();
    engine::LogInfo("VANTREL V99 LEVEL ROUTER: Level " + std::to_string(rule->level) + " | source=" + rule->source +
                    " | scene=" + engine::Scenes::Active().name);
    return rule->level;
}

void LifeCycle::LoadTurnProfileData()
{
    match.displayName.player = Preferences::GetString("Vantrel.PlayerName", "Player");
    match.displayName.opponent = Preferences::GetString("Vantrel.OpponentName", "8-Bot");
    match.accountLevel.player = PoolAccountLevelProgression::ResolveAccountLevel();
    VRXLevelUpPopupV1::TryShowIfLeveledUp(match.accountLevel.player);
    match.accountLevel.opponent = std::max(Preferences::GetInt("Vantrel.OpponentLevel", 9), 1);
    const bool againstPerson = match.LocalFriendTwoPlayerActiveV128() || match.IsAgainstRemotePerson();
    match.playedByComputer = {match.PlaysBothSides, match.PlaysBothSides || !againstPerson};
    const BotStrength bot = match.StrengthOfComputer();
    match.botStrength = {bot, bot};
    for (const MatchTurn side : {MatchTurn::Player, MatchTurn::Opponent})
        if (match.playedByComputer[side]) match.cueStats[side] = {bot.cuePower, bot.cueSpin, bot.cueAim};
    match.ResolveSelectedCueStats();
    if (match.LocalFriendTwoPlayerActiveV128()) { // both play on one account
        match.displayName.opponent = match.displayName.player;
        match.accountLevel.opponent = match.accountLevel.player;
    }
}

void LifeCycle::CreateMatch()
{
    engine::Time::SetScale(1);
    match.currentGameLevel = ResolveCurrentGameplayLevel();
    match.LegendMiniSnookerActive = match.IsOnMiniSnookerTable();
    engine::Assets::LoadAhead(MatchScene::LevelPicturePaths(match.currentGameLevel));
    match.InitializeVantrelGlobalAudioV1041();
    LoadTurnProfileData();

    match.replayTvRecorderV23 = match.Owner().Add<VRXReplayTvV23Recorder>(match);
    match.runtimeLevelRootV13 = Object::Create("LEVEL 1 - ORIGINAL VIDEO STYLE");
    match.ConfigureCamera();
    match.CreateTable();
    match.manualTablePhysics = Object::Create("GAMEPLAY PHYSICS - MANUAL")->Add<ManualTablePhysics>(match);
    match.manualTablePhysics->Initialize();
    match.ChooseBallScale();
    match.InitializeOpeningRack(match.OnlineMatchId()); // both sides of an online match lay the same rack
    match.CreateBalls();
    match.CreateTrays();
    match.CreateCueVisual();
    match.CreateAimLine();
    match.CreateShotControls();
    match.CreateOriginalVideoHud();
    match.Owner().Add<VantrelGlobalPhysicsDriver>(match);
    match.statusOverlay = match.Owner().Add<VRXMobileLevel15ClassicStatusV357>(match);
    match.Owner().Add<VRXMobileTurnPromptV3543>(match);
    match.Owner().Add<LinkNotice>();
    match.Owner().Add<ClickToContinueOverlayView>(match);
    match.chatWindow = match.Owner().Add<ChatWindow>(match, *match.Owner().Add<PoolDonorChatV1063>());
    match.Owner().Add<VantrelPlusLegalBallHintV11610>(match);
    if (match.IsSnookerMode()) {
        if (!match.LegendMiniSnookerActive) // the small table has its own in the picture
            match.snookerPocketNets = match.Owner().Add<VRXSnookerPocketNetsV1>(match);
        match.Owner().Add<VantrelPlusSnookerScorePopupV11611>(match);
    }
    match.performanceInfo = Object::Create("PERFORMANCE INFO")->Add<RuntimePerformanceSettings>(match);
    match.originalSourceGameUtilityPanel = match.Owner().Add<OriginalSourceGameUtilityPanel>(match);
    match.exitMatchPopupController = match.Owner().Add<ExitMatchPopupController>(match);
    match.playerCard = match.Owner().Add<PlayerCard>(match);
    match.cueBattery = match.Owner().Add<CueBattery>(match);
    match.Owner().Add<VRXMobileGameShopButtonV3550>(match);
    match.CreateOriginalMatchSummaryV1();
    match.trophyUi = match.Owner().Add<VRXTrophyMatchUiV12>(match);
    match.BeginTrophies();

    match.BeginTurn(MatchTurn::Player);
    if (match.IsSnookerMode()) match.BeginCueBallInHand(MatchTurn::Player, true);
    match.BindOnlineMatch();
}
