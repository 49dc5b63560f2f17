/*
 * Plays a match as a phone that thinks of strokes with the server's own rules, and slips tricks in
 * between. Hear sorts what arrives: a found match gives it a seat, and a table leads to BeginTurn,
 * which plans either Play or a trick for the other side's turn. Strike sends a stroke and TellEnd
 * its outcome, which may begin the next turn. Delayed acts belong to the current moment and lapse
 * when it changes. Carom goes another way, from cup news straight to SitAtCarom.
 */
#include "changed_phone.h"

#include "../server_trial/aim.h"
#include "engine/data/clock.h"
#include "home/hidden_levels.h"
#include "server/cups/carom_table.h"
#include "table/planner/carom.h"
#include "wire/rules_number.h"

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>

#include <algorithm>
#include <cmath>

namespace {

constexpr double ThinkingSeconds = 0.8;
constexpr size_t ManyThoughts = 24;
constexpr int MostTurns = 30; // then it has enough: a frame of snooker would last for hours

} // namespace

// Guest is built before the members, so it reads port and name before the order is moved away. The
// tricks are looked up from the member, which is declared ahead of them.
ChangedPhone::ChangedPhone(boost::asio::io_context& io, Order given)
    : Guest(io, given.port, given.name), order(std::move(given)), tricks(TricksNamed(order.tricks))
{
}

void ChangedPhone::Leave(double seconds)
{
    // This has to be set before the link closes: SecondsAway hands it out once and then falls back
    // to 1.
    comesBackAfter = seconds;
    if (link) link->Close();
}

// The moment is copied when the act is planned. An act planned at moment 3 does nothing once
// BeginTurn or SitAtCarom has made it 4, or once the match is over.
void ChangedPhone::Soon(double seconds, std::function<void()> act)
{
    After(seconds, [this, act = std::move(act), then = moment] {
        if (then == moment && !isOver) act();
    });
}

// A cup is entered behind the other one, or computers might take the places that are left.
void ChangedPhone::Enter()
{
    // This calls itself again until it has entered or has a match. For a cup it only asks for the
    // list; HearEvent does the joining when the answer comes.
    if (hasEntered || !match.matchId.empty()) return;
    if (order.cup == WeeklyLeagueCup) {
        Ask(request::JoinLeague);
    } else if (!order.cup.empty()) {
        Ask(request::Cups);
    } else {
        PoolOnlinePacket join = Packet(message::Search);
        join.level = join.levelID = VRXHiddenTourLevelsV1::Visible(order.level, 1); // where the other one is sent
        Send(join);
        hasEntered = true;
    }
    After(AskAgainSeconds, [this] { Enter(); });
}

void ChangedPhone::Hear(const std::string& text)
{
    const auto read = engine::FromJson<PoolOnlinePacket>(text);
    if (!read) return;
    const PoolOnlinePacket& packet = *read;
    if (packet.type.empty()) return HearEvent(text);
    if (packet.type == message::Welcome) {
        publicId = packet.publicId;
        // With a match at hand this is a return after a lost link, so it resumes instead of
        // entering anew.
        if (!match.matchId.empty()) return Send(Packet(message::Resume));
        return Enter();
    }
    if (packet.status == status::Found && match.matchId.empty()) {
        TakeSeat(packet);
        PlayTrick(Trick::AtSeat);
        return After(AskAgainSeconds, [this] { SayReady(); });
    }
    if (packet.matchId != match.matchId) return;
    if (packet.type == message::Shot && packet.fromSeat != match.seat) heard = packet;
    if (packet.status == status::Verdict || packet.type == message::NobodyWon) isOver = true;
    const bool isTable =
        packet.type == message::Start || packet.type == message::HandOff || packet.status == status::Resumed;
    if (isTable) HearTable(packet);
}

void ChangedPhone::HearEvent(const std::string& text)
{
    const auto told = engine::FromJson<TournamentEnvelope>(text);
    if (!told) return;
    if (told->event == news::CaromTable || told->event == news::CupChanged) {
        if (const auto cup = engine::FromJson<Told<LegendTournamentCup>>(text); cup && cup->data.IsCarom())
            SitAtCarom(cup->data);
        return;
    }
    // Answers matter only while it still seeks a place in a named cup; later ones are dropped
    // here.
    if (told->event != request::Answer || hasEntered || order.cup.empty() || order.cup == WeeklyLeagueCup) return;
    const auto offer = engine::FromJson<Told<LegendTournamentCatalog>>(text);
    if (offer && offer->data.current) { // which it has entered
        hasEntered = true;
        return Tell({.what = word::Moment, .text = "entered"});
    }
    // If nobody waits in the cup, nothing is sent, and the next call of Enter asks for the list
    // again.
    for (const LegendTournamentCup& cup : offer ? offer->data.cups : std::vector<LegendTournamentCup>{})
        if (cup.id == order.cup && cup.waiting.value_or(0) > 0) Ask(request::JoinCup, {.cup = order.cup});
}

