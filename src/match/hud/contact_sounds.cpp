/*
 * Turns the contacts of a physics tick into sounds. BallsMet and CushionMet collect them with the
 * speed they had before the blow, and EndTick sorts, plays and clears them; it must also be called
 * for ticks without contacts, as these end a run. Early in a stroke a dense, hard run is played as
 * one burst instead. BeginStroke allows that burst again, once a stroke.
 */
#include "match/hud/contact_sounds.h"

#include "engine/storage/assets.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/hud/match_audio.h"
#include "match/presentation/ball_sizes.h"
#include "table/physics/formulas.h"
#include "table/physics/simulation.h"

#include <algorithm>
#include <cmath>

using physics::VantrelGlobalPhysics;

namespace {

constexpr float FullVolumeSpeed = 30, Quietest = 0.05f;
// Four limits part five strengths, two part three. StepOf counts the limits reached: a speed of 1
// gives 0, 3.5 gives 2, and 25 gives 4.
constexpr float StrongerFrom[] = {1.2f, 3.5f, 9, 20}, HarderCushionFrom[] = {4, 12};
constexpr size_t HeardAtOnce = 4;
constexpr size_t BurstContacts = 5; // without a pause: a rack hands the blow on, the slower the weaker the cue
constexpr float BurstSpeed = 12;
// Speeds are told after the contact, which has taken its share.
constexpr float LeftByBalls = 2 * VantrelGlobalPhysics::BallRestitution - 1,
                LeftByCushion = 2 * VantrelGlobalPhysics::CushionRestitution - 1;

template <size_t N>
size_t StepOf(const float (&from)[N], float speed)
{
    return size_t(std::upper_bound(from, from + N, speed) - from);
}

} // namespace

void ContactSounds::ReadClips()
{
    const auto clip = [](std::string name) { return engine::Assets::Audio("AudioClip/" + name); };
    for (size_t take = 0; take < 3; ++take) {
        const char letter = char('a' + take);
        for (size_t i = 0; i < balls.size(); ++i) balls[i][take] = clip("ballHit " + std::to_string(i + 1) + letter);
        bursts[take] = clip(std::string("ballBreak ") + letter);
        // For cushions the number is the strength and not a variant: Play picks among them by
        // speed.
        cushions[take] = clip("cushionHit " + std::to_string(take + 1));
    }
}

void ContactSounds::BeginStroke()
{
    rackMayBurst = true;
    inARow = 0;
    hardest = 0;
}

float ContactSounds::VolumeOf(float speed)
{
    // The power lifts soft contacts: a quarter of the full speed, 7.5, still gives about 0.44.
    // Speed 0 gives 0.05, and from 30 on it is 1.
    return std::clamp(std::pow(speed / FullVolumeSpeed, 0.6f), Quietest, 1.0f);
}

size_t ContactSounds::StrengthOf(float speed) { return StepOf(StrongerFrom, speed); }

float ContactSounds::InPixels(float speed) const
{
    // The world speed of one pixel a tick; the lower bound below keeps a size of zero from
    // dividing by zero.
    const float pixelPerTick = match.ballSizes.RuntimePlusSourcePixelWorld() * VantrelGlobalPhysics::SourceFps;
    return std::abs(speed) / std::max(pixelPerTick, 1e-4f);
}

void ContactSounds::BallsMet(const physics::VantrelGlobalBallMotor& first,
                             const physics::VantrelGlobalBallMotor& second, physics::Vec2 normal)
{
    const float apart = physics::Dot(first.Velocity - second.Velocity, normal);
    // Dividing by the share that was left gives the speed before the contact: with a share of 0.9,
    // 9 after it means 10 before.
    contacts.push_back({InPixels(apart) / LeftByBalls, false});
}

void ContactSounds::CushionMet(const physics::VantrelGlobalBallMotor& ball, physics::Vec2 normal)
{
    contacts.push_back({InPixels(physics::Dot(ball.Velocity, normal)) / LeftByCushion, true});
}

void ContactSounds::EndTick()
{
    if (contacts.empty()) {
        inARow = 0;
        hardest = 0;
        return;
    }
    // Hardest first: the front one sets the run's hardest speed, and those beyond the fourth are
    // the ones left out.
    std::sort(contacts.begin(), contacts.end(), [](const Contact& a, const Contact& b) { return a.speed > b.speed; });
    // The count goes on over ticks that follow each other: 2 contacts and then 3 make the 5 a
    // burst needs, if one of them was faster than 12.
    inARow += contacts.size();
    hardest = std::max(hardest, contacts.front().speed);
    if (rackMayBurst && inARow >= BurstContacts && hardest > BurstSpeed) {
        rackMayBurst = false;
        match.audio.PlayAtTable(bursts[dice() % bursts.size()], VolumeOf(hardest));
    } else {
        std::uniform_real_distribution<float> within(0, physics::BallSimulation::SourceTickSeconds);
        // The hardest sounds at once, the others at random moments within a tick, so that they
        // don't fall together.
        for (size_t i = 0; i < std::min(contacts.size(), HeardAtOnce); ++i) Play(contacts[i], i ? within(dice) : 0);
    }
    contacts.clear();
}

const ContactSounds::Clip& ContactSounds::NextTake(size_t strength)
{
    size_t& last = lastTake[strength];
    // One or two steps on among three takes: after 2 comes 0 or 1. With two takes a double step
    // would repeat the last.
    last = (last + 1 + dice() % 2) % balls[strength].size();
    return balls[strength][last];
}

void ContactSounds::Play(const Contact& contact, float after)
{
    const float decibels = std::uniform_real_distribution<float>(-1, 1)(dice);
    const auto& clip =
        contact.isCushion ? cushions[StepOf(HarderCushionFrom, contact.speed)] : NextTake(StrengthOf(contact.speed));
    // One decibel either way is a factor of about 0.89 to 1.12, capped at full volume.
    match.audio.PlayAtTable(clip, std::min(VolumeOf(contact.speed) * std::pow(10.0f, decibels / 20), 1.0f), after);
}
