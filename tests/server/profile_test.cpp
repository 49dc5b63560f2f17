// What a player tells of himself: how it travels, what his account keeps of it, and what the other one is shown.
#include "server/two_at_table.h"

#include "server/accounts/account.h"

#include <gmock/gmock.h>

TEST(Profile, TravelsAndIsStoredUnderTheNamesThatPhonesAndServersKnow)
{
    PoolOnlinePacket packet;
    packet.type = "statusMatch";
    packet.profile.country = "Japan";
    packet.opponent = {"Kuwait", "7"};
    const std::string text = ToShortJson(packet);
    EXPECT_EQ(text, R"({"type":"statusMatch","country":"Japan","opponentCountry":"Kuwait","opponentFacebookId":"7"})");
    EXPECT_EQ(ToShortJson(*engine::FromJson<PoolOnlinePacket>(text)), text);

    const auto stored = engine::FromJson<server::Account>(R"({"userId":"u","country":"Japan","facebookId":"7"})");
    EXPECT_EQ(stored->profile.country, "Japan");
    EXPECT_EQ(stored->profile.facebookId, "7");
    EXPECT_THAT(engine::ToJson(*stored), testing::HasSubstr(R"("country":"Japan","facebookId":"7")"));
}

TEST_F(ServerRooms, AnAccountKeepsWhatItsPlayerTellsUntilHeTakesItBack)
{
    ann.Enter("Ann");
    PoolOnlinePacket hello = Player::Packet("hello");
    hello.authToken = ann.account.idToken;
    const struct {
        const char *country, *facebookId, *keptCountry, *keptId;
    } Cases[] = {{"Japan", "123", "Japan", "123"},
                 {"", "", "Japan", "123"}, // a new device knows neither
                 {" \n", "12a", "Japan", "123"},
                 {"Ku\nwait", "00", "Ku wait", "123"},
                 {"", PlayerProfile::TakenBack, "Ku wait", ""}};
    for (const auto& [country, facebookId, keptCountry, keptId] : Cases) {
        hello.profile = {country, facebookId};
        ann.Send(hello);
        const PoolOnlinePacket welcome = ann.Await("helloAck");
        EXPECT_EQ(welcome.profile.country, keptCountry) << country;
        EXPECT_EQ(welcome.profile.facebookId, keptId) << facebookId;
    }
}

TEST_F(ServerRooms, TheOpponentIsShownTheProfileAndItsChanges)
{
    Start(5);
    EXPECT_EQ(ann.match.opponent.country, "Germany");
    PoolOnlinePacket change = Player::Packet("facebookProfileUpdate");
    for (const char* id : {"123", ""}) {
        change.profile.facebookId = id;
        ben.Send(change);
        const PoolOnlinePacket shown = ann.Await("opponentFacebookProfileUpdate");
        EXPECT_EQ(shown.opponent.facebookId, id);
        EXPECT_EQ(shown.opponent.country, "Germany") << "not told anew, and still so";
        rooms.Pass(1);
    }
}
