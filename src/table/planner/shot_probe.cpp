#include "table/planner/shot_probe.h"

#include "table/physics/cue_stats.h"
#include "table/physics/formulas.h"
#include "table/physics/shot.h"
#include "table/physics/table_world.h"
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

constexpr int MostTicks = 600;
constexpr float Failed = -1e9f;

float Share(float v) { return std::clamp(v, 0.0f, 1.0f); }

} // namespace

void VantrelBotShotProbeV63::TryFor(VantrelBotPlannerV23& planner, const std::function<Vec2(const PBall&)>& placeOf)
{
    PowerStat = planner.BotPowerStat;
    AiType = planner.AiType;
    NineBall = planner.IsNineBallV47;
    WinningBall = planner.WinningBall;
    Snooker = planner.IsSnookerV47;
    ColourTarget = planner.SnookerColourTarget;
    KeepsBlackPocket = planner.OppositePocketBlackStage;
    SnookerBreak = planner.OpeningBreakV47;
    Seeds.clear();
    for (const PBall& ball : planner.Balls) Seeds.push_back({ball.Number, ball.Type, ball.SnookerValue, placeOf(ball)});
    planner.MeetsRightBallFirst = [this](const ShotPlan& tried) { return MeetsRightBallFirst(tried); };
    planner.LosesAtBlack = [this, &planner](ShotPlan tried) { // as its hand will play it
        NameBlackPocket(planner, tried);
        tried.AngleRad += AimError;
        return LosesAtBlack(tried);
    };
    planner.VerifyShotV63 = planner.VerifySafetyShotV175 = nullptr;
    if (!planner.EliteAttackV62) return;
    planner.VerifyShotV63 = [this, &planner](const ShotPlan& tried) {
        NameBlackPocket(planner, tried);
        return Score(tried);
    };
    if (planner.MeasuredNineBallV175)
        planner.VerifySafetyShotV175 = [this](const ShotPlan& tried) { return ScoreSafetyV175(tried); };
}

void VantrelBotShotProbeV63::NameBlackPocket(const VantrelBotPlannerV23& planner, const ShotPlan& plan)
{
    const int hole = planner.OppositePocketBlackStage ? 0 : plan.Ghost ? plan.Ghost->IdPocket : -1;
    const bool isNamed = AiType == VantrelBotPlannerV23::TypeBlack && hole >= 0 && hole < int(planner.Holes.size());
    BlackPocket = isNamed ? planner.Holes[size_t(hole)].SourceIndex : -1;
}

void VantrelBotShotProbeV63::HandlePocketedBall(int ball, int pocket)
{
    motors[size_t(ball)].Simulated = false;
    pottedAt[size_t(ball)] = pocket;
}

void VantrelBotShotProbeV63::HandleBallCollision(int moving, int struck, Vec2)
{
    if (first < 0 && (moving == cue || struck == cue)) first = moving == cue ? struck : moving;
}

void VantrelBotShotProbeV63::HandleBallSurfaceCollision(int ball, Vec2)
{
    if (first >= 0) railAfterContact = true;
    if (ball == cue || touchedRail[size_t(ball)]) return;
    touchedRail[size_t(ball)] = true;
    ++railCount;
}

bool VantrelBotShotProbeV63::Candidate(int ball) const
{
    const int type = Seeds[size_t(ball)].type;
    return AiType == -1 ? type != 8 : type == AiType;
}

bool VantrelBotShotProbeV63::Strike(const ShotPlan& plan)
{
    cue = first = -1;
    railCount = 0;
    railAfterContact = false;
    motors.resize(Seeds.size());
    pottedAt.assign(Seeds.size(), -1);
    touchedRail.assign(Seeds.size(), false);
    simulation.Motors.clear();
    for (size_t i = 0; i < Seeds.size(); ++i) {
        motors[i] = {};
        motors[i].BallNumber = Seeds[i].number;
        motors[i].Position = Seeds[i].position;
        simulation.Motors.push_back(&motors[i]);
        if (Seeds[i].number == 0) cue = int(i);
    }
    if (!Table || !Direction || Seeds.size() < 2 || cue < 0) return false;

    physics::Strike(motors[size_t(cue)],
                    {.aim = Direction(plan.AngleRad),
                     .spin = {plan.English, -plan.Screw},
                     .power = Share(plan.Power / 100),
                     .cuePower = CueStats{.power = PowerStat}.PowerShare(),
                     .opensFrame = SnookerBreak},
                    PixelWorld);
    simulation.SetTable(Table, PixelWorld, Radius);
    return true;
}

