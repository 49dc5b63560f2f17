#pragma once

#include "GameRebuild/match/match_types.h"

#include <set>

namespace physics {
class VRXTableWorld;
}
namespace engine {
class Camera;
}

// What many rooms of the match read and write: the level, whose turn it is, the shot, both sides, the balls.
class MatchState {
public:
    explicit MatchState(GameRebuildBootstrap& match) : match(match) {}

    int currentGameLevel = 1;
    bool LegendMiniSnookerActive = false;      // a cup's frame on the small table, with six reds
    int TableLevel() const;                    // whose table it is played on
    MatchTurn currentTurn = MatchTurn::Player; // only `BeginTurn` writes it
    PerSide<std::string> displayName{"Player", "8-Bot"};
    PerSide<int> accountLevel{1, 9};
    PerSide<int> matchScore;

    // The shot as the shooter has chosen it.
    Vec2 aimDirection{1, 0};
    float shotPower = 0;  // 0 to 1; to 1.2 on an opening break
    Vec2 spinValue{0, 0}; // on the cue ball's face, y up
    bool isPullingCue = false;
    bool powerPullArmed = false;
    float pullTravelPixels = 0; // how far the cue is drawn back
    void CancelPull();

    // The running shot.
    bool shotInProgress = false;
    float lastShotAt = -100;
    bool pocketedObjectBallThisShot = false, cueBallPocketedThisShot = false;
    bool cueBallRespawning = false;
    std::set<int> pocketAnimationBalls; // numbers of the balls that are dropping
    bool openingBreakArrowBoostActiveV115 = true;

    std::vector<Ref<PrototypeBall>> ballBodies; // the cue ball first; potted ones stay in the list
    Ref<PrototypeBall> cueBallBody;
    Ref<ManualTablePhysics> manualTablePhysics;
    Ref<ChatWindow> chatWindow;
    Ref<VRXSnookerPocketNetsV1> snookerPocketNets; // none on pool tables
    Ref<engine::Camera> gameCamera;
    Ref<Object> runtimeLevelRootV13;
    Ref<OriginalSourceGameUtilityPanel> originalSourceGameUtilityPanel;
    Ref<RuntimePerformanceSettings> performanceInfo;
    Ref<VRXMobileLevel15ClassicStatusV357> statusOverlay;
    Ref<CueBattery> cueBattery;
    Ref<VRXTrophyMatchUiV12> trophyUi;
    Ref<ExitMatchPopupController> exitMatchPopupController;
    Ref<PlayerCard> playerCard;
    Ref<VRXReplayTvV23Recorder> replayTvRecorderV23;

    // Which rules the level plays.
    bool IsSnookerMode() const { return currentGameLevel >= 15; }
    bool IsNineBallMode() const { return currentGameLevel == 11 || currentGameLevel == 12; }
    bool UsesEightBallGroupRules() const { return !IsSnookerMode() && !IsNineBallMode(); }
    bool UsesBlackPocketRuleV170() const; // the black must go into one named pocket
    bool UsesOppositeBlackPocketRuleV170() const { return currentGameLevel == 9 || currentGameLevel == 10; }
    bool UsesManualBlackPocketCallV170() const; // the player names it

    // Both sides are played on this device.
    bool LocalFriendTwoPlayerActiveV128() const;
    bool LocalHumanControlledTurnV128() const;
    bool IsFriendMatch() const;             // here or online: nothing is paid for it
    bool AllLevelsOpeningBreakV152() const; // the first stroke may be harder than any other
    float OnlineShotPowerLimitV151() const { return AllLevelsOpeningBreakV152() ? 1.2f : 1.0f; }
    const physics::VRXTableWorld* RuntimeTableWorld() const;

private:
    GameRebuildBootstrap& match;
};
