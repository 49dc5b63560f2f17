#include "table/planner/planner.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace bot {

using physics::Length;
using physics::LengthSq;

namespace {

constexpr float Degrees = Pi / 180;

template <class List, class Keep>
List Filter(const List& all, Keep keep)
{
    List kept;
    std::ranges::copy_if(all, std::back_inserter(kept), keep);
    return kept;
}

// The lowest cost wins, the earlier one among equals.
template <class List, class Cost>
Ghost* Cheapest(const List& list, Cost cost)
{
    Ghost* best = nullptr;
    float least = std::numeric_limits<float>::max();
    for (Ghost* ghost : list)
        if (const float c = cost(*ghost); !best || c < least) {
            best = ghost;
            least = c;
        }
    return best;
}

} // namespace

Ghost* VantrelBotPlannerV23::New(const PBall& ball, Vec2 position, Vec2 aimSpot, Vec2 ballToHit, int pocket)
{
    Ghost& g = ghosts.emplace_back();
    g.Position = position;
    g.AimSpot = aimSpot;
    g.BallToHit = ballToHit;
    g.IdPocket = pocket;
    g.BallNumber = ball.Number;
    g.Uid = ball.Uid;
    g.BallIdx = int(&ball - Balls.data());
    return &g;
}

Ghost* VantrelBotPlannerV23::Choose(Ghost* ghost, std::string_view type, bool& flag)
{
    ghost->Type = type;
    flag = true;
    return ghost;
}

// The families in the order in which they are preferred; the last one always exists.
Ghost* VantrelBotPlannerV23::GetGhostBall()
{
    ghosts.clear();
    isFromCushion = potFromCushion = ballWithBallPot = isNoAimedShot = isClearShot = false;
    if (IsSnookerV47 && OpeningBreakV47 && !EliteAttackV62)
        if (Ghost* contact = LegalContactV47(true)) return contact;
    if (IsPoolBreakRackV27())
        if (Ghost* opening = BuildBreakGhostV27()) return opening;

    const Ghosts all = GetGhostBalls(), reachable = GetGhostBallsNoCueBlock(GetGhostBallsByAngle(all));
    Ghosts clear = GetGhostBallsNoBallHoleBlock(reachable);
    if (ExpertV47()) {
        std::erase_if(clear, [&](Ghost* g) { return !LegalFirstContactV47(g->Position - Cue().P, g->Uid); });
        if (!clear.empty()) return Choose(PickBestClearShotV26(clear), family::ClearPot, isClearShot);
    }
    if (MeasuredNineBallV175) {
        if (Ghost* safety = LegalContactV47(false)) return Choose(safety, family::MeasuredSafety, isNoAimedShot);
        if (const Ghosts kicks = VerifiedEscapeSeedsV65(); !kicks.empty()) {
            isFromCushion = true;
            return Choose(kicks.front(), family::MeasuredKick, isNoAimedShot);
        }
    }
    const Ghosts locked = GetGhostBallsNoCueBlockGoodBallLock(reachable);
    if (IsSnookerV47 && OpeningBreakV47 && EliteAttackV62)
        if (Ghost* contact = LegalContactV47(true)) return contact;

    const Ghosts direct = GetGhostBallsNoAngleNoCueBlock(Cue().P), near = GetBallsCloseToHoles(),
                 combos = SnookerColourTarget ? Ghosts{} : GetGhostBalls2BallPot(all),
                 kicks = GetGhostBallFromCushion();
    Ghosts banks = GetGhostBallsFromCushionPot(all);
    if (clear.empty() && near.empty() && combos.empty())
        std::erase_if(banks, [this](Ghost* bank) { return !IsSafeBank(*bank); });
    Ghost* choice = nullptr;
    if (!clear.empty()) {
        choice = Choose(PickBestClearShotV26(clear), family::ClearPot, isClearShot);
    } else if (!near.empty()) {
        choice = Choose(ExpertV47() ? PickBestClearShotV26(near) : AnyOf(near), family::NearPocket, isClearShot);
    } else if (!combos.empty()) {
        choice =
            Choose(ExpertV47() ? PickShortestGhostV26(combos) : AnyOf(combos), family::Combination, ballWithBallPot);
    } else if (!banks.empty()) {
        choice = Choose(PickShortestGhostV26(banks), family::CushionPot, potFromCushion);
        isFromCushion = true;
    } else if (!locked.empty() || !direct.empty()) {
        choice = locked.empty() ? Choose(PickShortestGhostV26(direct), family::PlainHit, isNoAimedShot)
                                : Choose(PickShortestGhostV26(locked), family::BlockedPot, isNoAimedShot);
        choice->AimSpot = choice->BallToHit;
    } else if (!kicks.empty()) {
        choice = Choose(PickShortestGhostV26(kicks), family::Kick, isFromCushion);
    } else {
        choice = Choose(LastResort(), family::LastResort, isNoAimedShot);
    }

    // The black may only go into one pocket: rather anything that aims there.
    if (OppositePocketBlackStage && choice->IdPocket < 0) {
        Ghost *aimed = nullptr, *other = nullptr;
        for (const Ghosts* list : std::initializer_list<const Ghosts*>{&clear, &combos, &banks, &locked, &direct})
            for (Ghost* ghost : *list) (ghost->IdPocket >= 0 ? aimed : other) = ghost;
        choice = aimed ? aimed : other ? other : choice;
    }
    return choice;
}

