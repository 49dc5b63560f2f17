/*
 * Decides how hard a shot is struck and where the tip meets the cue ball. A first power comes from
 * weighted distances and is raised for far, thin or cushion shots, while precise pots search for
 * the least power that carries. Both spin searches aim for the place that WantedEnd names, predict
 * where the cue ball rolls for each spin on a grid, and keep the cheapest outcome. Flags such as
 * isClearShot are planner state and must already fit the ghost in hand.
 */
#include "table/planner/planner.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace bot {

using physics::Length;
using physics::LengthSq;

namespace {

constexpr float ProPotMinPowerV61 = 32, ProPotMaxPowerV61 = 88, EliteFirmMinPowerV64 = 40, MostPower = 96;
constexpr float DefenseWeightV1 = 2.6f;

float Share(float v) { return std::clamp(v, 0.0f, 1.0f); }
float DropBelow(float v, float least) { return std::abs(v) < least ? 0 : v; }

// The angle of a way out against the wanted one; none at all counts as the worst.
float Turned(Vec2 way, Vec2 wanted)
{
    const float angle = AngleBetween(way, wanted);
    return std::isnan(angle) ? Pi : angle;
}

} // namespace

// The power by distance alone, by how the shot goes.
float VantrelBotPlannerV23::CalculateDistance(const Ghost& g) const
{
    // The first flag that is set picks the weights, so the order of the branches matters. A clear
    // shot with 200 to the ghost and 100 to the pocket gives 110 + 45 = 155, and times 0.17 a
    // power of about 26.
    const float toGhost = Length(Cue().P - g.Position), toPocket = Length(g.BallToHit - g.AimSpot);
    float way = 0;
    if (isNoAimedShot)
        way = toGhost * 0.95f;
    else if (isClearShot)
        way = 0.55f * toGhost + 0.45f * toPocket;
    else if (isFromCushion)
        way = 0.9f * toGhost + 0.8f * Length(g.BallToHit - g.Position);
    else if (!ballWithBallPot)
        way = toGhost + toPocket;
    else
        way = 0.95f * Length(Cue().P - g.FirstBallPos) + 0.55f * Length(g.SecondBallPos - g.AimSpot) +
              0.65f * Length(g.FirstBallPos - g.SecondBallPos);
    return way * 0.17f;
}

// As a person would: harder when it is far or thin, and with some force off a cushion.
float VantrelBotPlannerV23::HumanPowerV27(const Ghost& g, float legacyPower) const
{
    if (g.Type == family::Break) return 100;
    const float far = Share((Length(g.Position - Cue().P) + 0.7f * Length(g.AimSpot - g.BallToHit)) / (18 * D));
    const float cut = CutDegreesV27(g);
    const float skill = Share((float(BotRank) * 0.125f + float(BotPowerStat)) * 0.0625f);
    // The cut adds nothing up to 25 degrees and its full share from 76 on, which is 7 to 15
    // depending on skill.
    float power = std::max(31 + 39 * far, legacyPower) + Share((cut - 25) / 51) * (7 + 8 * skill);
    if (family::UsesCushion(g.Type))
        power = std::max(power, 72 + 22 * far);
    else if (ballWithBallPot)
        power = std::max(power, 56 + 28 * far);
    else if (isNoAimedShot)
        power = std::max(power, 48 + 28 * far);
    // Thin hits pass on little speed, so the floor climbs from 62 at 48 degrees to 78 at 76; a cut
    // of 62 gets at least 70.
    if (cut >= 48) power = std::max(power, 62 + 16 * Share((cut - 48) / 28));
    return std::clamp(power, 0.1f, MostPower);
}

// The least power that still carries the ball into the pocket, with something to spare.
float VantrelBotPlannerV23::PrecisionPotPowerV50(const Ghost& g) const
{
    const float beyond = std::max(Length(g.AimSpot - g.BallToHit) - 0.55f * D, 0.0f);
    const float need = EliteAttackV62 ? D * 1.25f + beyond * 1.18f : D * 3 + beyond * 1.6f;
    float low = 0, high = MostPower;
    // Halving 0 to 96 twelve times leaves a gap of about 0.02, provided that travel grows with
    // power. The high end is used because it is the one found to suffice; if no power does, it
    // stays at 96 and the clamp below decides.
    for (int i = 0; i < 12; ++i) {
        const float middle = (low + high) / 2;
        (ObjectPotTravelV50(g, middle) < need ? low : high) = middle;
    }
    const float power = high * 1.05f + 2.5f;
    return EliteAttackV62 ? std::clamp(power, EliteFirmMinPowerV64, MostPower)
                          : std::clamp(power, ProPotMinPowerV61, ProPotMaxPowerV61);
}

