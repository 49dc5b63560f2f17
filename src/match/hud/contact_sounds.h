#pragma once

#include "match/core/match_types.h"
#include "table/physics/ball_motor.h"

#include <array>
#include <random>
#include <vector>

namespace engine {
class AudioClip;
}

// What balls and cushions sound like, told from how hard they meet. The contacts of a tick are judged together: ears
// follow the hardest. A rack that bursts is a sound of its own. Speeds are pixels of the table's picture in a tick.
class ContactSounds {
public:
    explicit ContactSounds(GameRebuildBootstrap& match) : match(match) {}

    void ReadClips(); // when the match begins, so that the first stroke is heard in time
    void BeginStroke();
    void BallsMet(const physics::VantrelGlobalBallMotor& first, const physics::VantrelGlobalBallMotor& second,
                  physics::Vec2 normal);
    void CushionMet(const physics::VantrelGlobalBallMotor& ball, physics::Vec2 normal);
    void EndTick();

    static float VolumeOf(float speed);
    static size_t StrengthOf(float speed); // which of a ball's five clips, from 0

private:
    struct Contact {
        float speed;
        bool isCushion;
    };
    using Clip = Ref<engine::AudioClip>;

    float InPixels(float speed) const;
    const Clip& NextTake(size_t strength); // never the same one twice running
    void Play(const Contact& contact, float after);

    GameRebuildBootstrap& match;
    std::vector<Contact> contacts; // of this tick
    size_t inARow = 0;             // since a tick without any
    float hardest = 0;             // of those
    std::array<std::array<Clip, 3>, 5> balls;
    std::array<Clip, 3> cushions, bursts;
    std::array<size_t, 5> lastTake{};
    std::minstd_rand dice{std::random_device{}()};
    bool rackMayBurst = false;
};