// A cushion is no mirror: what looks free may lead to a wrong ball, even more so when the aim is a trifle off.
bool VantrelBotPlannerV23::IsSafeBank(Ghost& bank)
{
    constexpr float Trifle = 0.1f; // degrees
    if (!MeetsRightBallFirst) return false;
    bank.Type = family::CushionPot;
    isFromCushion = potFromCushion = true;
    ShotPlan plan;
    plan.Ghost = &bank;
    plan.Power = HumanPowerV27(bank, CalculateDistance(bank));
    isFromCushion = potFromCushion = false;
    const Vec2 way = bank.Position - Cue().P;
    return std::ranges::all_of(std::initializer_list<float>{0, -Trifle, Trifle}, [&](float error) {
        plan.AngleRad = std::atan2(way.y, way.x) + error * Degrees;
        return MeetsRightBallFirst(plan);
    });
}

Ghost* VantrelBotPlannerV23::LastResort()
{
    std::vector<Vec2> places;
    for (const PBall& ball : ObjectBalls())
        if (IsCandidate(ball)) places.push_back(ball.P);
    const Vec2 target = places.empty() ? Cue().P * 1.2f : AnyOf(places);
    const Vec2 at = target - Norm(target - Cue().P) * 0.34f;
    Ghost& g = ghosts.emplace_back();
    g.Position = g.AimSpot = g.BallToHit = at;
    return &g;
}

// Every ball for every pocket, whatever lies between.
VantrelBotPlannerV23::Ghosts VantrelBotPlannerV23::GetGhostBalls()
{
    Ghosts all;
    for (size_t k = 0; k < Holes.size(); ++k)
        for (const PBall& ball : ObjectBalls())
            if (IsCandidate(ball)) {
                const Vec2 aim = Holes[k].Aim;
                all.push_back(New(ball, ball.P - Norm(aim - ball.P) * D, aim, ball.P, int(k)));
            }
    return all;
}

VantrelBotPlannerV23::Ghosts VantrelBotPlannerV23::GetGhostBallsByAngle(const Ghosts& all) const
{
    const float limit = MeasuredNineBallV175 ? (TourLevelV47 == 11 ? 66 : 72) : EliteAttackV62 ? 88 : 76;
    return Filter(all, [&](const Ghost* g) {
        return AngleBetween(Norm(g->Position - Cue().P), Norm(g->AimSpot - g->Position)) < limit * Degrees;
    });
}

VantrelBotPlannerV23::Ghosts VantrelBotPlannerV23::GetGhostBallsNoCueBlock(const Ghosts& all) const
{
    return Filter(all, [&](const Ghost* g) { return !Obstacle(Cue().P, g->Position, g->Uid); });
}

VantrelBotPlannerV23::Ghosts VantrelBotPlannerV23::GetGhostBallsNoBallHoleBlock(const Ghosts& all) const
{
    return Filter(all, [&](const Ghost* g) { return !Obstacle(g->BallToHit, g->AimSpot, g->Uid); });
}

VantrelBotPlannerV23::Ghosts VantrelBotPlannerV23::LegalClearPots()
{
    Ghosts clear = GetGhostBallsNoBallHoleBlock(GetGhostBallsNoCueBlock(GetGhostBallsByAngle(GetGhostBalls())));
    std::erase_if(clear, [&](Ghost* g) { return !LegalFirstContactV47(g->Position - Cue().P, g->Uid); });
    std::ranges::stable_sort(clear, {}, [&](const Ghost* g) { return QuickPotCostV47(*g); });
    return clear;
}

