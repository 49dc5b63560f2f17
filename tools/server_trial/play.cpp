// The phone at a table: it plays real strokes, and tells truly what they have done.
#include "aim.h"
#include "engine/data/clock.h"
#include "phone.h"

namespace {

constexpr double ThinkingSeconds = 0.1;
constexpr int ManyStrokes = 25, TooManyStrokes = 60; // of one phone: then he is in a hurry, and then he has enough

Place PlaceOf(const PoolOnlinePacket& found)
{
    if (found.tournamentCup == "weeklyLeague") return Place::League;
    if (!found.tournamentID.empty()) return Place::Cup;
    return found.isBot == 1 ? Place::Computer : Place::Person;
}

} // namespace

void Phone::TakeSeat(const PoolOnlinePacket& found)
{
    ++search;
    if (found.started && found.matchId == match.matchId) return; // told with each new link
    if (found.matchId != match.matchId) {
        match = found;
        course = &trial.courses.try_emplace(found.matchId, trial.referee, found).first->second;
        hasStarted = asksForTable = false;
        table.clear();
        strokes = 0;
        triesOut = false;
        lateStroke.reset();
        stroke.reset();
        ++moment;
        const Place place = PlaceOf(found);
        if (place != Place::Cup) owed.insert(found.matchId);
        if (found.isBot != 1) trial.amongPeople.insert(found.matchId);
        trial.matches[found.matchId] = place;
        if (trial.Chance(0.1)) CheatAtSeat();
        if (match.matchId.empty()) return;
    }
    SayReady();
}

