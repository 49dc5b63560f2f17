/*
 * Bends a body's velocity by a spin that wears off: Arm sets it, BeforeStep pushes along the
 * shot's way and notes the velocity, Touched works from that note at a contact, and Clear ends it.
 */
#include "legacy/prototype/cue_spin.h"

using engine::Vec2;

void PoolCueSpin::Arm(Vec2 newSpin)
{
    spin = newSpin;
    armed = glm::dot(spin, spin) > 0.0001f;
    shotDirection = {0, 0};
    discs.SetTurning(body, spin.x * -420);
}

void PoolCueSpin::Clear()
{
    armed = false;
    spin = {0, 0};
}

void PoolCueSpin::Fade(float left)
{
    spin *= left;
    if (glm::length(spin) < 0.05f) Clear();
}

void PoolCueSpin::BeforeStep()
{
    if (!armed) return;
    const Vec2 v = discs.Velocity(body);
    const float speed = glm::length(v);
    if (speed < 0.03f) return Clear();
    // Zero means not yet known; the first step with enough speed sets it.
    if (shotDirection == Vec2(0, 0)) shotDirection = v / speed;
    Add(shotDirection * (std::min(speed, 8.0f) * 0.018f * spin.y));
    incoming = discs.Velocity(body);
    Fade(0.997f);
}

// By the speed before the contact: after a full hit there is none left that could come back.
void PoolCueSpin::Touched(bool aBall)
{
    const float speed = glm::length(incoming);
    if (!armed || speed < 0.1f) return;
    const Vec2 way = incoming / speed, aside(-way.y, way.x);
    const float pull = std::min(speed, 8.0f);
    Add(aside * (pull * spin.x * (aBall ? 0.16f : 0.12f)));
    if (aBall) {
        Add(way * (pull * spin.y * 0.1f));
        // At speed 5 and spin.y -0.5 the line above takes 0.25 and this one 0.5 more.
        if (spin.y < -0.35f) Add(way * (std::min(speed, 7.0f) * spin.y * 0.2f)); // strong draw comes back
    }
    if (const Vec2 now = discs.Velocity(body); glm::length(now) > 0.1f) shotDirection = glm::normalize(now);
    Fade(aBall ? 0.76f : 0.84f);
}
