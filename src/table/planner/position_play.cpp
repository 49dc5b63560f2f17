/*
 * Estimates what a shot leads to: which ball is met first, how fast it is met, where the cue ball
 * goes and what can be played from there. Costs and scores are lower for better shots and are
 * mostly pixels with weights, so their terms must stay comparable. The geometry methods decide
 * whether ways are blocked, while speeds come from the constants of the physics, counted in pixels
 * per tick.
 */
#include "table/physics/formulas.h"
#include "table/planner/planner.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace bot {

using physics::Dot;
using physics::Length;
using physics::LengthSq;
using physics::VantrelGlobalPhysics;

namespace {

constexpr float Decay = VantrelGlobalPhysics::VelocityMultiplierPerTick, Stopped = 1e-4f;
// Takes the extra loss of a tick into account for the comparison alone; the callers go on with the
// speed they had.
bool HasStopped(float speed)
{
    return speed * (1 - VantrelGlobalPhysics::ExtraSpeedLossRatioPerTick) < VantrelGlobalPhysics::StopSpeedSource;
}

} // namespace

float RollingTravel(float speed)
{
    float travel = 0;
    // Adds up the way of each tick, the first at full speed. A NaN speed fails the comparison and
    // gives no travel.
    while (speed > Stopped) {
        travel += speed;
        speed *= Decay;
        if (HasStopped(speed)) break;
    }
    return travel;
}

int VantrelBotPlannerV23::FirstContactUidV47(Vec2 direction) const
{
    const Vec2 d = Norm(direction);
    if (LengthSq(d) < 0.001f) return NoUid;
    int first = NoUid;
    float nearest = std::numeric_limits<float>::max();
    for (const PBall& ball : ObjectBalls()) {
        const Vec2 r = ball.P - Cue().P;
        const float along = Dot(r, d), asideSq = LengthSq(r) - along * along;
        // Balls behind are left out, and so are those passed at more than a diameter. A ball 200
        // ahead and 24 aside with D 40 is met after 200 - 32 = 168. Cushions play no part here.
        if (along < 0 || asideSq > D * D) continue;
        const float way = std::max(along - std::sqrt(std::max(D * D - asideSq, 0.0f)), 0.0f);
        if (way < nearest) {
            nearest = way;
            first = ball.Uid;
        }
    }
    return first;
}

bool VantrelBotPlannerV23::LegalFirstContactV47(Vec2 direction, int targetUid) const
{
    // When nothing is met, the search for `NoUid` finds no ball and the answer is no. A negative
    // target accepts whichever permitted ball comes first.
    const PBall* first = FindBall(FirstContactUidV47(direction));
    return first && IsCandidate(*first) && (targetUid < 0 || first->Uid == targetUid);
}

// The shortest way to touch a ball that may be touched, as full as possible.
Ghost* VantrelBotPlannerV23::LegalContactV47(bool snookerBreak)
{
    const PBall* best = nullptr;
    Vec2 bestContact;
    float least = std::numeric_limits<float>::max();
    for (const PBall& ball : ObjectBalls()) {
        if (!IsCandidate(ball) || (snookerBreak && ball.Type != 1)) continue;
        const Vec2 way = Norm(ball.P - Cue().P);
        for (const float k : {0.0f, 0.3f, -0.3f, 0.6f, -0.6f, 0.85f, -0.85f}) {
            const Vec2 contact = ball.P - way * (D * std::sqrt(1 - k * k)) + Vec2(-way.y, way.x) * (k * D);
            // Thin contacts pay for their offset: with D 40, a k of 0.6 costs as much as 48 pixels
            // of way. The middle is tried first, and an equal cost doesn't replace it.
            const float cost = Length(contact - Cue().P) + std::abs(k) * 2 * D;
            if (cost >= least || !LegalFirstContactV47(contact - Cue().P, ball.Uid)) continue;
            least = cost;
            best = &ball;
            bestContact = contact;
        }
    }
    if (!best) return nullptr;
    Ghost* g = New(*best, bestContact, best->P, best->P);
    g->Type = snookerBreak ? family::SnookerBreak : family::Safety;
    return g;
}

// Whether the ball is on once the current one has gone.
bool VantrelBotPlannerV23::IsNextPositionCandidateV47(const PBall& ball, const Ghost& current) const
{
    // Looking ahead by the order of balls is for experts at 9-ball and snooker; for others the
    // next ball follows the same rule as this one.
    if (!ExpertV47() || (!IsNineBallV47 && !IsSnookerV47)) return IsCandidate(ball);
    if (IsNineBallV47) {
        int lowest = std::numeric_limits<int>::max();
        // The current ball counts as gone: with 3, 5 and 7 on the table and the 3 being played,
        // the 5 is next.
        for (const PBall& other : ObjectBalls())
            if (other.Uid != current.Uid && other.Number > 0) lowest = std::min(lowest, other.Number);
        return ball.Number == lowest;
    }
    if (SnookerColourTarget) {
        // After a colour comes a red while there is one, else the colour worth 2.
        const bool reds = std::ranges::any_of(ObjectBalls(), [](const PBall& b) { return b.Type == 1; });
        return reds ? ball.Type == 1 : ball.SnookerValue == 2;
    }
    // After a red any colour will do. Otherwise the colours go up one by one: from 4 the next is
    // worth 5.
    return AiType == 1 ? ball.Type != 1 : ball.SnookerValue == AiType + 1;
}