// Pots whose way to the pocket is blocked by a ball that may be played as well.
VantrelBotPlannerV23::Ghosts VantrelBotPlannerV23::GetGhostBallsNoCueBlockGoodBallLock(const Ghosts& all)
{
    if (AiType == TypeBlack) return all;
    Ghosts kept = Filter(all, [&](const Ghost* g) {
        const CastResult met = CastFromTo(g->BallToHit, g->AimSpot, g->Uid, NoUid);
        return met.HitBallIdx >= 0 && met.HitBallType != TypeBlack && met.HitBallType != WrongType;
    });
    for (Ghost* g : kept) {
        g->Foul = true;
        g->Screw = RandomSpin(float(BotSpinStat) * 0.0850375f);
        g->English = RandomSpin(float(BotSpinStat) * 0.167875f);
    }
    return kept;
}

float VantrelBotPlannerV23::RandomSpin(float half)
{
    if (Rand() * 10 < 1) return 0;
    return float(std::nearbyint((half * 2 * Rand() - half) * 10000) / 10000);
}

// Straight at a ball, or past others at its side.
VantrelBotPlannerV23::Ghosts VantrelBotPlannerV23::GetGhostBallsNoAngleNoCueBlock(Vec2 cue)
{
    Ghosts found;
    for (const PBall& ball : ObjectBalls()) {
        if (!IsCandidate(ball)) continue;
        const Vec2 way = Norm(ball.P - cue), full = ball.P - way * D;
        if (!Obstacle(cue, full, ball.Uid)) found.push_back(New(ball, full, ball.P, ball.P));
        for (const float side : {-R, -1.5f * R, R, 1.5f * R}) {
            const Vec2 beside = ball.P + Vec2(-way.y, way.x) * side;
            const CastResult met = Cast(cue, Norm(beside - cue), 500, NoUid, NoUid);
            if (met.HitBallIdx >= 0 && met.HitBallType == AiType) found.push_back(New(ball, met.Pos, ball.P, ball.P));
        }
    }
    return found;
}

VantrelBotPlannerV23::Ghosts VantrelBotPlannerV23::GetBallsCloseToHoles()
{
    Ghosts found;
    for (const PBall& ball : ObjectBalls()) {
        if (!IsCandidate(ball) || Holes.empty()) continue;
        const auto nearest =
            std::ranges::min_element(Holes, {}, [&](const Hole& h) { return LengthSq(h.Aim - ball.P); });
        if (Length(nearest->Aim - ball.P) > 2 * R) continue;
        const Vec2 deep = ball.P - Norm(ball.P - Cue().P) * (0.85f * D);
        if (!Obstacle(Cue().P, deep, ball.Uid))
            found.push_back(New(ball, deep, nearest->Aim, ball.P, int(nearest - Holes.begin())));
    }
    return found;
}

// One ball pots another.
VantrelBotPlannerV23::Ghosts VantrelBotPlannerV23::GetGhostBalls2BallPot(const Ghosts& all)
{
    Ghosts found;
    for (const Ghost* second : GetGhostBallsNoBallHoleBlock(all))
        for (const PBall& first : ObjectBalls()) {
            if (!IsCandidate(first) || first.Uid == second->Uid) continue;
            const Vec2 meeting = second->Position;
            if (!(AngleBetween(Norm(first.P - meeting), Norm(second->AimSpot - meeting)) > 140 * Degrees)) continue;
            if (Obstacle(first.P, meeting, first.Uid, second->Uid)) continue;
            const Vec2 position = first.P - Norm(meeting - first.P) * D;
            if (Obstacle(Cue().P, position, first.Uid)) continue;
            if (!(AngleBetween(Norm(Cue().P - position), Norm(meeting - position)) > 135 * Degrees)) continue;
            Ghost* g = New(first, position, second->AimSpot, meeting);
            g->FirstBallPos = first.P;
            g->SecondBallPos = second->BallToHit;
            g->Uid2 = second->Uid;
            found.push_back(g);
        }
    return found;
}

// The cue ball off one cushion, then a pot.
VantrelBotPlannerV23::Ghosts VantrelBotPlannerV23::GetGhostBallsFromCushionPot(const Ghosts& all)
{
    Ghosts found;
    const Ghosts clear = GetGhostBallsNoBallHoleBlock(all);
    for (int wall = 0; wall < 4; ++wall)
        for (const Ghost* pot : clear) {
            const CastResult met = Cast(Cue().P, Norm(MirrorPoint(wall, pot->Position) - Cue().P), 1000, NoUid, NoUid);
            if (!met.HitWall || Obstacle(met.Pos, pot->Position, pot->Uid)) continue;
            if (!(AngleBetween(Norm(pot->AimSpot - pot->Position), Norm(pot->Position - met.Pos)) < 75 * Degrees))
                continue;
            found.push_back(New(Balls[size_t(pot->BallIdx)], met.Pos, pot->AimSpot, pot->Position, pot->IdPocket));
        }
    return found;
}

