// What the machine does to the server: whatever cannot be written has not happened, and the next try goes through.
#include "engine/data/clock.h"
#include "server/tournament_player.h"
#include "wire/league.h"
#include "wire/rematch.h"

class ServerTrouble : public TournamentTest {
protected:
    std::optional<LockedDatabase> locked;
};

TEST_F(ServerTrouble, ASecondLinkThatCannotBeWelcomedLeavesTheFirstInPlace)
{
    ann.Enter("Ann");
    const auto ticket = engine::FromJson<WsTicketResponseV85>(ann.Post("/ws-ticket"));
    DirectPlayer again(rooms); // the same phone in another network
    again.account = ann.account;
    again.Connect();
    PoolOnlinePacket auth = Player::Packet("auth"), hello = Player::Packet("hello");
    auth.ticket = ticket->ticket;
    again.Send(auth);
    hello.authToken = ann.account.idToken;
    hello.deviceId = ann.device;
    locked.emplace(rooms);
    again.Send(hello);
    EXPECT_TRUE(again.IsClosed()) << "it comes back by itself";
    EXPECT_FALSE(ann.IsClosed());
    ann.Cut();
    locked.reset();
    rooms.server->sessions.PushAccount(ann.account.userId); // to nobody
    EXPECT_EQ(again.Hello().coins, 1000);
}

TEST_F(ServerTrouble, ACupIsLeftOnceHoweverOftenThePlayerTaps)
{
    ann.Enter("Ann");
    const std::string id = Ask<LegendTournamentCup>(ann, "joinTournament", {.cup = "super8"}).id;
    const auto leave = [&] { return Ask<Failure>(ann, "leaveTournament", {.tournamentID = id}).error; };
    locked.emplace(rooms);
    for (int tap = 0; tap < 2; ++tap) EXPECT_EQ(leave(), "Game account service is unavailable. Please try again.");
    locked.reset();
    for (int tap = 0; tap < 2; ++tap) EXPECT_EQ(leave(), "");
    EXPECT_EQ(Coins(ann), 1000);
}

TEST_F(ServerTrouble, AMatchThatCannotBeWrittenBeginsLaterAndCostsOnce)
{
    for (DirectPlayer* player : {&ann, &ben}) {
        player->Enter(player == &ann ? "Ann" : "Ben");
        Ask<WeeklyLeague>(*player, "joinWeeklyLeague");
    }
    locked.emplace(rooms);
    rooms.Pass(2);
    EXPECT_TRUE(ann.Everything().size() < 4 && !Ask<WeeklyLeague>(ann, "getWeeklyLeague").playing);
    locked.reset();
    rooms.Pass(2);
    EXPECT_EQ(ann.Await("statusMatch", "getInfo").opponentId, ben.publicId);
    EXPECT_EQ(Coins(ann) + Coins(ben), 2 * 990);
}

// Each of these is said once.
TEST_F(ServerTrouble, WhatCannotBeWrittenAtOnceIsNotForgotten)
{
    ann.Enter("rich Ann");
    ben.Enter("rich Ben");
    locked.emplace(rooms);
    ann.Search(5);
    ben.Search(5);
    ben.Send("cancelMatch");
    locked.reset();
    rooms.Pass(3);
    EXPECT_EQ(ben.Everything().back().status, "cancelled") << "no match comes after that";

    ben.Search(5);
    for (DirectPlayer* player : {&ann, &ben}) player->TakeSeat(player->Await("statusMatch", "getInfo"));
    for (DirectPlayer* player : {&ann, &ben}) player->Send("ready");
    PoolOnlinePacket giveUp = Player::Packet("gameWin");
    giveUp.giveup = true;
    locked.emplace(rooms);
    ann.Send(giveUp);
    locked.reset();
    rooms.Pass(2);
    EXPECT_EQ(ben.Await("statusMatch", "endMatch").winnerSeat, ben.match.seat);

    const auto invite = [&](Player& player) {
        return Ask<RematchAnswer>(player, "requestFriendlyRematch", {.sourceMatchId = ann.match.matchId}).status;
    };
    EXPECT_EQ(invite(ann), "waiting");
    locked.emplace(rooms);
    EXPECT_EQ(invite(ben), "");
    locked.reset();
    EXPECT_EQ(invite(ben), "accepted") << "the invitation still stands";
    EXPECT_EQ(ann.Await("statusMatch", "getInfo").mode, "friendlyRematch");
}

// A phone takes the next answered ping for a yes.
TEST_F(ServerTrouble, WhatAPlayerShowsOfHimselfIsAskedForAgain)
{
    ann.Enter("Ann");
    locked.emplace(rooms);
    for (const char* look : {"cueUpdate", "tablePrintUpdate", "avatarUpdate", "facebookProfileUpdate"}) {
        ann.Send(look);
        EXPECT_EQ(ann.Await("tellAgain").status, look);
    }
}

// Whoever waits for a moment waits no longer than he would have without that.
TEST_F(ServerTrouble, AClockThatWasAheadHoldsNothingUpOnceItIsRight)
{
    constexpr int64_t Year = 365 * engine::DayMs;
    ann.Enter("Ann");
    ben.Enter("Ben");
    const auto take = [&](const std::string& what, const std::string& id) {
        const std::string answer =
            ann.Post("/api/game/" + what, R"({"requestId":")" + id + R"(","game":"slots","bet":10})");
        return answer.find(R"("ok":true)") != answer.npos;
    };
    ann.Ask({"GET", "/api/game/royal-pass/status", ann.account.idToken, ""});
    Ask<LegendTournamentCup>(ben, "joinTournament", {.cup = "super8"});
    for (const int64_t ahead : {Year, int64_t(0)}) {
        rooms.aheadMs = ahead;
        rooms.Pass(2);
        const std::string id = std::to_string(ahead);
        for (const char* what : {"free-coins/claim", "daily-spin/spin", "slotsSpinV2"})
            EXPECT_TRUE(take(what, id)) << what << " " << ahead;
        EXPECT_FALSE(take("free-coins/claim", id + "again"));
        ann.Ask({"GET", "/api/game/royal-pass/status", ann.account.idToken, ""});
    }
    rooms.Restart();
    for (DirectPlayer* player : {&ann, &ben}) player->Hello();
    rooms.Pass(20);
    EXPECT_EQ(Ask<LegendTournamentCatalog>(ben, "getTournaments").current->status, "playing");
    EXPECT_LE(rooms.server->accounts.FindName("Ann")->pass.beganMs, rooms.now);

    WeeklyLeague league = Ask<WeeklyLeague>(ann, "joinWeeklyLeague");
    EXPECT_LE(league.endsAt, rooms.now + 7 * engine::DayMs);
    rooms.aheadMs = Year;
    rooms.Pass(1);
    rooms.aheadMs = 0;
    rooms.Pass(6);
    EXPECT_TRUE(Ask<WeeklyLeague>(ann, "getWeeklyLeague").playing);
}