bool VantrelBotShotProbeV63::MeetsRightBallFirst(const ShotPlan& plan)
{
    if (!Strike(plan)) return false;
    for (int tick = 0; tick < MostTicks && first < 0 && simulation.IsMoving(); ++tick) simulation.SimulateSourceTick();
    return first >= 0 && Candidate(first);
}

bool VantrelBotShotProbeV63::LosesAtBlack(const ShotPlan& plan)
{
    constexpr float InJaws = 3; // radii from the pocket
    if (NineBall || Snooker) return false;
    const Outcome outcome = Run(plan);
    const auto seed = std::ranges::find(Seeds, 8, &Seed::number);
    if (seed == Seeds.end()) return false;
    const auto black = size_t(seed - Seeds.begin());
    if (pottedAt[black] >= 0) return !outcome.legal;
    const Vec2 place = motors[black].Position;
    if (!KeepsBlackPocket || place == seed->position) return false;
    for (int pocket = 0; pocket < int(Table->Capture.size()); ++pocket)
        if (pocket != BlackPocket && Length(Table->Capture[size_t(pocket)] - place) < InJaws * Radius) return true;
    return false;
}

VantrelBotShotProbeV63::Outcome VantrelBotShotProbeV63::Run(const ShotPlan& plan)
{
    Outcome outcome;
    if (!Strike(plan)) return outcome;
    int ticks = 0;
    while (ticks < MostTicks && simulation.IsMoving()) {
        simulation.SimulateSourceTick();
        ++ticks;
    }

    outcome.settled = ticks < MostTicks;
    outcome.scratch = !motors[size_t(cue)].Simulated;
    if (first >= 0) outcome.firstNumber = Seeds[size_t(first)].number;
    if (outcome.scratch || !outcome.settled || first < 0 || !Candidate(first)) return outcome;
    bool wins = false;
    if (!CountPots(plan, outcome.scoringPots, wins)) return outcome;
    const bool nothingFell = std::ranges::all_of(pottedAt, [](int pocket) { return pocket < 0; });
    if (nothingFell && (!railAfterContact || (PoolBreak && railCount < 4))) return outcome;

    outcome.legal = true;
    const Vec2 p = Table->Axes.FromWorld(Cue());
    const float rail =
        std::min({p.x - Table->RailMinX, Table->RailMaxX - p.x, p.y - Table->RailMinY, Table->RailMaxY - p.y});
    outcome.score = (wins                      ? 1'000'000
                     : outcome.scoringPots > 0 ? 10'000 * float(outcome.scoringPots)
                                               : -1000) +
                    600 * NextPotQuality() + 25 * Share(rail / (5 * Radius)) -
                    80 * std::max(4 - NearestPocketInRadii(), 0.0f);
    return outcome;
}

bool VantrelBotShotProbeV63::CountPots(const ShotPlan& plan, int& scoring, bool& wins) const
{
    int colours = 0;
    for (size_t i = 0; i < Seeds.size(); ++i) {
        const int pocket = pottedAt[i], type = Seeds[i].type;
        if (pocket < 0 || int(i) == cue) continue;
        const bool own = Candidate(int(i));
        if (Snooker) {
            if (!own) return false;
            colours += type != 1;
            ++scoring;
        } else if (NineBall) {
            wins = wins || Seeds[i].number == WinningBall;
            ++scoring;
        } else {
            if (type == 8) {
                const int wanted = BlackPocket >= 0 ? BlackPocket : plan.Ghost ? plan.Ghost->IdPocket : -1;
                if (AiType != 8 || (wanted >= 0 ? pocket != wanted : RequireBlackPocket)) return false;
                wins = true;
            }
            scoring += own;
        }
    }
    return !(ColourTarget && colours > 1);
}

bool VantrelBotShotProbeV63::Blocked(Vec2 from, Vec2 to, int ignored) const
{
    if (LengthSq(to - from) < 1e-7f) return false;
    for (size_t i = 0; i < motors.size(); ++i) {
        if (!motors[i].Simulated || int(i) == cue || int(i) == ignored) continue;
        if (DistanceToSegment(motors[i].Position, from, to) < 2 * Radius) return true;
    }
    return false;
}

