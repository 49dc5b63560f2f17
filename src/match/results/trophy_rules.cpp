#include "match/results/trophy_rules.h"

#include "device/trophy_store.h"
#include "device/wallet.h"
#include "online/online_runtime.h"
#include "online/session/connection.h"

#include <algorithm>

namespace {

struct ShotFacts {
    const VRXTrophyEngineV12::Stroke& stroke;
    const VRXSnookerShotInfoV12& snooker;
    int run; // strokes in a row that kept the turn
    bool isBreak, isSnooker, kept;

    bool Potted(int least) const { return kept && stroke.potted >= least; }
    bool InPlay(int least) const { return !isBreak && Potted(least); }
    bool Scored(int from, int below) const { return kept && snooker.Break >= from && snooker.Break < below; }
    // The cue ball went to its first ball without a cushion.
    bool Direct() const { return stroke.cushionsBeforeBall == 0; }
};

// Levels offer only some of these; in the order in which several of one stroke are announced.
constexpr struct {
    const char* id;
    bool (*earned)(const ShotFacts&);
} ShotTrophies[] = {
    {"Fire Starter", [](const ShotFacts& s) { return s.isBreak && s.stroke.potted >= 2; }},
    {"Ice Breaker", [](const ShotFacts& s) { return s.isBreak && s.Potted(3); }},
    {"Safe Breaker", [](const ShotFacts& s) { return s.isBreak && s.Potted(1) && s.snooker.CueSafeZone; }},
    {"Escape Artist", [](const ShotFacts& s) { return s.snooker.HitWhileSnookered; }},
    {"Position Professor",
     [](const ShotFacts& s) {
         return s.Potted(1) && s.snooker.PhaseAfter == s.snooker.OnRed && s.snooker.RedSpreadGain > 0.476f;
     }},
    {"Maximum", [](const ShotFacts& s) { return s.Scored(147, 1000); }},
    {"Century", [](const ShotFacts& s) { return s.Scored(100, 147); }},
    {"Half-Century", [](const ShotFacts& s) { return s.Scored(50, 100); }},
    {"Big Break", [](const ShotFacts& s) { return s.Scored(25, 50); }},
    {"Red Clearance", [](const ShotFacts& s) { return s.kept && s.snooker.PottedRed && s.snooker.RedsRemaining == 0; }},
    {"Colour Clearance", [](const ShotFacts& s) { return s.kept && s.snooker.ColoursInRow >= 7; }},
    {"2 in 1", [](const ShotFacts& s) { return s.InPlay(2); }},
    {"3 in 1", [](const ShotFacts& s) { return s.InPlay(3); }},
    {"Treble Medal", [](const ShotFacts& s) { return s.InPlay(3); }},
    {"Double Trouble",
     [](const ShotFacts& s) {
         const auto& stroke = s.stroke;
         return s.InPlay(2) && stroke.potted == 2 && stroke.collisionsAtPot == 1 && stroke.cushionsAtPot == 0;
     }},
    {"Loose Cannon",
     [](const ShotFacts& s) {
         const bool redOffRed = !s.isSnooker || s.snooker.PhaseAfter == s.snooker.OnColour;
         return s.InPlay(1) && s.stroke.collisionsAtPot == 2 && s.Direct() && redOffRed;
     }},
    {"Cushion Expert", [](const ShotFacts& s) { return s.InPlay(1) && s.stroke.cushionsBeforeBall >= 2; }},
    {"Groovy", [](const ShotFacts& s) { return s.InPlay(1) && s.stroke.cushionsBeforeBall == 1; }},
    {"Four Ball Champ", [](const ShotFacts& s) { return s.run == 4; }},
    {"Five Ball Hero", [](const ShotFacts& s) { return s.run == 5; }},
    {"Six Ball Star", [](const ShotFacts& s) { return s.run == 6; }},
    {"Seven Ball Genius", [](const ShotFacts& s) { return s.run == 7; }},
};

struct GameFacts {
    int shots;
    bool neverLostTurn, inTime, solidsRemain;
};
constexpr struct {
    const char* id;
    bool (*earned)(const GameFacts&);
} GameTrophies[] = {
    {"Incredible", [](const GameFacts& g) { return g.shots > 0 && g.neverLostTurn; }},
    {"Too Good", [](const GameFacts& g) { return g.shots > 0 && g.shots < 6; }},
    {"Speedy", [](const GameFacts& g) { return g.inTime; }},
    {"Nine Ball Ace", [](const GameFacts& g) { return g.shots == 1 || g.shots == 2; }},
    {"Nine Ball Hotshot", [](const GameFacts& g) { return g.shots == 3; }},
    {"Nine Ball Torpedo", [](const GameFacts& g) { return g.shots == 4; }},
    {"Nine Ball Gold", [](const GameFacts& g) { return g.shots >= 5 && g.solidsRemain; }},
};

constexpr int FirstSnookerLevel = 15;
constexpr float PoolSeconds = 60, SnookerSeconds = 240; // to win in

} // namespace

