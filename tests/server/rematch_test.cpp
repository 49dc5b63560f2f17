// Free rematches, as the server arranges them.
#include "server/tournament_player.h"
#include "wire/rematch.h"

class ServerRematches : public TournamentTest {
protected:
    // The id of a finished match.
    std::string Play(bool againstBot)
    {
        ann.Search(1);
        if (againstBot)
            ann.Send("playBot");
        else
            ben.Search(1);
        for (DirectPlayer* player : {&ann, &ben}) {
            if (player == &ben && againstBot) continue;
            player->TakeSeat(player->Await("statusMatch", "getInfo"));
            player->Send("ready");
        }
        ann.Await("startMatch");
        PoolOnlinePacket end = Player::Packet("gameWin");
        end.giveup = true;
        end.reason = "GIVE UP";
        ann.Send(end);
        return ann.match.matchId;
    }
    RematchAnswer Invite(Player& player, const std::string& matchId)
    {
        return Ask<RematchAnswer>(player, "requestFriendlyRematch", {.sourceMatchId = matchId});
    }
    std::string Refusal(Player& player, const std::string& matchId)
    {
        return Ask<Failure>(player, "requestFriendlyRematch", {.sourceMatchId = matchId}).error;
    }
    std::string Heard(Player& player) // the state of an invitation
    {
        while (const auto text = player.Read())
            if (text->find("friendlyRematchStatus") != text->npos)
                return engine::FromJson<Told<RematchAnswer>>(*text)->data.status;
        return "";
    }
};

TEST_F(ServerRematches, ABotPlaysAgainAndNothingIsPaid)
{
    ann.Enter("Ann");
    const std::string id = Play(true);
    const int64_t coins = Coins(ann);
    EXPECT_EQ(Invite(ann, id).status, "accepted");
    rooms.Pass(1);
    const PoolOnlinePacket found = ann.Await("statusMatch", "getInfo");
    EXPECT_TRUE(found.friendMode);
    ann.TakeSeat(found);
    ann.Send("ready");
    ann.Await("startMatch");
    ann.Stroke(0, "s", "");
    rooms.Pass(3);
    ann.Win(ann.match.seat);
    const PoolOnlinePacket account = ann.Hello();
    EXPECT_EQ(account.coins, coins);
    EXPECT_EQ(account.matchesWon, 0) << "it counts for nothing";
}

TEST_F(ServerRematches, TheOtherPlayerDecides)
{
    ann.Enter("Ann");
    ben.Enter("Ben");
    const std::string id = Play(false);

    RematchAnswer invitation = Invite(ann, id);
    EXPECT_EQ(invitation.status, "waiting");
    Ask<Failure>(ben, "respondFriendlyRematch", {.id = invitation.id, .accept = false});
    EXPECT_EQ(Heard(ann), "declined");

    invitation = Invite(ann, id);
    rooms.Pass(31);
    EXPECT_EQ(Heard(ann), "expired");
    EXPECT_NE(Ask<Failure>(ben, "respondFriendlyRematch", {.id = invitation.id, .accept = true}).error, "");

    Invite(ann, id);
    EXPECT_EQ(Invite(ben, id).status, "accepted") << "both want it";
    EXPECT_EQ(ann.Await("statusMatch", "getInfo").mode, "friendlyRematch");
    EXPECT_EQ(Refusal(ann, id), "You are busy.");
}

TEST_F(ServerRematches, NeedBothPlayers)
{
    ann.Enter("Ann");
    ben.Enter("Ben");
    const std::string id = Play(false);
    EXPECT_NE(Refusal(ann, "another"), "");
    Ask<Failure>(ben, "joinWeeklyLeague");
    EXPECT_EQ(Refusal(ann, id), "The opponent is busy.");
    ben.Cut();
    EXPECT_EQ(Refusal(ann, id), "The opponent is offline.");
}

TEST_F(ServerRematches, WhoeverHasDeclinedHasHisPeace)
{
    ann.Enter("Ann");
    ben.Enter("Ben");
    const std::string id = Play(false);
    for (int i = 0; i < 30; ++i) {
        const RematchAnswer invitation = Invite(ann, id);
        Ask<Failure>(i % 2 ? ann : ben, i % 2 ? "cancelFriendlyRematch" : "respondFriendlyRematch",
                     {.id = invitation.id});
    }
    EXPECT_EQ(Refusal(ann, id), "The match has expired.");
}
