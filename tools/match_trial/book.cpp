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
    entry.match.endedMs = match.IsFinished();
    if (match.IsFinished())
        entry.match.winnerSeat = int(std::ranges::find(match.ids, match.winner) - match.ids.begin());
    for (size_t seat = 0; seat < match.stats.size(); ++seat) entry.table.*seats::Shots[seat] = match.stats[seat].shots;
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
    std::string record;
    if (auto rows = database.Select("SELECT record FROM matches WHERE id = ?1", matchId); rows.Next())
        record = rows.Text(0);
    if (record.empty()) return LookAtCarom(matchId, now);
    if (record == last) return false;
    last = record;
    Entry entry{.at = now};
    entry.match = engine::FromJson<server::Match>(record).record.value_or(server::Match{});
    entry.table = engine::FromJson<PoolOnlineTableState>(entry.match.table).record.value_or(PoolOnlineTableState{});
    if (const auto stroke = engine::FromJson<PoolOnlinePacket>(entry.match.stroke)) entry.stroke = stroke->idshoot;
    entry.turnSeconds = rules::OfLevel(entry.match.level).turnSeconds;
    story.push_back(std::move(entry));
    return true;
}

bool Book::LookAtCarom(const std::string& matchId, double now)
{
    for (auto rows = database.Select("SELECT record FROM cups WHERE instr(record, ?1)", matchId); rows.Next();) {
        const std::string record(rows.Text(0));
        if (record == last) return false;
        last = record;
        const auto cup = engine::FromJson<StoredCup>(record);
        const LegendTournamentMatch* match = cup ? cup->shown.FindMatch(matchId) : nullptr;
        if (!match) return false;
        story.push_back(Translate(cup->shown, *match));
        story.back().at = now;
        return true;
    }
    return false;
}

const server::Match* Book::End() const
{
    return story.empty() || story.back().match.endedMs == 0 ? nullptr : &story.back().match;
}

int64_t Book::Coins(const std::string& player)
{
    auto rows = database.Select("SELECT record FROM accounts WHERE sign_in_name = ?1", player);
    const auto account =
        rows.Next() ? engine::FromJson<server::Account>(rows.Text(0)) : engine::Result<server::Account>{};
    return account ? account->coins : -1;
}

std::string Book::HistoryRow(const std::string& player, const std::string& matchId)
{
    auto rows = database.Select("SELECT row FROM history WHERE row_key = 'm:' || ?1 AND user_id = "
                                "(SELECT user_id FROM accounts WHERE sign_in_name = ?2)",
                                matchId, player);
    return rows.Next() ? std::string(rows.Text(0)) : "";
}
