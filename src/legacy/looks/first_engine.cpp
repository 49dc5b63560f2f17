/*
 * Picks the computer's shot by trying kinds of shots in a fixed order and choosing from the first
 * kind that has candidates. The geometry and the lists come from the planner it derives from.
 * ChooseShot also sets flags that tell which kind was taken, and FinalPower turns the chosen shot
 * into a strength.
 */
#include "legacy/looks/first_engine.h"

#include <algorithm>

using bot::Ghost;
namespace family = bot::family;

namespace {

constexpr float WidestCut = bot::Pi / 3;

} // namespace

void VantrelBotAiV23::ForgetWhatCameLater()
{
    EliteAttackV62 = MeasuredNineBallV175 = OpeningBreakV47 = false;
    TourLevelV47 = 0;
    BotSpinStat = 4;
}

const Ghost& VantrelBotAiV23::ChooseShot()
{
    ghosts.clear();
    isFromCushion = potFromCushion = ballWithBallPot = isNoAimedShot = isClearShot = false;
    const Ghosts all = GetGhostBalls();
    Ghosts reach = GetGhostBallsNoCueBlock(all);
    // The cut is the angle between the white's way to the ghost and the ghost's way to the aim
    // spot; 60 degrees or more is dropped. Written as not-less-than, the test also drops an angle
    // that is not a number.
    std::erase_if(reach, [&](const Ghost* g) {
        return !(bot::AngleBetween(bot::Norm(g->AimSpot - g->Position), bot::Norm(g->Position - Cue().P)) < WidestCut);
    });

    if (Ghosts clear = GetGhostBallsNoBallHoleBlock(reach); !clear.empty())
        return *Choose(AnyOf(clear), family::ClearPot, isClearShot);
    if (Ghosts near = GetBallsCloseToHoles(); !near.empty())
        return *Choose(AnyOf(near), family::NearPocket, isClearShot);
    if (Ghosts combos = GetGhostBalls2BallPot(all); !combos.empty())
        return *Choose(AnyOf(combos), family::Combination, ballWithBallPot);
    if (Ghosts banks = GetGhostBallsFromCushionPot(all); !banks.empty()) {
        isFromCushion = true;
        return *Choose(AnyOf(banks), family::CushionPot, potFromCushion);
    }
    for (auto& [list, kind] : {std::pair{GetGhostBallsNoCueBlockGoodBallLock(reach), family::BlockedPot},
                               std::pair{GetGhostBallsNoAngleNoCueBlock(Cue().P), family::PlainHit}})
        if (!list.empty()) {
            Ghost* hit = Choose(AnyOf(list), kind, isNoAimedShot);
            // These hits aim at no pocket, so the ball itself becomes the aim spot.
            hit->AimSpot = hit->BallToHit;
            return *hit;
        }
    if (Ghosts kicks = GetGhostBallFromCushion(); !kicks.empty())
        return *Choose(AnyOf(kicks), family::Kick, isFromCushion);
    return *Choose(LastResort(), family::LastResort, isNoAimedShot);
}

float VantrelBotAiV23::FinalPower(const Ghost& shot) const
{
    // A distance of 150 is cut to 100; a cushion pot with 90 gets 72.
    return std::clamp(CalculateDistance(shot) * (shot.Type == family::CushionPot ? 0.8f : 1), 0.1f, 100.0f);
}
