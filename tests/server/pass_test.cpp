// The seven-day pass: matches fill its missions, and each day is paid once.
#include "server/player.h"
#include "wire/royal_pass.h"

#include <gmock/gmock.h>

namespace {

class Pass : public testing::Test {
protected:
    void SetUp() override { ann.Enter("Ann"); }

    RoyalPassStatus Status()
    {
        return *engine::FromJson<RoyalPassStatus>(
            ann.Ask({"GET", "/api/game/royal-pass/status", ann.account.idToken, ""}).body);
    }
    RoyalPassClaim Claim(int day)
    {
        return *engine::FromJson<RoyalPassClaim>(
            ann.Post("/api/game/royal-pass/claim", engine::ToJson(RoyalPassClaimRequest{day})));
    }
    void WinAgainstBot(const std::string& table)
    {
        ann.Search(1);
        ann.Await("queueStatus", "waiting");
        ann.Send("playBot");
        ann.TakeSeat(ann.Await("statusMatch", "getInfo"));
        ann.Send("ready");
        ann.Await("startMatch");
        PoolOnlinePacket hello = Player::Packet("msg");
        hello.message = "¡Hola!"; // to Argentinians
        ann.Send(hello);
        ann.Stroke(0, "s", table);
        rooms.Pass(3);
        ann.Win(0);
        rooms.Pass(30);
        ann.Everything();
    }

    Rooms rooms;
    DirectPlayer ann{rooms};
};

constexpr const char* Table = R"({"turnSeat":0,"playerPottedBalls":6,"playerSuccessfulShots":4})";

} // namespace

TEST_F(Pass, MissionsOfTheDaysThatHaveComeAreFilledAndPaidOnce)
{
    EXPECT_EQ(Status().today, 1);
    EXPECT_FALSE(Claim(1).ok);
    WinAgainstBot(Table);
    EXPECT_EQ(Status().days[0].missions[0].progress, 1);
    WinAgainstBot(Table);
    const RoyalPassStatus status = Status();
    EXPECT_TRUE(status.days[0].canClaim);
    EXPECT_EQ(status.days[1].missions[0].progress, 0); // tomorrow's

    const int64_t before = ann.coins;
    EXPECT_EQ(Claim(1).coinsAfter, before + 100);
    EXPECT_FALSE(Claim(1).ok);
    EXPECT_EQ(Claim(1).coinsAfter, before + 100);
    EXPECT_TRUE(Status().days[0].claimed);
    for (const int nonsense : {0, -1, 8}) EXPECT_FALSE(Claim(nonsense).ok);
}

TEST_F(Pass, TheLastDayWaitsForTheOneBeforeAndBringsACue)
{
    Status();
    rooms.now += 6 * 24 * 3'600'000LL;
    ann.Enter("Ann");
    EXPECT_TRUE(Status().days[6].locked);
    for (int match = 0; match < 3; ++match) WinAgainstBot(Table);
    EXPECT_FALSE(Status().days[6].locked);
    EXPECT_EQ(Claim(7).itemResult, "granted");
    EXPECT_THAT(ann.Await("accountLiveUpdate").inventoryCsv, testing::HasSubstr("cue_midnight"));
    rooms.now += 24 * 3'600'000LL;
    ann.Enter("Ann");
    EXPECT_EQ(Status().today, 1); // a new week
    EXPECT_FALSE(Status().days[6].claimed);
}

TEST_F(Pass, OnlyTestPlayersHaveAnotherOne)
{
    const auto tierOf = [&](const char* name) {
        ann.Enter(name);
        const RoyalPassStatus status = Status();
        return status.hasPass ? status.tier : "none";
    };
    rooms.server->accounts.Enter("nopass"); // as by any other sign-in
    EXPECT_EQ(tierOf("nopass"), "basic") << "by his name alone";
    EXPECT_EQ(tierOf("premium"), "premium");

    rooms.server.reset();
    { // as an earlier server has left them
        server::Database file(rooms.data + "/server.db");
        file.Run("UPDATE accounts SET record = json_remove(record, '$.passTier')");
        file.Run("PRAGMA user_version = 3");
    }
    rooms.Restart();
    for (const auto& [name, tier] : {std::pair("nopass", "none"), {"premium", "premium"}, {"Ann", "basic"}})
        EXPECT_EQ(tierOf(name), tier) << name;
}
