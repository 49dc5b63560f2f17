// Gifts for account levels: each is paid once, however often the player looks and whatever his coins do meanwhile.
#include "server/player.h"
#include "wire/level_rewards.h"

#include <gmock/gmock.h>

namespace {

class LevelGifts : public testing::Test {
protected:
    void SetUp() override { ann.Enter("Ann"); }
    LevelRewardsStatus Look()
    {
        return *engine::FromJson<LevelRewardsStatus>(
            ann.Ask({"GET", "/api/game/level-rewards/status", ann.account.idToken, ""}).body);
    }
    server::Account Now() { return *rooms.server->accounts.FindName("Ann"); }
    void Have(int64_t winner, int64_t coins)
    {
        rooms.server->accounts.Change(Now().userId, [&](server::Account& a) { a.winner = winner, a.coins = coins; });
    }

    Rooms rooms;
    DirectPlayer ann{rooms};
};

} // namespace

TEST_F(LevelGifts, AreGivenOnceForEachLevelThatIsReached)
{
    const int64_t before = Now().coins;
    const auto first = Look();
    ASSERT_TRUE(first.ok);
    int64_t owed = 0;
    for (const LevelReward& reward : first.rewards) {
        EXPECT_EQ(reward.received, reward.level <= first.level) << reward.level;
        if (reward.received) owed += reward.coins;
    }
    ASSERT_GT(owed, 0) << "a new account has reached something";
    EXPECT_EQ(Now().coins, before + owed);

    Look();
    EXPECT_EQ(Now().coins, before + owed) << "he looked again";

    Have(50, 0);
    EXPECT_LT(Look().level, first.level) << "spent coins cost levels";
    Have(50, before);
    Look();
    EXPECT_EQ(Now().coins, before) << "the same level came back";

    Have(1'000'000, 5'000'000);
    EXPECT_GE(Look().level, 16);
    EXPECT_THAT(Now().ownedCues, testing::IsSupersetOf({"cue_star", "cue_heart3"}));
}
