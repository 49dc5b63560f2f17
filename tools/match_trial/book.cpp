/*
 * Polls the server's database for one match and turns each new record into an entry of a growing
 * story. Ordinary matches and those inside a cup are brought to the same shape, so that whoever
 * reads the story need not tell them apart. Coins and history rows are asked for directly and
 * leave the story alone.
 */
#include "book.h"

#include "server/accounts/account.h"
#include "table/rules/levels.h"
#include "wire/packet.h"
#include "wire/tournaments.h"

#include <algorithm>

namespace {

struct StoredCup {
    LegendTournamentCup shown;
    RECORD(StoredCup, shown)
};

// A carom match as if it stood beside all the others.
Book::Entry Translate(const LegendTournamentCup& cup, const LegendTournamentMatch& match)
{
    Book::Entry entry;
    entry.match.id = match.id;
    entry.match.tournamentID = cup.id;
    entry.match.tournamentCup = cup.cup;
    entry.match.started = match.ready.size() == 2;
    entry.match.turnSeat = match.turnSeat;
    entry.turnSeconds = cup.shotSeconds;
    entry.match.turnStartedMs = match.turnAt;
    // This becomes 1 or 0 and is no time: End and Describe only compare it with 0.
    entry.match.endedMs = match.IsFinished();
    if (match.IsFinished())
        entry.match.winnerSeat = int(std::ranges::find(match.ids, match.winner) - match.ids.begin());
    for (size_t seat = 0; seat < match.stats.size(); ++seat) entry.table.*seats::Shots[seat] = match.stats[seat].shots;
    return entry;
}

// The table and the stroke are JSON texts within the record's JSON, so each is parsed by itself. A
// record or table that yields nothing becomes a default one, and an unreadable stroke leaves the
// id empty.
Book::Entry Read(const std::string& record)
{
    Book::Entry entry;
    entry.match = engine::FromJson<server::Match>(record).record.value_or(server::Match{});
    entry.table = engine::FromJson<PoolOnlineTableState>(entry.match.table).record.value_or(PoolOnlineTableState{});
    if (const auto stroke = engine::FromJson<PoolOnlinePacket>(entry.match.stroke)) entry.stroke = stroke->idshoot;
    entry.turnSeconds = rules::OfLevel(entry.match.level).turnSeconds;
    return entry;
}

} // namespace

std::string Book::Entry::Describe() const
{
    std::string text = "turn of seat " + std::to_string(match.turnSeat) + " after " + std::to_string(Strokes()) +
                       " strokes and " + std::to_string(Fouls()) + " fouls";
    if (!stroke.empty()) text += ", under way: " + stroke;
    if (match.endedMs > 0) text += ", seat " + std::to_string(match.winnerSeat) + " has won: " + match.reason;
    return text;
}

bool Book::Look(const std::string& matchId, double now)
{
    std::string record = FirstOf("SELECT record FROM matches WHERE id = ?1", matchId);
    const bool isInCup = record.empty(); // as a carom match is
    // The id may stand anywhere in the cup's text, so FindMatch below has to confirm that it is a
    // match.
    if (isInCup) record = FirstOf("SELECT record FROM cups WHERE instr(record, ?1)", matchId);
    if (record.empty() || record == last) return false;
    // This is remembered before parsing, so an unreadable record is tried once and not at each
    // look. For a cup it is the whole cup's text.
    last = record;
    if (isInCup) {
        const auto cup = engine::FromJson<StoredCup>(record);
        const LegendTournamentMatch* match = cup ? cup->shown.FindMatch(matchId) : nullptr;
        if (!match) return false;
        story.push_back(Translate(cup->shown, *match));
    } else {
        story.push_back(Read(record));
    }
    story.back().at = now;
    return true;
}

const server::Match* Book::End() const
{
    return story.empty() || story.back().match.endedMs == 0 ? nullptr : &story.back().match;
}

int64_t Book::Coins(const std::string& player)
{
    const auto account =
        engine::FromJson<server::Account>(FirstOf("SELECT record FROM accounts WHERE sign_in_name = ?1", player));
    // With -1, a missing account differs from one that has 0 coins.
    return account ? account->coins : -1;
}

std::string Book::HistoryRow(const std::string& player, const std::string& matchId)
{
    return FirstOf("SELECT row FROM history WHERE row_key = 'm:' || ?1 AND user_id = "
                   "(SELECT user_id FROM accounts WHERE sign_in_name = ?2)",
                   matchId, player);
}
