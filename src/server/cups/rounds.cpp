// The bracket of a cup: who meets whom, who goes on, and what the last two win.
#include "GameRebuild/rules/levels.h"
#include "engine/data/digest.h"
#include "server/cups/cups.h"

#include <algorithm>
#include <numeric>

namespace server {

namespace {

constexpr double NextRoundSeconds = 10, ShortestBotMatch = 20, LongestBotMatch = 40;
constexpr double AloneSeconds = 1; // nobody wants to wait for bots

// What a finished table tells of the balls that either seat has potted.
struct PottedBalls {
    std::vector<int> seat0PocketedBallNumbersV1164, seat1PocketedBallNumbersV1164;
    RECORD(PottedBalls, seat0PocketedBallNumbersV1164, seat1PocketedBallNumbersV1164)
};

// A match between bots ends as one at a table could have.
std::vector<std::vector<int>> PotLikePlayers(int level, int winnerSeat, std::mt19937& random)
{
    const rules::Game game = rules::OfLevel(level).game;
    const bool isNineBall = game == rules::Game::NineBall;
    std::vector<int> winner(isNineBall ? 8 : 7), loser;
    std::iota(winner.begin(), winner.end(), 1);
    if (!isNineBall) { // each has a group of seven
        loser = winner;
        std::vector<int>& stripes = random() % 2 ? winner : loser;
        for (int& ball : stripes) ball += 8;
    }
    std::shuffle(winner.begin(), winner.end(), random);
    std::shuffle(loser.begin(), loser.end(), random);
    const size_t lost = random() % 7;
    if (isNineBall)
        loser.assign(winner.begin(), winner.begin() + long(lost)),
            winner.erase(winner.begin(), winner.begin() + long(lost));
    else
        loser.resize(lost);
    winner.push_back(isNineBall ? 9 : 8);
    if (game == rules::Game::Snooker) winner = loser = {}; // a frame has too many to show
    return winnerSeat == 0 ? std::vector{winner, loser} : std::vector{loser, winner};
}

} // namespace

Cups::Entrant* Cups::Find(Cup& cup, const std::string& uid)
{
    const auto found = std::find(cup.shown.ids.begin(), cup.shown.ids.end(), uid);
    return found == cup.shown.ids.end() ? nullptr : &cup.entrants[size_t(found - cup.shown.ids.begin())];
}

// The first one that isn't over.
size_t Cups::RoundInPlay(const Cup& cup) const
{
    const auto& rounds = cup.shown.rounds;
    const auto isOver = [](const auto& round) {
        return std::all_of(round.begin(), round.end(), [](const auto& match) { return match.IsFinished(); });
    };
    return size_t(std::find_if_not(rounds.begin(), rounds.end(), isOver) - rounds.begin());
}

bool Cups::HasPeople(const Cup& cup) const
{
    const auto hasLost = [&](const std::string& uid) {
        for (const auto& round : cup.shown.rounds)
            for (const LegendTournamentMatch& match : round)
                if (match.IsFinished() && match.winner != uid &&
                    std::find(match.ids.begin(), match.ids.end(), uid) != match.ids.end())
                    return true;
        return false;
    };
    for (size_t i = 0; i < cup.entrants.size(); ++i) {
        const Entrant& entrant = cup.entrants[i];
        if (!entrant.userId.empty() && !entrant.left && !hasLost(cup.shown.ids[i])) return true;
    }
    return false;
}

void Cups::Begin(Cup& cup)
{
    cup.shown.status = "playing";
    for (size_t size = cup.entrants.size() / 2; size >= 1; size /= 2) {
        auto& round = cup.shown.rounds.emplace_back(size);
        for (LegendTournamentMatch& match : round) match.id = "m" + engine::NewGuid();
    }
    for (size_t i = 0; i < cup.shown.ids.size(); ++i) cup.shown.rounds[0][i / 2].ids.push_back(cup.shown.ids[i]);
    BeginRound(cup, 0);
}

void Cups::BeginRound(Cup& cup, size_t round)
{
    auto& all = cup.shown.rounds[round];
    cup.nextMs = 0;
    cup.botsDoneMs.assign(all.size(), 0);
    for (LegendTournamentMatch& match : all) match.status = "playing";
    if (!cup.shown.IsCarom()) Tell(cup); // phones introduce the players when their match is announced
    Transaction transaction(database);   // a match without a cup, or the other way round, would never end
    for (size_t i = 0; i < all.size(); ++i) {
        const Entrant &first = *Find(cup, all[i].ids[0]), &second = *Find(cup, all[i].ids[1]);
        if (first.left || second.left) {
            Decide(cup, round, i, first.left ? 1 : 0);
        } else if (cup.shown.IsCarom()) {
            LayTable(cup, round, i);
        } else if (first.userId.empty() && second.userId.empty()) {
            cup.botsDoneMs[i] = After(std::uniform_real_distribution(ShortestBotMatch, LongestBotMatch)(random));
        } else {
            Match match;
            match.id = all[i].id;
            match.level = cup.shown.rank;
            match.seats = {{.userId = first.userId, .bot = first.bot}, {.userId = second.userId, .bot = second.bot}};
            match.turnSeat = match.AgainstBot() ? (first.userId.empty() ? 1 : 0) : int(random() % 2);
            match.tournamentID = cup.shown.id;
            match.tournamentCup = cup.shown.cup;
            matches.Begin(std::move(match));
        }
    }
    Save(cup);
    transaction.Commit();
}

bool Cups::Play(Cup& cup)
{
    const size_t round = RoundInPlay(cup);
    auto& all = cup.shown.rounds[round];
    if (!all.front().IsPlaying() && !all.front().IsFinished()) { // it waits for its beginning
        if (clock.Now() < cup.nextMs && HasPeople(cup)) return false;
        BeginRound(cup, round);
        return true;
    }
    bool changed = false;
    for (size_t i = 0; i < all.size(); ++i) {
        int64_t& doneMs = cup.botsDoneMs[i];
        if (doneMs == 0 || !all[i].IsPlaying()) continue;
        if (!HasPeople(cup)) doneMs = std::min(doneMs, After(AloneSeconds));
        if (clock.Now() < doneMs) continue;
        const int strength[] = {cup.shown.FindPlayer(all[i].ids[0])->rank, cup.shown.FindPlayer(all[i].ids[1])->rank};
        const int winner = std::discrete_distribution<int>(std::begin(strength), std::end(strength))(random);
        all[i].pocketed = PotLikePlayers(cup.shown.rank, winner, random);
        Decide(cup, round, i, winner);
        changed = true;
    }
    return changed;
}

void Cups::MatchOver(const Match& played)
{
    if (!cups.contains(played.tournamentID)) return;
    Change(played.tournamentID, [&](Cup& cup) {
        Transaction transaction(database);
        for (size_t round = 0; round < cup.shown.rounds.size(); ++round)
            for (size_t i = 0; i < cup.shown.rounds[round].size(); ++i) {
                LegendTournamentMatch& match = cup.shown.rounds[round][i];
                if (match.id != played.id || !match.IsPlaying()) continue;
                if (const auto table = engine::FromJson<PottedBalls>(played.table))
                    match.pocketed = {table->seat0PocketedBallNumbersV1164, table->seat1PocketedBallNumbersV1164};
                if (played.winnerSeat < 0) SendHome(cup, played);
                Decide(cup, round, i, std::max(played.winnerSeat, 0));
                Save(cup);
                transaction.Commit();
                return true;
            }
        return false;
    });
}

// Two players who each claim the match are both out, and have their fee back. The bracket goes on with an empty place.
void Cups::SendHome(Cup& cup, const Match& match)
{
    for (const Seat& seat : match.seats) {
        if (seat.userId.empty()) continue;
        accounts.Change(seat.userId, [&](Account& account) { account.coins += *cup.shown.fee; });
        for (Entrant& entrant : cup.entrants) entrant.left |= entrant.userId == seat.userId;
        current.erase(seat.userId);
    }
}

void Cups::Decide(Cup& cup, size_t round, size_t index, int winnerSeat)
{
    LegendTournamentMatch& match = cup.shown.rounds[round][index];
    match.status = "finished";
    match.winner = match.ids[size_t(winnerSeat)];
    match.watchable = false;
    if (round + 1 == cup.shown.rounds.size()) return Finish(cup);
    LegendTournamentMatch& next = cup.shown.rounds[round + 1][index / 2];
    next.ids.resize(2);
    next.ids[index % 2] = match.winner;
    if (RoundInPlay(cup) > round) cup.nextMs = After(NextRoundSeconds);
}

// Whoever left is out, prizes included.
void Cups::Finish(Cup& cup)
{
    const LegendTournamentMatch& final = cup.shown.rounds.back().front();
    cup.shown.winner = final.winner;
    cup.shown.runnerUp = final.ids[final.winner == final.ids[0] ? 1 : 0];
    cup.shown.status = "finished";
    cup.overMs = clock.Now();
    const CupPrizes prizes = Prizes(cup.shown);
    Transaction transaction(database);
    std::vector<std::string> paid;
    for (const auto& [uid, prize] : {std::pair(cup.shown.winner, prizes.first), {cup.shown.runnerUp, prizes.second}}) {
        const Entrant* entrant = Find(cup, uid);
        if (entrant->userId.empty() || entrant->left || prize == 0) continue;
        accounts.Change(entrant->userId, [prize = prize](Account& account) { account.coins += prize; });
        paid.push_back(entrant->userId);
    }
    Save(cup);
    transaction.Commit();
    for (const std::string& userId : paid) sessions.PushAccount(userId);
}

} // namespace server