float VantrelBotPlannerV23::QuickPotCostV47(const Ghost& g) const
{
    const float cut = CutDegreesV27(g);
    // The cut counts by its square, so 30 degrees cost 76.5 and 60 degrees cost 306. A colour
    // worth 7 takes off 98 below, about what 327 pixels of cue ball way cost.
    float cost = cut * cut * 0.085f + 0.3f * Length(g.Position - Cue().P) + 0.36f * Length(g.AimSpot - g.BallToHit);
    if (SnookerColourTarget)
        if (const PBall* ball = FindBall(g.Uid)) cost -= 14 * float(ball->SnookerValue);
    return cost;
}

bool VantrelBotPlannerV23::TryFindNextPositionTargetV26(const Ghost& current, Vec2& target, float& cost) const
{
    cost = std::numeric_limits<float>::max();
    bool found = false;
    for (const PBall& ball : ObjectBalls()) {
        if (ball.Uid == current.Uid || !IsNextPositionCandidateV47(ball, current)) continue;
        for (const Hole& hole : Holes) {
            const Vec2 toPocket = hole.Aim - ball.P;
            // The current ball is ignored, as it will have been potted by then. A ball without a
            // clear way to this pocket needs no spots.
            if (LengthSq(toPocket) < 0.001f || Obstacle(ball.P, hole.Aim, ball.Uid, current.Uid)) continue;
            const Vec2 way = Norm(toPocket), ghost = ball.P - way * D;
            // Nine spots for each ball and pocket: three distances behind the contact point, each
            // straight or a little to either side, so that some angle is left.
            for (const float behind : {2.4f * D, 3.2f * D, 4.0f * D})
                for (const float aside : {0.0f, 0.55f * D, -0.55f * D}) {
                    const Vec2 spot = ghost - way * behind + Vec2(way.y, -way.x) * aside;
                    if (!PointFreeV26(spot, current.Uid, ball.Uid)) continue;
                    const float c = 0.28f * Length(toPocket) + 0.22f * Length(ghost - spot) +
                                    0.42f * Length(spot - current.Position) + RailMarginPenaltyV26(spot) +
                                    0.1f * std::abs(aside) +
                                    (PathNearPocketV26(current.Position, spot, 0.95f * D) ? 280.0f : 0.0f);
                    // The cheap comparison comes first, so the way is checked just for spots that
                    // would win. The target is written here alone and keeps its old value when
                    // nothing is found.
                    if (c >= cost || Obstacle(spot, ghost, ball.Uid, current.Uid)) continue;
                    cost = c;
                    target = spot;
                    found = true;
                }
        }
    }
    return found;
}

// A pot is good when it is straight and short and leads on to the next one.
float VantrelBotPlannerV23::CurrentPotScoreV26(const Ghost& g) const
{
    const Vec2 in = Norm(g.Position - Cue().P), line = Norm(g.BallToHit - g.Position);
    const float cut = AngleBetween(in, line) * ToDegrees;
    // An impossible cut counts as 90 degrees and thus costs 198, instead of turning the whole
    // score into NaN.
    float score = 2.2f * (std::isnan(cut) ? 90 : cut) + 0.3f * Length(g.Position - Cue().P) +
                  0.36f * Length(g.AimSpot - g.BallToHit);
    Vec2 next;
    float quality = 0;
    // Without a next spot the quality is the largest float, so a fixed 45 stands in for it.
    score += TryFindNextPositionTargetV26(g, next, quality) ? 0.24f * quality : 45;
    // Afterwards the cue ball runs along the tangent, with a little of its old way left.
    const float across = in.x * line.y - in.y * line.x;
    // A cut of 30 degrees leaves 0.5 along the tangent and about 0.022 along the line. A straight
    // shot leaves 0.025, whose square still passes the test below, so its way on towards the
    // pocket is checked too.
    const Vec2 out = Vec2(line.y, -line.x) * across + line * (0.025f * std::max(Dot(in, line), 0.0f));
    if (LengthSq(out) > 1e-4f && PathNearPocketV26(g.Position, g.Position + Norm(out) * (5 * D), 1.1f * D))
        score += 320;
    return score;
}

float VantrelBotPlannerV23::SourceInitialSpeedV26(float power) const
{
    const float speed =
        std::clamp(power / 100, 0.0f, 1.0f) * 100 * std::max(0.2f, float(std::clamp(BotPowerStat, 0, 8)) * 0.05f);
    return IsSnookerV47 && OpeningBreakV47 ? speed * 1.2f : speed;
}

