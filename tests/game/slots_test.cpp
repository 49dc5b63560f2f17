// The slot machines: which bets are offered, and which answers are believed.
#include "device/wallet.h"
#include "rewards/slots/bets.h"
#include "rewards/slots/reels.h"
#include "wire/reward_codec.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(SlotBets, RiseInRoundStepsWithinTheRules)
{
    const RemoteSlotsBet builtIn = RemoteSlotsConfig::BuiltIn().bet;
    EXPECT_EQ(BetLadder(builtIn).size(), 28u);
    EXPECT_THAT(BetLadder({25, 60, 0, 25}), ElementsAre(25, 50));
    EXPECT_THAT(BetLadder({7, 30, 15, 5}), ElementsAre(10, 15, 30));
    EXPECT_THAT(BetLadder({10, 300'000, 10, 100'000}, 250'000), ElementsAre(100'000, 200'000, 300'000));
    EXPECT_EQ(NearestBet({50, 100}, 75), 50);
}

TEST(SlotAnswers, AreBelievedOnlyWhole)
{
    const SlotSpinRequest request{10, "slots_golden", "id"};
    ServerSpinAnswer good{true, "id", "slots_golden", "GOLD", 10, 20, 100, 90, SlotGrid(9, 8)};
    good.config = RemoteSlotsConfig::BuiltIn();
    EXPECT_TRUE(good.Answers(request));
    const std::function<void(ServerSpinAnswer&)> Faults[] = {
        [](auto& a) { a.spinId = "other"; },
        [](auto& a) { a.currency = "COINS"; },
        [](auto& a) { a.bet = 20; },
        [](auto& a) { a.grid.pop_back(); },
        [](auto& a) { a.grid[4] = 9; },
        [](auto& a) { a.balance = -1; },
        [](auto& a) { a.payout = 500'001; },
        [](auto& a) { a.config.reset(); },
        [](auto& a) { a.config->bet.min = 0; },
        [](auto& a) { a.config->symbols.pop_back(); },
    };
    for (const auto& spoil : Faults) {
        ServerSpinAnswer bad = good;
        spoil(bad);
        EXPECT_FALSE(bad.Answers(request)) << engine::ToJson(bad);
    }
}

TEST(RewardCodec, ReadsPlainAndScrambledAnswers)
{
    const std::string plain = R"({"ok":true})";
    EXPECT_EQ(SGWCodec::DecodeOrRaw(plain), plain);
    EXPECT_EQ(SGWCodec::DecodeOrRaw(R"(leurt+"ko"j)"), plain);
    for (const char* neither : {"", "{", "[}", "<html>"}) EXPECT_EQ(SGWCodec::DecodeOrRaw(neither), std::nullopt);
}

TEST(SlotReels, TurnLongerTheFurtherRightAndSettleBack)
{
    EXPECT_THAT((std::vector{SlotReels::RowsTurned(0), SlotReels::RowsTurned(1), SlotReels::RowsTurned(2)}),
                ElementsAre(19, 22, 25));
    EXPECT_FLOAT_EQ(SlotReels::SoftBack(0.5f), 1);
    EXPECT_GT(SlotReels::SoftBack(0.7f), 1);
    EXPECT_FLOAT_EQ(SlotReels::SoftBack(1), 1);
}

TEST(Wallet, ABalanceInShortIsCutNotRounded)
{
    const std::pair<int64_t, const char*> Cases[] = {{-5, "0"},
                                                     {999, "999"},
                                                     {1234, "1.2K"},
                                                     {999'999, "999.9K"},
                                                     {4'100'000, "4.1M"},
                                                     {2'010'000, "2.01M"},
                                                     {1'234'567, "1.23M"},
                                                     {999'999'999, "999.99M"},
                                                     {1'000'000, "1M"},
                                                     {1'000'000'000, "1B"},
                                                     {12'345'678'901, "12.34B"}};
    for (const auto& [value, text] : Cases) EXPECT_EQ(FormatWalletAmount(value), text);
}