void Phone::HearMatch(const PoolOnlinePacket& packet)
{
    if (packet.status == status::Verdict || packet.type == message::NobodyWon) return Leave();
    if (packet.status == status::Resumed) asksForTable = false;
    if (asksForTable) return; // what is played there is told once more with the answer
    if (packet.type == message::Shot) return HearStroke(packet);
    if (packet.type != message::Start && packet.type != message::HandOff && packet.status != status::Resumed) return;
    if (packet.status == status::Resumed && !packet.started) return SayReady();
    if (packet.type == message::Start && packet.reason.empty() && hasStarted) return; // said once more
    if (packet.type == message::HandOff && engine::UnixMilliseconds() - packet.serverTime > 10'000)
        trial.Fault("a hand-off told an old time", match.matchId);
    HearTurn(packet);
}

void Phone::HearTurn(const PoolOnlinePacket& packet)
{
    hasStarted = true;
    const bool isBack = packet.status == status::Resumed, isUnderWay = isBack && !packet.idshoot.empty();
    // The computer may have struck while he was away: nobody but the server knows what became of that.
    if (isBack && match.isBot == 1) course->Believe(packet.stateJson, packet.turnSeat);
    if (isUnderWay && IsOfComputer(packet.turnSeat) && !course->Find(packet.idshoot)) // the stroke itself follows
        return TellTurn(packet.stateJson, packet.turnSeat);
    if (!course->Gives(packet.stateJson, packet.turnSeat)) {
        trial.Fault("a table was told that no stroke has left so", match.matchId);
        return GiveUp();
    }
    TellTurn(packet.stateJson, packet.turnSeat);
    if (lateStroke && PlaysNow()) return;
    if (lateStroke) StrikeLate();
    if (!isUnderWay) Think();
}

// Nobody else has seen it: it must be one that may be played on the table as it lay.
void Phone::HearComputer(const PoolOnlinePacket& shot)
{
    // His own balls may still roll here: the server has read what he told of them before his link was lost.
    const bool isAhead = stroke && PlaysNow();
    const std::string before = isAhead ? engine::ToJson(stroke->end.table) : table;
    const auto played = PlayStroke(trial.referee, course->At(before), shot);
    if (!played) return trial.Fault("the computer has struck where nobody may", match.matchId);
    course->Note(*played);
    TellTurn(shot.stateJson, shot.fromSeat);
    if (trial.Chance(0.05)) StrikeForComputer();
}

// Of the other one; or the own one, which the server has, but not what it has done.
void Phone::HearStroke(const PoolOnlinePacket& packet)
{
    if (IsOfComputer(packet.fromSeat) && !course->Find(packet.idshoot)) HearComputer(packet);
    const ToldStroke* const told = course->Find(packet.idshoot);
    if (!told || told->shot.stateJson != packet.stateJson || told->shot.aimX != packet.aimX)
        return trial.Fault("a stroke was told that nobody has played", match.matchId);
    stroke = *told;
    if (!PlaysNow() && !IsOfComputer(turnSeat)) return;
    triesOut ? StrikeOtherwise() : Soon(stroke->end.shot.hurriedSeconds, [this] { TellEnd(); });
}

void Phone::Soon(double seconds, std::function<void()> act)
{
    After(seconds, [this, act, then = moment] {
        if (then == moment) act();
    });
}

void Phone::TellTurn(const std::string& newTable, int newTurn)
{
    table = newTable;
    turnSeat = newTurn;
    stroke.reset();
    ++moment;
}

void Phone::Think()
{
    if (PlaysNow())
        Soon(ThinkingSeconds, [this] { Strike(); });
    else if (trial.Chance(0.02))
        Soon(ThinkingSeconds, [this] { CheatAtOthersTurn(); });
    else if (IsOfComputer(turnSeat) && trial.Chance(0.05))
        StrikeForComputer();
}

void Phone::Strike()
{
    if (turnSeat == match.seat && trial.Chance(0.04) && CheatAtTurn()) return;
    const bool isInHurry = ++strokes > ManyStrokes || trial.ending;
    const int level = server::TableLevel(match.tournamentCup, match.level);
    const bool isLong = rules::OfLevel(level).game == rules::Game::Snooker; // no stroke ends it soon
    if (strokes > TooManyStrokes || (isInHurry && isLong)) return GiveUp();
    TellStroke(FindStroke(isInHurry || trial.Chance(0.1)));
    Soon(stroke->end.shot.hurriedSeconds, [this] { TellEnd(); });
}

ToldStroke Phone::FindStroke(bool isInHurry)
{
    return ::FindStroke(trial.referee, course->At(table), isInHurry, trial.random);
}

void Phone::TellStroke(ToldStroke found)
{
    found.shot.idshoot = name + "_" + std::to_string(trial.random());
    course->Note(found);
    ++trial.strokes;
    Send(found.shot);
    stroke = std::move(found);
}

void Phone::TellEnd()
{
    if (stroke->end.winnerSeat >= 0) return TellWinner(stroke->end.winnerSeat);
    if (trial.Chance(0.03) && CheatAtEnd()) return;
    PoolOnlinePacket handOff = Packet(turnSeat == match.seat ? message::HandOff : message::BotsHandOff);
    handOff.idshoot = stroke->shot.idshoot;
    handOff.turnSeat = stroke->end.table.turnSeat;
    handOff.stateJson = engine::ToJson(stroke->end.table);
    if (trial.Chance(0.1)) handOff.serverTime = 1; // it would take the other's turn away
    Send(handOff);
    TellTurn(handOff.stateJson, handOff.turnSeat);
    Think();
}

void Phone::TellWinner(int seat)
{
    PoolOnlinePacket win = WinBy(stroke->shot.idshoot, engine::ToJson(stroke->end.table));
    win.winnerSeat = win.winnerID = seat;
    Send(win);
    Soon(AskAgainSeconds, [this] { TellEnd(); });
}

void Phone::GiveUp()
{
    PoolOnlinePacket packet = Packet(message::Result);
    packet.giveup = true;
    packet.reason = reason::GaveUp;
    course->gaveUp[size_t(match.seat)] = true;
    Send(packet);
    Soon(AskAgainSeconds, [this] { GiveUp(); });
}

void Phone::Leave()
{
    match = {};
    ++moment;
    After(0.02, [this] {
        if (match.matchId.empty()) Ask(request::Cups);
    });
}