void ChangedPhone::TakeSeat(const PoolOnlinePacket& found)
{
    match = found;
    Tell({.what = word::Seat, .text = match.matchId, .seat = match.seat});
    Tell({.what = word::Home}); // nobody waits for it there
}

void ChangedPhone::HearTable(const PoolOnlinePacket& packet)
{
    if (packet.status == status::Resumed && !packet.started) return;
    // Taking a repeated start would raise the moment and let the thinking begin anew. One that
    // gives a reason is taken.
    if (packet.type == message::Start && packet.reason.empty() && hasStarted) return; // said once more
    hasStarted = true;
    BeginTurn(packet.turnSeat, packet.stateJson);
    // This must follow BeginTurn, which clears the flag. While it is set, Play does nothing.
    isRolling = packet.status == status::Resumed && !packet.idshoot.empty(); // the server tells how that ends
}

void ChangedPhone::BeginTurn(int seat, const std::string& newTable)
{
    turn = seat;
    table = newTable;
    isRolling = false;
    ++moment;
    const State now = Table();
    // The seed depends on the strokes played so far: after 3 and 4 strokes it is luck + 7. A turn
    // that is begun again after a resume therefore draws the same numbers.
    for (std::mt19937* dice : {&random, &strokeLuck}) dice->seed(luck + uint32_t(now.playerShots + now.opponentShots));
    if (turn == match.seat)
        Soon(ThinkingSeconds, [this] { Play(); });
    else
        Soon(1 + Draw(4), [this] { PlayTrick(Trick::OthersTurn); });
}

// `when` is a bit mask. One of the suited tricks is drawn evenly; if there is none, nothing
// happens.
void ChangedPhone::PlayTrick(Trick::When when)
{
    std::vector<const Trick*> suited;
    std::ranges::copy_if(tricks, std::back_inserter(suited), [=](const Trick* trick) { return trick->when & when; });
    if (!suited.empty()) suited[size_t(Draw(int(suited.size())))]->play(*this);
}

// Puts what the phone knows into the server's own type, so that the referee can work out strokes
// here as well.
server::Match ChangedPhone::Match() const
{
    server::Match known{.id = match.matchId, .level = match.level};
    known.rules = RulesNumber;
    known.tournamentCup = match.tournamentCup;
    known.table = table;
    known.turnSeat = turn;
    return known;
}

ChangedPhone::State ChangedPhone::Table() const { return TableForStroke(referee, Match()); }

// A stroke in any direction. Should it not be playable, the empty result has no balls, and Find
// passes over it unless it falls back to the first.
ToldStroke ChangedPhone::TryAnything()
{
    const auto between = [&](float least, float most) {
        return std::uniform_real_distribution<float>(least, most)(strokeLuck);
    };
    const float angle = between(0, 6.28f);
    PoolOnlinePacket shot = Packet(message::Shot);
    shot.aimX = std::cos(angle), shot.aimY = std::sin(angle);
    // Draws below 0.03 are raised to it, so -0.1 becomes 0.03. Nearly a quarter of the strokes are
    // thus very soft, which gives Aim::Soft something to find.
    shot.power = std::max(0.03f, between(-0.2f, 0.8f));
    shot.shotCuePowerStatV18 = 0;
    shot.blackPocket = int(strokeLuck() % 6);
    shot.stateJson = engine::ToJson(Table());
    return PlayStroke(referee, Match(), shot).value_or(ToldStroke{});
}

void ChangedPhone::Play()
{
    if (isRolling) return;
    // The planned stroke has to come first: Find returns the front one as the best, and also when
    // nothing fits.
    thoughtOf = {FindStroke(referee, Match(), false, strokeLuck)};
    while (thoughtOf.size() < ManyThoughts) thoughtOf.push_back(TryAnything());
    if (++turns > MostTurns) {
        PoolOnlinePacket end = Packet(message::Result);
        end.giveup = true;
        end.reason = reason::GaveUp;
        return Send(end);
    }
    // The old value decides and is flipped at once: the first turn brings a trick, the second
    // none, the third one again.
    if (!std::exchange(isTrue, !isTrue)) PlayTrick(Trick::OwnTurn);
    Soon(1, [this] {
        // If the trick has already struck, isRolling is set and no second stroke follows.
        if (!isRolling) Strike(Find(Draw(2) ? Aim::Best : Aim::Miss));
    });
}