VantrelBotPlannerV23::Ghosts VantrelBotPlannerV23::GetGhostBallFromCushion()
{
    Ghosts found;
    for (int wall = 0; wall < 4; ++wall)
        for (const PBall& ball : ObjectBalls()) {
            if (!IsCandidate(ball)) continue;
            const CastResult met = Cast(Cue().P, Norm(MirrorPoint(wall, ball.P) - Cue().P), 1000, NoUid, NoUid);
            const Vec2 contact = ball.P - Norm(ball.P - met.Pos) * D;
            if (met.HitWall && !Obstacle(met.Pos, contact, ball.Uid))
                found.push_back(New(ball, met.Pos, contact, ball.P));
        }
    return found;
}

// Kicks at a ball's image behind each cushion; farther back than a mirror has it, because cushions take speed.
VantrelBotPlannerV23::Ghosts VantrelBotPlannerV23::VerifiedEscapeSeedsV65()
{
    constexpr float Returned = 0.88f;
    const float top = TopY + R, bottom = BottomY - R, left = LeftX + R, right = RightX - R;
    Ghosts found;
    for (const PBall& ball : ObjectBalls()) {
        if (!IsCandidate(ball)) continue;
        const Vec2 p = ball.P;
        for (const Vec2 image :
             {Vec2(p.x, top - (p.y - top) / Returned), Vec2(p.x, bottom + (bottom - p.y) / Returned),
              Vec2(left - (p.x - left) / Returned, p.y), Vec2(right + (right - p.x) / Returned, p.y)})
            found.push_back(New(ball, image, p, p));
    }
    std::ranges::stable_sort(found, {}, [&](const Ghost* g) { return LengthSq(g->Position - Cue().P); });
    return found;
}

// The balls still lie together as they were racked, and the cue ball stands off.
bool VantrelBotPlannerV23::IsPoolBreakRackV27() const
{
    if (IsSnookerV47 || Balls.size() < 8) return false;
    const auto balls = ObjectBalls();
    if (!IsNineBallV47 && std::ranges::any_of(balls, [](const PBall& b) { return b.Type >= 3 && b.Type != TypeBlack; }))
        return false;
    Vec2 middle;
    int touching = 0;
    for (size_t i = 0; i < balls.size(); ++i) {
        middle += balls[i].P / float(balls.size());
        for (size_t j = i + 1; j < balls.size(); ++j) touching += Length(balls[i].P - balls[j].P) <= 1.34f * D;
    }
    return Length(Cue().P - middle) >= 4.5f * D && touching >= (balls.size() <= 8 ? 6 : int(balls.size()) - 2);
}

Ghost* VantrelBotPlannerV23::BuildBreakGhostV27()
{
    const PBall* nearest = nullptr;
    for (const PBall& ball : ObjectBalls())
        if (IsCandidate(ball) && (!nearest || LengthSq(ball.P - Cue().P) < LengthSq(nearest->P - Cue().P)))
            nearest = &ball;
    if (!nearest) return nullptr;
    Ghost* g = New(*nearest, nearest->P - Norm(nearest->P - Cue().P) * D, nearest->P, nearest->P);
    g->Type = family::Break;
    return g;
}

Ghost* VantrelBotPlannerV23::PickBestClearShotV26(const Ghosts& list) const
{
    if (!ExpertV47()) return Cheapest(list, [&](const Ghost& g) { return CurrentPotScoreV26(g); });
    Ghosts sorted = list;
    std::ranges::stable_sort(sorted, {}, [&](const Ghost* g) { return QuickPotCostV47(*g); });
    Ghost* const first = sorted.front();
    sorted.resize(std::min(sorted.size(), size_t(EliteAttackV62 ? 24 : TourLevelV47 - 3)));
    if (EliteAttackV62) // even a firm stroke would not carry these into the pocket
        std::erase_if(sorted, [&](const Ghost* g) {
            return ObjectPotTravelV50(*g, 96) <
                   0.2f * D + std::max(Length(g->AimSpot - g->BallToHit) - 0.55f * D, 0.0f);
        });
    Ghost* best = Cheapest(sorted, [&](const Ghost& g) {
        const float cut = EliteAttackV62 ? CutDegreesV27(g) : 0;
        return CurrentPotScoreV26(g) + QuickPotCostV47(g) + 0.12f * cut * cut;
    });
    return best ? best : first;
}

Ghost* VantrelBotPlannerV23::PickShortestGhostV26(const Ghosts& list) const
{
    return Cheapest(list, [&](const Ghost& g) {
        const float toPocket = g.IdPocket >= 0 ? 0.25f * Length(g.AimSpot - g.BallToHit) : 0;
        return Length(g.Position - Cue().P) + toPocket;
    });
}

} // namespace bot