int VantrelBotShotProbeV63::LowestBall() const
{
    int lowest = -1;
    for (size_t i = 0; i < Seeds.size(); ++i)
        if (motors[i].Simulated && Seeds[i].number > 0 &&
            (lowest < 0 || Seeds[i].number < Seeds[size_t(lowest)].number))
            lowest = int(i);
    return lowest;
}

// Whether the ball may be played next, after this shot.
bool VantrelBotShotProbeV63::IsNext(int ball) const
{
    const Seed& seed = Seeds[size_t(ball)];
    if (NineBall) return ball == LowestBall();
    if (!Snooker) return Candidate(ball);
    if (ColourTarget) {
        const auto isRed = [&](const Seed& s) { return s.value == 1 && motors[size_t(&s - Seeds.data())].Simulated; };
        return std::ranges::any_of(Seeds, isRed) ? seed.value == 1 : seed.value == 2;
    }
    return AiType == 1 ? seed.type != 1 : seed.value == AiType + 1;
}

float VantrelBotShotProbeV63::NextPotQuality() const
{
    const float reach =
        VantrelGlobalPhysics::ComputeFreeRollTravelWorld(1, float(std::clamp(PowerStat, 0, 8)) * 0.125f, PixelWorld);
    const auto& pockets = Table->Geometry.Royal1314MouthCaptureV146 ? Table->Pivot : Table->Capture;
    float best = 0;
    for (int j = 0; j < int(Seeds.size()); ++j) {
        if (j == cue || !motors[size_t(j)].Simulated || !IsNext(j)) continue;
        const Vec2 ball = motors[size_t(j)].Position;
        for (int k = 0; k < int(pockets.size()); ++k) {
            const Vec2 pocket = pockets[size_t(k)], way = Norm(pocket - ball), ghost = ball - way * (2 * Radius);
            const Vec2 aim = Norm(ghost - Cue());
            const float straight = Dot(way, aim), toGhost = Length(ghost - Cue()), toPocket = Length(pocket - ball);
            const float quality = straight * straight / ((toGhost + toPocket) / (30 * Radius) + 1);
            if (straight < 0.4f || quality <= best) continue;
            if (toPocket - 2 * Radius >
                straight * std::max(reach - toGhost, 0.0f) * VantrelGlobalPhysics::BallRestitution)
                continue;
            if (Blocked(Cue(), ghost, j) || Blocked(ball, pocket, j)) continue;
            if (Table->CastAim(Cue(), aim, Radius, 2 * Radius, toGhost).Kind != physics::AimStopKind::None) continue;
            const physics::AimCast end = Table->CastAim(ball, way, Radius, 2 * Radius, toPocket + Radius);
            if (end.Kind == physics::AimStopKind::Pocket && end.Index == k) best = quality;
        }
    }
    return best;
}

float VantrelBotShotProbeV63::NearestPocketInRadii() const
{
    float nearest = std::numeric_limits<float>::max();
    for (const Vec2 pocket : Table->Capture) nearest = std::min(nearest, Length(pocket - Cue()));
    return nearest / Radius;
}

float VantrelBotShotProbeV63::ScoreSafetyV175(const ShotPlan& plan)
{
    const Outcome outcome = Run(plan);
    const int target = outcome.legal ? LowestBall() : -1;
    if (!NineBall || outcome.scoringPots > 0 || target < 0) return Failed;
    const Vec2 ball = motors[size_t(target)].Position, way = Norm(ball - Cue());
    int open = 0; // contacts that the other side could reach
    for (const float f : {-0.85f, -0.6f, -0.3f, 0.0f, 0.3f, 0.6f, 0.85f}) {
        const Vec2 ghost = ball - way * (2 * Radius * std::sqrt(1 - f * f)) + Vec2(-way.y, way.x) * (2 * Radius * f);
        open += !Blocked(Cue(), ghost, target) &&
                Table->CastAim(Cue(), Norm(ghost - Cue()), Radius, 2 * Radius, Length(ghost - Cue())).Kind ==
                    physics::AimStopKind::None;
    }
    return (open == 0 ? 2500 : 1000 + 900 * (1 - float(open) / 7)) - 1000 * NextPotQuality() +
           120 * Share(Length(ball - Cue()) / (60 * Radius)) - 100 * std::max(4 - NearestPocketInRadii(), 0.0f);
}

} // namespace bot