// Strokes that end the match never fit. A miss and a foul both pass the turn on, and ball in hand
// tells them apart; a soft stroke touches nothing and keeps the cue ball on the table.
ToldStroke ChangedPhone::Find(Aim wanted) const
{
    if (wanted == Aim::Best) return thoughtOf.front();
    const auto fits = [&](const ToldStroke& stroke) {
        const server::TurnEnd& end = stroke.end;
        if (end.table.balls.empty() || end.winnerSeat >= 0) return false;
        if (wanted == Aim::Soft) return end.shot.record.firstContact == 0 && !end.shot.record.cueBallPotted;
        const bool isFoul = end.table.cueBallInHandV1165;
        return end.table.turnSeat != match.seat && isFoul == (wanted == Aim::Foul);
    };
    const auto found = std::ranges::find_if(thoughtOf, fits);
    return found == thoughtOf.end() ? thoughtOf.front() : *found;
}

void ChangedPhone::Strike(ToldStroke stroke, const Lie& before, const Lie& after, double tellsAfter)
{
    // Counted first, so that LastStroke names this stroke and not the one before.
    ++strokes;
    stroke.shot.idshoot = LastStroke();
    if (before) { // it goes on as if it were believed
        State told = engine::FromJson<State>(stroke.shot.stateJson).record.value_or(State{});
        before(told, *this);
        server::Match believed = Match();
        believed.table = stroke.shot.stateJson = engine::ToJson(told);
        // The stroke is played again on the false table, so that the end told later follows from
        // the lie. If that gives no result, the true end is kept.
        if (auto played = PlayStroke(referee, believed, stroke.shot)) stroke = std::move(*played);
    }
    Send(stroke.shot);
    isRolling = true;
    // Should a new turn begin before this is due, the end is not told.
    Soon(stroke.end.shot.hurriedSeconds + tellsAfter, [this, stroke, after] { TellEnd(stroke, after); });
}

void ChangedPhone::TellEnd(const ToldStroke& stroke, const Lie& lie)
{
    const server::TurnEnd& end = stroke.end;
    PoolOnlinePacket word = Packet(end.winnerSeat >= 0 ? message::Result : message::HandOff);
    State told = end.table;
    if (lie) lie(told, *this);
    word.idshoot = stroke.shot.idshoot;
    // The seat comes from the told table, so a lie can also change whose turn it is. The winner is
    // taken from the true end, and without one the phone itself goes on from the false table.
    word.turnSeat = told.turnSeat;
    word.winnerSeat = word.winnerID = end.winnerSeat;
    word.reason = end.reason;
    word.stateJson = engine::ToJson(told);
    Send(word);
    if (end.winnerSeat < 0) BeginTurn(word.turnSeat, word.stateJson);
}

// There the server plays all strokes, and each phone tells only its aim.
void ChangedPhone::SitAtCarom(const LegendTournamentCup& cup)
{
    for (const auto& round : cup.rounds)
        for (const LegendTournamentMatch& played : round) {
            const int seat = played.IsPlaying() ? server::SeatOf(played, publicId) : -1;
            // Once it has a seat, it keeps to that match.
            if (seat < 0 || (!match.matchId.empty() && match.matchId != played.id)) continue;
            if (match.matchId.empty()) TakeSeat({.matchId = played.id, .seat = seat});
            // At carom `table` holds this mark of who is ready, whose turn it is and which stroke
            // is next, instead of a table.
            const std::string now = engine::ToJson(played.ready) + played.active + std::to_string(played.sequence);
            if (now == std::exchange(table, now)) return; // told once more, as others in the cup have played
            sequence = played.sequence;
            ++moment;
            if (!server::IsReady(played, seat)) return Ask(request::SitDown);
            // A turn due in 1.5 seconds brings the trick after 2 and the stroke after 4.5. If its
            // time has passed, the wait counts as 0.
            const double untilTurn = double(std::max<int64_t>(played.turnAt - engine::UnixMilliseconds(), 0)) / 1000;
            Soon(untilTurn + 0.5, [this] { PlayTrick(Trick::AtCarom); });
            if (played.active != publicId) return;
            const auto stroke = bot::PlanCarom(server::BallsOf(played), 0.5f, uint32_t(random()));
            Soon(untilTurn + 3, [this, stroke] {
                Ask(request::CaromStroke, {.angle = stroke.angle, .power = stroke.power, .sequence = sequence});
            });
        }
}

void LiveByTricks(const Order& order)
{
    boost::asio::io_context io{1};
    ChangedPhone phone(io, order);
    boost::asio::co_spawn(io, phone.Live(), boost::asio::detached);
    io.run();
}
