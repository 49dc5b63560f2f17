// The verdict, given once and repeated unchanged, and the money that follows from it.
#include "Online/wire/level_economy.h"
#include "engine/data/text.h"
#include "server/matches/matches.h"
#include "server/rankings/rankings.h"
#include "server/rewards/royal_pass.h"
#include "server/sessions/account_message.h"

#include <algorithm>

namespace server {

namespace {

constexpr size_t LongestReason = 100;
constexpr double RefereeSeconds = 1.5;

// The phone credits the prize itself when it shows the result, and every account message replaces its balances: one
// that came first would be topped by the prize. A result may wait for the balls to rest, after a quit for minutes.
constexpr double ReceiptSeconds = 2, BalanceSeconds = 25, BalanceAfterQuitSeconds = 125;

// The fields of a table that tell how the two seats did.
struct Scores {
    int playerScore = 0, opponentScore = 0; // of seat 0 and of seat 1, whoever wrote them
    int playerPottedBalls = 0, opponentPottedBalls = 0, playerSuccessfulShots = 0, opponentSuccessfulShots = 0;
    RECORD(Scores, playerScore, opponentScore, playerPottedBalls, opponentPottedBalls, playerSuccessfulShots,
           opponentSuccessfulShots)
};

void NoteForPass(Account& account, const Match& match, int seat, const Scores& scores)
{
    const auto note = [&](RoyalPass::Deed deed, int times) { RoyalPass::Note(account, deed, times, match.endedMs); };
    note(RoyalPass::Deed::Match, 1);
    note(RoyalPass::Deed::MatchWithPerson, !match.AgainstBot());
    note(RoyalPass::Deed::Win, match.winnerSeat == seat);
    note(RoyalPass::Deed::PottedInMatch, seat == 0 ? scores.playerPottedBalls : scores.opponentPottedBalls);
    note(RoyalPass::Deed::LegalShots, seat == 0 ? scores.playerSuccessfulShots : scores.opponentSuccessfulShots);
    note(RoyalPass::Deed::ShopCue, account.selectedCue != account.ownedCues.front()); // the first one was given
}

// Every reason that a phone takes for a quit: the winner may then finish his own turn.
bool IsQuit(const std::string& reason)
{
    const std::string upper = engine::ToUpper(reason);
    const auto holds = [&](const char* word) { return upper.find(word) != upper.npos; };
    return holds("GIVE") || holds("LEAVE") || holds("LEFT") || holds("DISCONN") || holds("FORFEIT") || holds("QUIT") ||
           holds("ABANDON") || holds("SURRENDER");
}

PoolOnlinePacket Receipt(const Match& match, int seat)
{
    PoolOnlinePacket packet;
    packet.type = "walletSettled";
    packet.hasSettlementReceiptV1 = true;
    packet.matchId = match.id;
    if (!match.seats[size_t(seat)].paid) {
        packet.result = "VOID";
        packet.message = "The match ended before it began. No entry fee was taken.";
    } else if (match.winnerSeat == seat) {
        packet.result = "WIN";
        packet.settlementNetDeltaV1 = match.winnerCoins - match.entryCost;
        packet.winnerCoinsAwarded = match.winnerCoins;
    } else {
        packet.result = "LOSS";
        packet.settlementNetDeltaV1 = -match.entryCost;
    }
    return packet;
}

} // namespace

void Matches::GameWin(const std::string& userId, const PoolOnlinePacket& packet)
{
    const auto sender = FindSender(userId, packet);
    if (!sender) {
        // Asked again, because the answer got lost.
        const auto match = FindEnded(packet.matchId);
        if (match && match->SeatOf(userId) >= 0) SendVerdict(userId, *match);
        return;
    }
    Match& match = sender->live.match;
    if (packet.giveup) {
        End(sender->live, 1 - sender->seat, packet.reason,
            packet.reason == "MATCH FOUND CANCEL" ? "foundMatchForfeit" : "");
        return;
    }
    if (!match.started || packet.winnerSeat < 0 || packet.winnerSeat > 1) return;
    const bool referee = match.AgainstBot() || match.turnSeat == sender->seat;
    if (referee) {
        if (!packet.stateJson.empty()) match.table = packet.stateJson;
        End(sender->live, packet.winnerSeat, packet.reason);
    } else if (match.IsOfTournament()) {
        // Whoever watches the deciding stroke may tell it, in case the shooter no longer can.
        clock.In(RefereeSeconds,
                 [this, id = match.id, turn = sender->live.turn, winner = packet.winnerSeat, reason = packet.reason] {
                     Live* now = FindLive(id);
                     if (now && now->turn == turn) End(*now, winner, reason);
                 });
    }
}

void Matches::Abandon(const std::string& userId)
{
    Live* of = LiveOf(userId);
    if (!of) return;
    const int other = 1 - of->match.SeatOf(userId);
    if (of->match.started)
        End(*of, other, "DISCONNECT");
    else
        End(*of, other, "MATCH FOUND CANCEL", "foundMatchForfeit");
}

void Matches::EndInFavourOf(const std::string& userId)
{
    if (Live* of = LiveOf(userId)) End(*of, of->match.SeatOf(userId), "FINISHED");
}

void Matches::End(Live& room, int winnerSeat, const std::string& reason, const std::string& mode)
{
    Match match = room.match;
    match.winnerSeat = winnerSeat;
    match.reason = engine::CutUtf16(reason, LongestReason);
    match.endMode = mode;
    match.endedMs = clock.Now();
    Settle(match);

    for (const Seat& seat : match.seats) seated.erase(seat.userId);
    live.erase(match.id);
    const double balanceIn = IsQuit(reason) ? BalanceAfterQuitSeconds : BalanceSeconds;
    for (const Seat& seat : match.seats) {
        if (seat.userId.empty()) continue;
        SendVerdict(seat.userId, match);
        clock.In(balanceIn, [this, userId = seat.userId] { sessions.PushAccount(userId); });
    }
    if (match.IsOfTournament()) tournamentMatchOver(match);
}

// A league match that never began counts for nobody.
void Matches::GiveLeagueFeesBack(Match& match)
{
    for (Seat& seat : match.seats) {
        if (!seat.userId.empty())
            accounts.Change(seat.userId, [&](Account& account) { account.coins += match.entryCost; });
        seat.paid = false;
    }
}

void Matches::Settle(Match& match)
{
    const int winnerPoints = match.IsOfLeague() ? 0 : economy.Of(match.level).winnerPoints;
    const auto scores = engine::FromJson<Scores>(match.table);
    Transaction transaction(database);
    if (match.IsOfLeague() && match.started) leagueMatchSettles(match);
    if (match.IsOfLeague() && !match.started) GiveLeagueFeesBack(match);
    for (int seat = 0; seat < 2; ++seat) {
        const std::string& userId = match.seats[size_t(seat)].userId;
        if (userId.empty() || !match.IsSettledHere()) continue;
        if (match.seats[size_t(seat)].paid && match.winnerSeat == seat)
            Rankings::NoteGain(database, userId, match.endedMs, winnerPoints);
        if (match.seats[size_t(seat)].paid)
            accounts.Change(userId, [&](Account& account) {
                if (scores)
                    account.bestScore =
                        std::max(account.bestScore, seat == 0 ? scores->playerScore : scores->opponentScore);
                NoteForPass(account, match, seat, scores ? *scores : Scores{});
                if (match.winnerSeat != seat) {
                    ++account.matchesLost;
                    return;
                }
                ++account.matchesWon;
                account.coins += match.winnerCoins;
                account.winner += winnerPoints;
            });
        database.Run("INSERT INTO receipts (user_id, match_id, packet) VALUES (?1, ?2, ?3)", userId, match.id,
                     ToShortJson(Receipt(match, seat)));
    }
    Save(match);
    transaction.Commit();
}

void Matches::SendVerdict(const std::string& userId, const Match& match)
{
    PoolOnlinePacket packet = MatchPacket(match, "statusMatch");
    packet.status = "endMatch";
    packet.winnerSeat = packet.winnerID = match.winnerSeat;
    packet.reason = match.reason;
    packet.mode = match.endMode;
    packet.stateJson = match.table;
    sessions.Send(userId, std::move(packet));
    clock.In(ReceiptSeconds, [this, userId] { SendReceipts(userId); });
}

void Matches::SendReceipts(const std::string& userId)
{
    if (!sessions.IsOnline(userId) || IsBookingFee(userId)) return;
    std::vector<PoolOnlinePacket> receipts;
    for (auto rows = database.Select("SELECT packet FROM receipts WHERE user_id = ?1", userId); rows.Next();)
        if (auto packet = engine::FromJson<PoolOnlinePacket>(rows.Text(0))) receipts.push_back(std::move(*packet));
    if (receipts.empty()) return;
    const auto account = accounts.Find(userId);
    for (PoolOnlinePacket& receipt : receipts) {
        PoolOnlinePacket packet = DescribeAccount(*account);
        packet.type = receipt.type;
        packet.hasSettlementReceiptV1 = true;
        packet.matchId = receipt.matchId;
        packet.result = receipt.result;
        packet.message = receipt.message;
        packet.settlementNetDeltaV1 = receipt.settlementNetDeltaV1;
        packet.winnerCoinsAwarded = receipt.winnerCoinsAwarded;
        sessions.SendAccount(userId, packet);
    }
    database.Run("DELETE FROM receipts WHERE user_id = ?1", userId);
}

} // namespace server
