#pragma once

#include "engine/core/component.h"
#include "engine/core/event.h"
#include "legacy/prototype/cue_spin.h"
#include "legacy/prototype/rigid_discs.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {
class AudioSource;
class Camera;
} // namespace engine

class PoolBall;
class PoolCueController;
class PoolLevelOneTurnController;
struct TableSetup;

// The older game, whole: its table, balls and cue, and what is noted of each shot. It has a scene, a camera and a world
// of its own, and the match of today knows nothing of it.
class PoolBootstrap final : public engine::Component {
public:
    static constexpr int Order = -10; // those who read the shot come after the balls have moved
    static constexpr int TableClothSortingOrder = -30, TableFrameSortingOrder = 5, BallSortingOrder = 10,
                         CueSortingOrder = 24;

    // Placed: the table and its balls come from the packaged scene file, not from code.
    static void Open(bool placed);
    PoolBootstrap(int level, bool placed) : currentLevel(level), sceneAuthored(placed) {}

    void Awake() override;
    void Update() override;

    const int currentLevel; // 1 to 16
    const bool sceneAuthored;
    bool AimAssistEnabled() const { return currentLevel % 2 == 1; }

    TableBodies table;
    void TableChanged() { discs.SetTable(table); } // an author has moved something
    RigidDiscs discs;
    std::vector<engine::Ref<PoolBall>> balls;
    engine::Ref<PoolBall> cueBall;
    std::unique_ptr<PoolCueSpin> cueSpin;
    engine::Ref<PoolCueController> cueController;
    engine::Ref<PoolLevelOneTurnController> turns;
    engine::Ref<engine::Camera> camera;
    engine::Ref<engine::Object> tablePictures, screen;

    // A stroke and all that follows, until every ball has rested for a moment.
    struct Shot {
        int firstHitBall = -1;                     // the first that the cue ball touched
        bool scratch = false, railContact = false; // a cushion counts only after that
        std::vector<int> potted;
    };
    Shot shot; // stays until the next one begins
    bool shotInProgress = false, ballInHandActive = false;
    engine::Event<> ShotBegins, ShotEnded;

    bool CanShoot() const;
    bool AreBallsMoving() const;
    void BeginShot();
    void BeginBallInHand();
    // Committed: it lies there for good. False, and it stays where it was, where it can't lie.
    bool TryPlaceCueBall(engine::Vec2 requested, bool commit);
    bool ConfirmBallInHandAtCurrentPosition();

    void Play(std::string_view sound, float volume);

private:
    void BuildTable(const TableSetup& setup, engine::Ref<engine::Object> parent);
    void BuildBalls(const TableSetup& setup, engine::Ref<engine::Object> parent);
    void StepTable();
    void Touched(const RigidDiscs::Contact& contact);
    void PlayContacts();
    void OnBallPocketed(PoolBall& ball, const PoolPocket& pocket);
    void RegisterCueBallContact(int number);
    void FinishShotWhenAllRest();
    engine::Vec2 FindSafeCueRespawn() const;

    engine::Ref<engine::AudioSource> sounds;
    engine::Vec2 cueStart{0, 0};
    float stepsOwed = 0, settledTimer = 0;
    std::array<float, 2> loudest{}; // this frame's hardest contact with a ball, and with a cushion
};