Vec2 VantrelBotPlannerV23::WantedEnd(const Ghost& g) const
{
    Vec2 target;
    float cost = 0;
    return TryFindNextPositionTargetV26(g, target, cost) ? target : SafeStopTargetV26(g);
}

VantrelBotPlannerV23::Spin VantrelBotPlannerV23::BreakSpinV27()
{
    if (EliteAttackV62) return {0, BotSpinStat > 2 ? 0.05f : 0};
    // The side is drawn before the stat is checked, so a cue without spin still uses up a random
    // number. At a stat of 8 the result is 0.22 to either side and a screw of -0.38, which is
    // follow.
    const bool left = Rand() < 0.5;
    const float stat = Share(float(BotSpinStat) * 0.125f), side = 0.1f + 0.12f * stat;
    if (BotSpinStat < 1) return {};
    return {left ? -side : side, -(0.2f + 0.18f * stat)};
}

// Tries 17 x 17 places on the cue ball and takes the one that leaves it best.
VantrelBotPlannerV23::Spin VantrelBotPlannerV23::TacticalSpinV26(const Ghost& g, float power)
{
    if (g.Type == family::Break) return BreakSpinV27();
    if (family::UsesCushion(g.Type) || BotSpinStat < 1 || isNoAimedShot || g.Type == family::LastResort) return {};
    const Vec2 target = WantedEnd(g), wanted = Norm(target - g.Position);
    if (LengthSq(wanted) < 1e-4f) return {};

    const float speed = SourceInitialSpeedV26(power), stat = Share(float(BotSpinStat) * 0.125f);
    const float skill = 0.58f + 0.42f * Share(float(BotRank) / 65);
    const float mostEnglish = (0.18f + 0.64f * stat) * skill, mostScrew = (0.18f + 0.68f * stat) * skill;
    Spin best;
    float least = std::numeric_limits<float>::max();
    for (int i = -8; i <= 8; ++i)
        for (int j = -8; j <= 8; ++j) {
            const Spin spin{mostEnglish * float(i) / 8, mostScrew * float(j) / 8};
            // The length of the vector after contact scales the speed that the cue ball keeps.
            // When it is nearly zero there is no direction to take from it, so the wanted one
            // stands in.
            const Vec2 after = PostContactVectorV26(g, spin), way = LengthSq(after) > 1e-6f ? Norm(after) : wanted;
            const Vec2 end = g.Position + way * RollingTravel(speed * std::max(Length(after), 0.008f));
            float cost = Length(end - target) + D * 2.6f * Turned(way, wanted) +
                         (std::abs(spin.english) + std::abs(spin.screw)) * D * 0.08f;
            if (cost >= least) continue; // the rest only adds to it
            cost += PredictedPathPenaltyV26(g, end);
            if (cost >= least) continue;
            cost += DefenseWeightV1 * D * OpponentEasyLeavePenaltyV1(end);
            if (cost < least) {
                least = cost;
                best = spin;
            }
        }

    const Vec2 after = PostContactVectorV26(g, best), way = LengthSq(after) > 1e-4f ? Norm(after) : wanted;
    const Vec2 end = g.Position + way * RollingTravel(speed * std::max(Length(after), 0.008f));
    if (PathNearPocketV26(g.Position, end, 1.05f * D)) best = {0, (0.22f + 0.36f * stat) * skill}; // drawn away from it
    const float cut = CutDegreesV27(g);
    if (cut > 42 && std::abs(best.english) < 0.1f) {
        const Vec2 line = Norm(g.BallToHit - g.Position), in = Norm(g.Position - Cue().P);
        const float side = stat * (0.1f + 0.14f * Share((cut - 42) / 34));
        // The sign of the cross product of the incoming path and the line to the ball tells which
        // way it is cut: coming along (1, 0) onto a line of (0.6, 0.8) it is 0.8, which gives
        // positive side.
        best.english = line.y * in.x - line.x * in.y < 0 ? -side : side;
    }
    // Soft shots get less of the spin: 0.68 of it at a power of 10 or less, all of it from 46 on.
    // Whatever is then under 0.045 is dropped.
    const float byPower = 0.68f + 0.32f * Share((power - 10) / 36);
    return {std::clamp(DropBelow(best.english * byPower, 0.045f), -1.0f, 1.0f),
            std::clamp(DropBelow(best.screw * byPower, 0.045f), -1.0f, 1.0f)};
}

