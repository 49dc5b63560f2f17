// What the machine does to the server: whatever cannot be written has not happened, and the next try goes through.
#include "server/tournament_player.h"
#include "wire/league.h"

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
    for (int tap = 0; tap < 2; ++tap) EXPECT_EQ(leave(), "Please try again.");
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
