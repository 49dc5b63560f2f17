#include "aim.h"

#include "table/physics/table_geometry.h"
#include "table/rules/levels.h"

#include <algorithm>

namespace {

using State = PoolOnlineTableState;
using physics::Vec2;
using rules::Game;

constexpr size_t MostTries = 14;
constexpr float SharpestCut = 0.25f; // the cosine of the angle by which a ball leaves the white's way
constexpr float HandDistance = 150;  // pixels between a white in hand and the ball that it is to pot

struct Pot {
    Vec2 white, aim;
    int pocket;
    float ease;
};

// Straight ways into the pockets, whatever lies there. The easiest is the first.
std::vector<Pot> PotsOf(const State& table, int level, bool isInHand, bool isInHurry)
{
    const auto& geometry = physics::GeometryForLevel(level);
    const rules::TableView view = server::ViewOf(table, level);
    const physics::StandingTable stand = server::StandOf(table);
    const auto placeOf = [&](const PoolOnlineBallState& ball) { return stand.ToPixel({ball.x, ball.y}); };
    std::vector<Pot> pots;
    for (const PoolOnlineBallState& ball : table.balls) {
        const bool ends = isInHurry && ball.number == 8 && view.game == Game::EightBall;
        if (!ball.simulated || ball.number == 0 || !(ends || rules::IsOn(ball.number, view))) continue;
        for (int pocket = 0; pocket < physics::VRXTableGeometry::PocketCount; ++pocket) {
            const Vec2 toPocket = geometry.Capture[size_t(pocket)] - placeOf(ball);
            const Vec2 way = toPocket / physics::Length(toPocket);
            const Vec2 contact = placeOf(ball) - way * (2 * geometry.BallRadiusPx);
            const Vec2 white = isInHand ? contact - way * HandDistance : placeOf(table.balls.front());
            const Vec2 aim = contact - white;
            const float far = physics::Length(aim), cut = physics::Dot(aim, way) / far;
            if (cut < SharpestCut) continue;
            const float ease = cut / (far + physics::Length(toPocket)) + float(ends);
            pots.push_back({stand.ToWorld(white), {aim.x / far, -aim.y / far}, pocket, ease});
        }
    }
    std::ranges::sort(pots, std::greater(), &Pot::ease);
    if (pots.size() > MostTries) pots.resize(MostTries);
    return pots;
}

int WorthOf(const server::TurnEnd& end, int seat, bool isInHurry)
{
    if (end.winnerSeat == seat) return 4;
    if (end.winnerSeat >= 0) return isInHurry ? 3 : 0;
    if (end.table.turnSeat == seat) return 2;
    return end.table.cueBallInHandV1165 ? 0 : 1;
}

} // namespace

ToldStroke FindStroke(const server::Referee& referee, const server::Match& match, bool isInHurry, std::mt19937& random)
{
    const auto between = [&](float least, float most) {
        return std::uniform_real_distribution<float>(least, most)(random);
    };
    const int level = server::TableLevel(match.tournamentCup, match.level);
    const bool isInHand = referee.TableOf(match).cueBallInHandV1165 && rules::OfLevel(level).game != Game::Snooker;
    State table = TableForStroke(referee, match);
    PoolOnlineBallState& white = table.balls.front();
    const Vec2 lies{white.x, white.y};
    std::vector<Pot> pots = PotsOf(table, level, isInHand, isInHurry);
    pots.push_back({lies, {between(-1, 1), between(-1, 1)}, 0, 0}); // there is always a way to strike

    ToldStroke best;
    int most = -1;
    for (const Pot& pot : pots) {
        white.x = pot.white.x, white.y = pot.white.y;
        PoolOnlinePacket shot;
        shot.type = message::Shot;
        shot.matchId = shot.match_id = match.id;
        shot.fromSeat = match.turnSeat;
        shot.shotCuePowerStatV18 = int(random() % 8); // who is rich has such cues
        shot.stateJson = engine::ToJson(table);
        shot.aimX = pot.aim.x;
        shot.aimY = pot.aim.y;
        shot.blackPocket = pot.pocket;
        shot.power = between(0.3f, 0.9f);
        shot.spinX = between(-0.3f, 0.3f);
        auto stroke = PlayStroke(referee, match, shot);
        const int worth = stroke ? WorthOf(stroke->end, match.turnSeat, isInHurry) : -1;
        if (worth <= most) continue;
        most = worth;
        best = std::move(*stroke);
        if (worth >= (isInHurry ? 3 : 2)) break;
    }
    return best;
}
