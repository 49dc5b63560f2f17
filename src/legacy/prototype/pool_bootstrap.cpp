/*
 * Builds the older game and runs its clock. Awake makes the table, balls, camera, cue, turn
 * controller and screen in that order, as the later ones use the earlier. Each frame Update pays
 * off the elapsed time in equal steps, draws the balls between the last two, plays the loudest
 * contacts and then looks whether the shot is over. The contacts of a step go through Touched,
 * which keeps the facts of the shot and tells the cue spin. Discs and balls share their numbering,
 * so a contact's index finds its ball.
 */
#include "legacy/prototype/pool_bootstrap.h"

#include "device/doors.h"
#include "device/sound_switches.h"
#include "engine/audio/audio.h"
#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/data/log.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/renderer.h"
#include "engine/storage/assets.h"
#include "legacy/prototype/original_aspect.h"
#include "legacy/prototype/pool_ball.h"
#include "legacy/prototype/pool_cue_controller.h"
#include "legacy/prototype/screens.h"
#include "legacy/prototype/table_outlines.h"
#include "legacy/prototype/table_setup.h"
#include "legacy/prototype/turn_controller.h"

using engine::Object;
using engine::Vec2;
using With = RigidDiscs::Contact::With;

namespace {

constexpr float MostCatchUpSeconds = 0.5f;
constexpr int FirstShown = 3;                               // the level, unless told: it has the aim guide
constexpr float SoftestContact = 0.15f, HardestContact = 6; // that are heard, and that grow no louder

} // namespace

void PoolBootstrap::Open(bool placed)
{
    // A launch level of 0 means none was given.
    Object::Create("VANTREL - EDITABLE GAME HIERARCHY")
        ->Add<PoolBootstrap>(Launch::level ? Launch::level : FirstShown, placed);
}

void PoolBootstrap::Awake()
{
    sounds = Owner().Add<engine::AudioSource>();
    sounds->SetMute(!SoundSwitches::SoundIsOn());
    // The table's measures come either from the placed scene or from code; the building below is
    // the same for both.
    const TableSetup setup = sceneAuthored ? TableSetup::Placed(currentLevel) : TableSetup::InCode(currentLevel);
    const auto playfield = Object::Create("01 PLAYFIELD - MOVE SCALE HERE", &Owner());
    BuildTable(setup, Object::Create("01A TABLE VISUAL + PHYSICS", playfield));
    BuildBalls(setup, Object::Create("01B BALLS", playfield));
    camera = Object::Create("Main Camera", Object::Create("03 CAMERA", &Owner()))->Add<engine::Camera>();
    camera->isMain = true;
    camera->Owner().Add<PoolOriginalAspect>();
    cueController =
        Object::Create("CUE CONTROLLER", Object::Create("01C CUE + AIM", playfield))->Add<PoolCueController>(*this);
    // Must stand before ShowScreen, because a screen may ask for the turns as soon as it wakes.
    // The last argument is true just when a level was given at launch and the bot is off.
    turns = Owner().Add<PoolLevelOneTurnController>(*this, Launch::level > 0 && !Launch::bot);
    ShowScreen(*this, ScreenChosen());
}

void PoolBootstrap::BuildTable(const TableSetup& setup, engine::Ref<Object> parent)
{
    table = setup.bodies;
    discs.SetTable(table);
    TableOutlines::ApplySaved(*this);
    const auto level = Object::Create(setup.name, parent);
    const auto size = Object::Create("TABLE SIZE + POSITION - EDIT ME", level);
    size->transform.SetPosition({table.cloth.Center(), 0});
    char file[40];
    // Two digits at least: picture 3 gives "Table_03", to which the layers add their endings.
    std::snprintf(file, sizeof file, "OriginalGame/Tables/Table_%02d", setup.picture);
    const auto add = [&](const char* name, const std::string& picture, int order) {
        const auto sprite = engine::Assets::Sprite(picture);
        // A missing layer is logged and left out; the other one and the balls are still built.
        if (!sprite) return engine::LogWarning("Missing table layer: " + picture);
        const auto layer = Object::Create(name, size)->Add<engine::SpriteRenderer>();
        layer->Pose().SetPosition({table.cloth.Center(), 0});
        layer->Pose().SetLocalScale({setup.pictureScale, 1});
        layer->sprite = sprite;
        layer->SetSortingOrder(order);
    };
    add("Cloth - EDIT ME", std::string(file) + "_Cloth", TableClothSortingOrder);
    add("Frame Banda - EDIT ME", std::string(file) + "_Frame", TableFrameSortingOrder);
    tablePictures = size;
}

