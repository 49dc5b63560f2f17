#include "device/account_session.h"
#include "engine/storage/preferences.h"
#include "game/signed_in.h"
#include "home/top_players/friends.h"
#include "home/top_players/ranking.h"
#include "home/top_players/window.h"

#include <set>

class Ranking : public RunningEngine {};

TEST_F(Ranking, CountsAreShortAndPeriodsEndAtMidnight)
{
    for (const auto& [count, text] : std::initializer_list<std::pair<int64_t, const char*>>{
             {-5, "0"}, {999, "999"}, {1000, "1.0K"}, {1250, "1.3K"}, {999'999, "1000.0K"}, {2'500'000, "2.5M"}})
        EXPECT_EQ(ranking::ShortCount(count), text);

    constexpr double Day = 86'400, Thursday = 3000 * 7 * Day;
    EXPECT_EQ(ranking::TimeLeft("weekly", Thursday), "168:00:00");
    EXPECT_EQ(ranking::TimeLeft("weekly", Thursday - 0.5), "00:00:01");
    EXPECT_EQ(ranking::TimeLeft("daily", Thursday + Day / 2 + 61), "11:58:59");
}

TEST_F(Ranking, EachTabPicksItsPlayersAndNumbersThemAnew)
{
    engine::Preferences::SetString("VRX_FIREBASE_UID", "me");
    engine::Preferences::SetString("VRK_PROFILE_COUNTRY_CODE", "fr");
    engine::Preferences::SetString("VRX.TopPlayers.FriendIds.V1", "x|Pal");
    const std::vector<LeaderboardRowV86> world{{"a", "Zoe", "Egypt", 3, 50},
                                               {"pal", "adam", "USA", 3, 70},
                                               {"b", "Bob", "France", 3, 70},
                                               {"me", "I", "FR", 3, 10}};
    const auto names = [&](ranking::Tab tab) {
        std::string all;
        for (const auto& row : ranking::Shown(world, tab)) all += row.displayName + " ";
        return all;
    };
    EXPECT_EQ(names(ranking::Tab::World), "adam Bob Zoe I ");
    EXPECT_EQ(names(ranking::Tab::Country), "Bob I ");
    EXPECT_EQ(names(ranking::Tab::Friends), "adam I ");
}

TEST_F(Ranking, FriendsAreWhoTheyWereNamedWhateverTheLetters)
{
    using Friends = PoolTopPlayersFriendServiceV114W;
    engine::Preferences::SetString("VRX_FIREBASE_UID", "me");
    Friends::SetAcceptedFriendIds({"b", "  A ", "", "a"});
    EXPECT_EQ(engine::Preferences::GetString("VRX.TopPlayers.FriendIds.V1"), "A|b");

    std::string told;
    engine::Managed listener;
    const auto network = Friends::NetworkActionRequested.Subscribe(
        &listener, [&](const auto& action, const auto& id) { told += action + id + " "; });
    for (const char* who : {"ME", " ", "a"}) Friends::SendRequest(who); // himself, nobody, a friend already
    EXPECT_EQ(told, "");
    Friends::ReceiveIncomingRequest("c");
    EXPECT_EQ(Friends::GetRelationship("C"), Friends::Relationship::IncomingPending);
    Friends::AcceptIncoming("c");
    Friends::RemoveFriend("a");
    EXPECT_TRUE(Friends::IsFriend("c"));
    EXPECT_FALSE(Friends::IsFriend("a"));
    EXPECT_EQ(told, "acceptc removea ");
}

class RankingOfServer : public SignedIn {};

TEST_F(RankingOfServer, IsNotCalledEmptyWhileItIsOnItsWay)
{
    Connect();
    server.Hold(true);
    TopPlayersWindow::Open();
    std::set<std::string> said;
    const auto hear = [&] { said.insert(engine::FindObject("VRX NOBODY")->Get<ui::Text>()->Value()); };
    for (int frame = 0; frame < 60; ++frame) {
        engine->Step();
        hear();
    }
    server.Hold(false);
    EXPECT_TRUE(Until([&] {
        hear();
        return bool(engine::FindObject("VRX RANK CARD V2 1"));
    }));
    EXPECT_EQ(said, (std::set<std::string>{"", "Loading..."}));
}

TEST_F(RankingOfServer, BeginsAtItsFirstPageWhateverIsChosen)
{
    Connect();
    TopPlayersWindow::Open();
    const auto shows = [](int rank) { return bool(engine::FindObject("VRX RANK CARD V2 " + std::to_string(rank))); };
    const auto tap = [](const char* name) { ui::EventSystem::Click(*engine::FindObject(name)); };
    ASSERT_TRUE(Until([&] { return shows(5); }));
    for (const char* choice : {"VRX TAB World", "VRX SORT ALL-TIME"}) { // as before
        tap("VRX NEXT PAGE V2");
        ASSERT_TRUE(Until([&] { return shows(6); }));
        tap(choice);
        EXPECT_TRUE(Until([&] { return shows(1); })) << choice;
    }
}