void VRXTrophyEngineV12::BeginMatch(int matchLevel, bool enabled)
{
    level = matchLevel;
    active = enabled;
}

void VRXTrophyEngineV12::ShotStart()
{
    shotOpen = active;
    stroke = {};
}

void VRXTrophyEngineV12::Cushion()
{
    if (!shotOpen) return;
    ++stroke.cushions;
    if (stroke.collisions == 0) ++stroke.cushionsBeforeBall;
}

void VRXTrophyEngineV12::BallCollision()
{
    if (shotOpen) ++stroke.collisions;
}

void VRXTrophyEngineV12::Pocket()
{
    if (!shotOpen || stroke.potted++ > 0) return;
    stroke.cushionsAtPot = stroke.cushions;
    stroke.collisionsAtPot = stroke.collisions;
}

void VRXTrophyEngineV12::ShotEnd(MatchTurn side, bool lostTurn, const Figures& figures,
                                 const VRXSnookerShotInfoV12& snooker)
{
    if (!active) return;
    shotOpen = false;
    const bool isBreak = figures.player.shots + figures.opponent.shots == 1;
    const ShotFacts facts{stroke, snooker, figures[side].currentRun, isBreak, level >= FirstSnookerLevel, !lostTurn};
    for (const auto& trophy : ShotTrophies)
        if (trophy.earned(facts)) Grant(side, trophy.id);
}

void VRXTrophyEngineV12::GameEnd(MatchTurn winner, bool normalWin, const Figures& figures, float seconds,
                                 bool solidsRemain)
{
    shotOpen = false;
    if (!active || !normalWin) return;
    const SideStats& own = figures[winner];
    const float limit = level >= FirstSnookerLevel ? SnookerSeconds : PoolSeconds;
    const GameFacts facts{own.shots, own.shots == own.currentRun, seconds < limit, solidsRemain};
    for (const auto& trophy : GameTrophies)
        if (trophy.earned(facts)) Grant(winner, trophy.id);
}

void VRXTrophyEngineV12::TakeBack(MatchTurn side, const std::vector<std::string>& ids)
{
    if (!active) return;
    for (const std::string& id : ids) {
        const VRXTrophyDefV12* trophy = VRXTrophyDataV12::Get(level, id);
        if (!trophy || std::ranges::count(won[side], trophy)) continue;
        won[side].push_back(trophy);
        Awarded.Raise(side, *trophy, false);
    }
}

void VRXTrophyEngineV12::Grant(MatchTurn side, const char* id)
{
    const VRXTrophyDefV12* trophy = VRXTrophyDataV12::Get(level, id);
    if (!trophy || std::ranges::count(won[side], trophy)) return;
    if (side == MatchTurn::Player) {
        if (VRXTrophyStoreV12::IsEarned(level, id)) return;
        // By the server's clock: a phone that runs ahead would make a time that other phones can't believe.
        const int64_t now = PoolOnlineRuntime::Ensure()->connection.UnixNowMs() / 1000;
        if (VRXTrophyStoreV12::Award(level, id, now)) PoolCurrency64::AddCoins(trophy->Coins, true);
    }
    won[side].push_back(trophy);
    Awarded.Raise(side, *trophy, true);
}