void PoolBootstrap::BuildBalls(const TableSetup& setup, engine::Ref<Object> parent)
{
    for (const auto& [number, place] : setup.balls) {
        // Touched looks balls up by body, so they must be added to the discs and to the list in
        // the same order.
        const int body = discs.AddBall(place);
        // The angle looks random but is fixed by the number: ball 1 lies at 47 degrees, ball 8 at
        // 376 - 360 = 16. The cue ball is left unturned.
        if (number > 0) discs.Put(body, place, float(number * 47 % 360)); // racked by hand
        const std::string name = number == 0 ? "Cue Ball" : "Ball " + std::to_string(number);
        balls.push_back(Object::Create(name, parent)->Add<PoolBall>(*this, number, body));
    }
    // The setup must list the cue ball first, and so must not be empty.
    cueBall = balls.front();
    cueStart = setup.balls.front().place;
    cueSpin = std::make_unique<PoolCueSpin>(discs, cueBall->Body);
}

void PoolBootstrap::Update()
{
    // Time beyond half a second is dropped, so a long pause doesn't cause a flood of steps.
    stepsOwed = std::min(stepsOwed + engine::Time::Delta(), MostCatchUpSeconds);
    // The rest that is too short for a step stays owed to the next frame.
    for (; stepsOwed >= RigidDiscs::StepSeconds; stepsOwed -= RigidDiscs::StepSeconds) StepTable();
    // With half a step still owed, balls are drawn midway between their last two places. Sinking
    // ones are left out, since their routine moves them.
    for (const auto& ball : balls)
        if (ball->IsInPlay()) ball->Show(stepsOwed / RigidDiscs::StepSeconds);
    PlayContacts();
    FinishShotWhenAllRest();
}

void PoolBootstrap::StepTable()
{
    // Slow balls are brought to rest and their places noted before the discs move; after the step
    // the old places would be lost.
    for (const auto& ball : balls)
        if (ball->IsInPlay()) ball->BeforeStep();
    cueSpin->BeforeStep();
    for (const auto& contact : discs.Step()) Touched(contact);
}

void PoolBootstrap::Touched(const RigidDiscs::Contact& contact)
{
    PoolBall& ball = *balls[size_t(contact.ball)];
    // One step can report several contacts for a ball, and those after it has dropped must not
    // count.
    if (!ball.IsInPlay()) return;
    // What other points to depends on the kind of contact: a pocket here, a ball further down.
    if (contact.with == With::Pocket) return OnBallPocketed(ball, table.pockets[size_t(contact.other)]);

    const bool isBall = contact.with == With::Ball;
    // Index 0 is for cushions and 1 for balls, the same order as Clips in PlayContacts.
    loudest[isBall] = std::max(loudest[isBall], contact.speed);
    PoolBall* const other = isBall ? balls[size_t(contact.other)].Get() : nullptr;
    // The cue ball may be on either side of the pair, so both are tried and the other one's number
    // is passed on. A cushion counts for the shot once a first ball has been hit; an earlier touch
    // does not.
    if (other && cueBall->Body == other->Body)
        RegisterCueBallContact(ball.Number);
    else if (other && cueBall->Body == ball.Body)
        RegisterCueBallContact(other->Number);
    else if (!isBall && shotInProgress && shot.firstHitBall > 0)
        shot.railContact = true;
    // The spin hears of the cue ball's contacts alone, and whether it met a ball or a cushion.
    if (ball.Number == 0 || (other && other->Number == 0)) cueSpin->Touched(isBall);
}

// One for all that met within a frame: a break is one blow, not thirty.
void PoolBootstrap::PlayContacts()
{
    constexpr const char* Clips[] = {"AudioClip/cushionHit", "AudioClip/ballHit"};
    for (size_t i = 0; i < loudest.size(); ++i)
        if (const float speed = std::exchange(loudest[i], 0.0f); speed > SoftestContact)
            Play(Clips[i], std::sqrt(std::min(speed / HardestContact, 1.0f)));
}

void PoolBootstrap::Play(std::string_view sound, float volume)
{
    // A sound that can't be found is passed over in silence.
    if (const auto clip = engine::Assets::Audio(sound)) sounds->PlayOnce(clip, volume);
}