// The same for experts, who also choose among four powers.
bool VantrelBotPlannerV23::ProfessionalSpinV50(const Ghost& g, float& power, Spin& spin) const
{
    // On false, power and spin are left as they came, so the caller can fall back on
    // TacticalSpinV26 with the same power.
    if (BotSpinStat <= 2) return false;
    const Vec2 target = WantedEnd(g), wanted = Norm(target - g.Position);
    if (LengthSq(wanted) < 1e-4f) return false;

    const float leastPower = EliteAttackV62 ? EliteFirmMinPowerV64 : ProPotMinPowerV61;
    const float base = std::clamp(power, leastPower, MostPower), toGhost = Length(g.Position - Cue().P);
    const float need = std::max(Length(g.AimSpot - g.BallToHit) - 0.55f * D, 0.0f);
    const float reach = std::min(0.98f, (float(std::clamp(BotSpinStat, 0, 8)) / 8 + 0.12f) * 0.94f);
    const float mostEnglish = reach * (0.93f - 0.51f * Share((CutDegreesV27(g) - 42) / 27)), mostScrew = 0.97f * reach;
    constexpr float Firm[] = {0.93f, 1, 1.17f, 1.34f}, Elite[] = {0.93f, 1, 1.08f, 1.17f};
    float least = std::numeric_limits<float>::max();
    // Both arrays need the same length, or the conditional no longer yields an array to loop over.
    for (const float factor : EliteAttackV62 ? Elite : Firm) {
        const float p = std::clamp(base * factor, leastPower, MostPower);
        if (ObjectPotTravelV50(g, p) + 0.001f < need) continue;
        const float speed = SpeedAtContact(p, toGhost), forPower = 0.45f * std::max(p - base, 0.0f);
        for (int i = -4; i <= 4; ++i)
            for (int j = -5; j <= 5; ++j) {
                const Spin tried{mostEnglish * float(i) / 4, mostScrew * float(j) / 5};
                // The grid is a rectangle but the tip has to stay within a circle, so full side
                // together with full screw is refused.
                if (tried.english * tried.english + tried.screw * tried.screw > reach * reach) continue;
                const Vec2 after = PostContactVectorV26(g, tried);
                const Vec2 end = LengthSq(after) > 1e-6f
                                     ? g.Position + Norm(after) * RollingTravel(speed * Length(after))
                                     : g.Position;
                const float m = 1.25f * R;
                // An end outside the cushions or too close to them costs 550 more instead of being
                // refused, so an answer remains even when every end is bad.
                const bool inside = end.x > LeftX + m && end.x < RightX - m && end.y > TopY + m && end.y < BottomY - m;
                float cost = Length(end - target) + Turned(end - g.Position, wanted) * D * 1.8f + (inside ? 0 : 550) +
                             0.5f * RailMarginPenaltyV26(end) + 0.2f * std::abs(tried.english) * D +
                             0.13f * std::abs(tried.screw) * D + forPower;
                if (cost >= least) continue;
                cost += (PointFreeV26(end, g.Uid, NoUid) ? 0 : 180) + PredictedPathPenaltyV26(g, end);
                if (cost >= least) continue;
                cost += DefenseWeightV1 * D * OpponentEasyLeavePenaltyV1(end);
                if (cost < least) {
                    least = cost;
                    // Later tries are not shifted by this, because base was taken from power
                    // before the loops.
                    power = p;
                    spin = tried;
                }
            }
    }
    // Still at its start value when none of the four powers carries the ball to the pocket.
    if (least == std::numeric_limits<float>::max()) return false;
    spin = {DropBelow(spin.english, 0.055f), DropBelow(spin.screw, 0.055f)};
    return true;
}

} // namespace bot
