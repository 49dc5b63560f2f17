// What the server tells everybody: prices, who waits where, and which builds may play.
#include "app/required_update.h"
#include "device/level_access.h"
#include "device/remote_level_economy.h"
#include "home/waiting_badges.h"
#include "lobby/match_start.h"
#include "wire/client_policy.h"

#include <gmock/gmock.h>

TEST(ServerNews, PricesComeAsAWholeTableOrNotAtAll)
{
    using Remote = PoolLevelEconomyRemoteV6;
    using Levels = PoolLevelAccessRequirements;
    int updates = 0;
    engine::Managed listener;
    const auto listening = Remote::Updated.Subscribe(&listener, [&] { ++updates; });
    const LevelResponse table{true,
                              {{.level = 1, .entryCost = -5},
                               {.level = 3, .entryCurrency = "g", .entryCost = 7},
                               {.level = 3, .entryCost = 9, .winnerRequired = 5'000'000'000},
                               {.level = 17, .entryCost = 1}}};
    EXPECT_TRUE(Remote::ApplyJson(engine::ToJson(table)));
    EXPECT_EQ(Levels::GetEntryCoinCost(1), 0);
    EXPECT_EQ(Levels::GetEntryCoinCost(3), 9);
    EXPECT_EQ(Levels::GetWinnerRequired(3), std::numeric_limits<int>::max());
    EXPECT_EQ(Levels::GetEntryCoinCost(5), 250) << "the built-in price";
    for (const char* refused : {"", "broken", R"({"ok":true,"levels":[]})", R"({"ok":true,"levels":[{"level":17}]})",
                                R"({"ok":false,"levels":[{"level":3}]})"})
        EXPECT_FALSE(Remote::ApplyJson(refused)) << refused;
    EXPECT_EQ(Levels::GetEntryCoinCost(3), 9);
    EXPECT_EQ(updates, 1);
}

TEST(ServerNews, ALevelThatTheServerClosesLetsNobodyIn)
{
    PoolLevelAccessRequirements::SetCoinBalance(1000, false);
    for (const bool enabled : {false, true}) {
        const LevelResponse table{true, {{.level = 1, .enabled = enabled}}};
        ASSERT_TRUE(PoolLevelEconomyRemoteV6::ApplyJson(engine::ToJson(table)));
        EXPECT_EQ(WhyNoPaidMatch(1), enabled ? "" : "Level locked");
    }
}

TEST(ServerNews, WaitingPlayersAreNeverThoseOfYesterday)
{
    using Badges = VRXLobbyWaitingBadgesV1;
    using testing::ElementsAre;
    Badges::ApplyPush("0,18,nobody, 5 ,17", 100);
    EXPECT_THAT(Badges::Waiting(), ElementsAre(5, 17));
    Badges::Apply(R"({"serverTime":99,"levels":{"4":1}})"); // it was long on its way
    EXPECT_THAT(Badges::Waiting(), ElementsAre(5, 17));
    Badges::Apply(R"({"serverTime":100,"levels":{"4":1,"11":0}})");
    EXPECT_THAT(Badges::Waiting(), ElementsAre(4));
    Badges::Apply(R"({"serverTime":200})");
    EXPECT_THAT(Badges::Waiting(), ElementsAre(4));
    Badges::ApplyPush("", 0);
    EXPECT_TRUE(Badges::Waiting().empty());
}

TEST(ServerNews, OldBuildsAreRefused)
{
    const std::string mine(32, 'a'), other(32, 'b');
    ClientPolicy policy{.ok = true, .enabled = true, .allowedBuilds = {.android = other}};
    const auto refuses = [&](const std::string& build) {
        return VRXRequiredUpdateV204::RefusesBuild(engine::ToJson(policy), build);
    };
    EXPECT_TRUE(refuses(mine));
    EXPECT_FALSE(refuses(other));
    policy.androidTestBuilds = {mine, "unpublished"};
    EXPECT_FALSE(refuses(mine));
    EXPECT_TRUE(refuses("unpublished")) << "nobody has tested it";
    policy.enabled = false;
    EXPECT_FALSE(refuses("unpublished"));
    policy = {.ok = true, .enabled = true};
    EXPECT_FALSE(refuses(mine)) << "it names no build at all";
    policy.allowedBuilds.windows = other;
    EXPECT_TRUE(refuses(mine)) << "it names none for phones";
    EXPECT_FALSE(VRXRequiredUpdateV204::RefusesBuild("<html>", mine));
}