float VantrelBotPlannerV23::SpeedAtContact(float power, float distance) const
{
    float speed = SourceInitialSpeedV26(power);
    while (speed > Stopped && distance > 0) {
        distance -= speed;
        speed *= Decay;
        // Zero ends the loop with distance left over, which tells a ball that stopped short from
        // one that arrived.
        if (HasStopped(speed)) speed = 0;
    }
    return distance > 0 ? 0 : speed;
}

float VantrelBotPlannerV23::ObjectPotTravelV50(const Ghost& g, float power) const
{
    const Vec2 in = Norm(g.Position - Cue().P), line = Norm(g.BallToHit - g.Position);
    const float speed = SpeedAtContact(power, Length(g.Position - Cue().P));
    // The object ball takes the part of the speed that points along its line, so a fuller hit
    // sends it further. Beyond 90 degrees that part would be negative and counts as none.
    return RollingTravel(std::max(Dot(in, line), 0.0f) * VantrelGlobalPhysics::BallRestitution * speed);
}

// Where a cue ball of speed 1 goes after the contact. The ball model has y up.
Vec2 VantrelBotPlannerV23::PostContactVectorV26(const Ghost& g, Spin spin) const
{
    const Vec2 in = Norm(g.Position - Cue().P);
    Vec2 line = Norm(g.BallToHit - g.Position);
    // Safeties aim at the ball itself and may leave no line when the points coincide; the contact
    // then counts as full.
    if (LengthSq(line) < 1e-4f) line = in;
    // The screen has y down, so y is turned on the way into the ball model and again on the way
    // out, and the screw changes its sign with it.
    const auto carried = VantrelGlobalPhysics::MapUiSpinToSource({spin.english, -spin.screw});
    const Vec2 after = VantrelGlobalPhysics::ResolveBallCollision({in.x, -in.y}, {}, {line.x, -line.y}, true,
                                                                  carried.Screw, carried.English)
                           .First;
    return {after.x, -after.y};
}

float VantrelBotPlannerV23::PredictedPathPenaltyV26(const Ghost& g, Vec2 end) const
{
    // Dropping near a pocket outweighs the rest: a ball and a wall together add 1160.
    float penalty = PathNearPocketV26(g.Position, end, 1.08f * D) ? 8000.0f : 0.0f;
    bool ball = false, wall = false;
    if (EliteAttackV62) {
        ObstacleFastV63(g.Position, end, g.Uid, NoUid, ball, wall);
    } else {
        const CastResult met = CastFromTo(g.Position, end, g.Uid, NoUid);
        ball = met.HitBallIdx >= 0;
        wall = met.HitWall;
    }
    return penalty + (ball ? 900 : 0) + (wall ? 260 : 0);
}

Vec2 VantrelBotPlannerV23::SafeStopTargetV26(const Ghost& g) const
{
    // Both spots lie 2.8 diameters from the contact, across the line of the pot; the one nearer
    // the middle of the table is preferred. The middle itself is the fallback and is not tested
    // for being free.
    const Vec2 line = Norm(g.BallToHit - g.Position), aside = Vec2(line.y, -line.x) * (2.8f * D);
    const Vec2 middle((LeftX + RightX) / 2, (TopY + BottomY) / 2), a = g.Position + aside, b = g.Position - aside;
    const Vec2 spot = LengthSq(a - middle) < LengthSq(b - middle) ? a : b;
    return PointFreeV26(spot, g.Uid, NoUid) ? spot : middle;
}

// How easy a pot the other side would have from there: 0 to 1.
float VantrelBotPlannerV23::OpponentEasyLeavePenaltyV1(Vec2 cueEnd) const
{
    // Elsewhere, and while the table is open, the balls can't be split into ours and theirs by
    // type.
    if (IsSnookerV47 || IsNineBallV47 || AiType == TypeOpen) return 0;
    float easiest = 0;
    for (const PBall& ball : ObjectBalls()) {
        if (ball.Type == TypeBlack || ball.Type == AiType) continue;
        const float away = Length(cueEnd - ball.P);
        if (away < 0.01f || Obstacle(cueEnd, ball.P, ball.Uid)) continue;
        for (const Hole& hole : Holes) {
            const float far = Length(hole.Aim - ball.P);
            const float cut = AngleBetween(hole.Aim - ball.P, ball.P - cueEnd) * ToDegrees;
            // Written this way round, a NaN cut is skipped like one above 55 degrees.
            if (!(cut <= 55)) continue;
            const auto share = [](float v) { return std::clamp(v, 0.0f, 1.0f); };
            // A cut of 11 degrees gives 0.8. With the pocket 7 diameters from the ball and the cue
            // ball 8, the second factor is 0.3 + 0.2 + 0.15 = 0.65, and the ease is 0.52.
            const float ease = share(1 - cut / 55) *
                               share(0.6f * share(1 - far / (14 * D)) + 0.4f * share(1 - away / (16 * D)) + 0.15f);
            // The way to the pocket is checked last, and just when this pot would be the easiest
            // so far.
            if (ease > easiest && !Obstacle(ball.P, hole.Aim, ball.Uid)) easiest = ease;
        }
    }
    return easiest;
}

} // namespace bot
