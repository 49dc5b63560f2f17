// The slot machines: which bets are offered, which answers are believed, and that no win gets lost.
#include "device/game_api.h"
#include "device/wallet.h"
#include "engine/storage/preferences.h"
#include "game/signed_in.h"
#include "rewards/reward_codec.h"
#include "rewards/slots/bets.h"
#include "rewards/slots/reels.h"
#include "rewards/slots/slot_page.h"
#include "rewards/slots/slot_spins.h"
#include "wire/rewards.h"

using engine::Preferences;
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

class SlotsOnline : public SignedIn {
protected:
    static std::string OpenKey() { return "VRX_SLOTS_OPEN_SPINS_V1_" + VantrelSocialAuthRuntime::Current().userId; }
};

TEST_F(SlotsOnline, ASpinIsPlayedToItsEnd)
{
    std::optional<ServerSpinAnswer> spin;
    SlotSpins::Spin(SlotGames[0], 100, [&](const ServerSpinAnswer* answer) { spin = *answer; });
    EXPECT_TRUE(Preferences::Has(OpenKey())); // before it left
    ASSERT_TRUE(Until([&] { return spin.has_value(); }));
    EXPECT_EQ(PoolCurrency64::GetCoins(), 900);
    bool claimed = false;
    SlotSpins::Claim(*spin, [&](const ServerClaimAnswer* claim) { claimed = claim != nullptr; });
    ASSERT_TRUE(Until([&] { return claimed; }));
    EXPECT_EQ(PoolCurrency64::GetCoins(), 900 + spin->payout);
    EXPECT_FALSE(Preferences::Has(OpenKey()));
}

TEST_F(SlotsOnline, ASpinWhoseAnswerGotLostIsSettledBeforeTheNext)
{
    std::optional<ServerSpinAnswer> lost, spin;
    const SlotSpinRequest request{100, SlotGames[0].key, "lost"};
    GameApi::Ask("POST", "/api/game/slotsSpinV2", engine::ToJson(request),
                 [&](const GameApi::Answer& answer) { lost = engine::FromJson<ServerSpinAnswer>(answer.body).record; });
    ASSERT_TRUE(Until([&] { return lost.has_value(); }));
    Preferences::SetString(OpenKey(), "lost ");
    SlotSpins::Spin(SlotGames[0], 100, [&](const ServerSpinAnswer* answer) { spin = *answer; });
    ASSERT_TRUE(Until([&] { return spin.has_value(); }));
    EXPECT_EQ(spin->balanceBefore, 900 + lost->payout);
    EXPECT_EQ(Preferences::GetString(OpenKey()), spin->spinId + " ");
}

TEST_F(SlotsOnline, AWinIsFetchedAlsoWhenTheHomeIsLeftWhileTheReelsTurn)
{
    PoolCurrency64::SetCoins(1000, false);
    SGWSlotPage::Open(SGWSlotVariantV1::Standard);
    engine->Step();
    const auto spin = engine::FindObject("Original Tour Spin")->Get<ui::Button>();
    ASSERT_TRUE(Until([&] { return spin->interactable; })); // the rules have come
    spin->Click();
    ASSERT_TRUE(Until([] { return PoolCurrency64::GetCoins() == 990; }));
    engine::Destroy(engine::FindObject("SLOTS PAGE - Standard"));
    ASSERT_TRUE(Until([&] { return !Preferences::Has(OpenKey()); }));
    std::string atServer;
    GameApi::Ask("GET", "/api/game/free-coins/status", "", [&](const GameApi::Answer& answer) {
        atServer = engine::FromJson<FreeCoinsRecord>(answer.body)->coinsAfter;
    });
    ASSERT_TRUE(Until([&] { return !atServer.empty(); }));
    EXPECT_EQ(std::to_string(PoolCurrency64::GetCoins()), atServer);
}

TEST_F(SlotsOnline, WinsOfSpinsThatTheGameDidNotSurviveAreFetched)
{
    int64_t won = 0;
    int answered = 0;
    std::string open = "neverarrived ";
    for (const char* id : {"a", "b", "c", "d", "e", "f", "g", "h"}) {
        open += std::string(id) + " ";
        GameApi::Ask("POST", "/api/game/slotsSpinV2", engine::ToJson(SlotSpinRequest{10, "slots", id}),
                     [&](const GameApi::Answer& answer) {
                         won += engine::FromJson<ServerSpinAnswer>(answer.body)->payout;
                         ++answered;
                     });
    }
    ASSERT_TRUE(Until([&] { return answered == 8; }));
    Preferences::SetString(OpenKey(), open);
    SlotSpins::ClaimForgotten();
    SlotSpins::ClaimForgotten(); // at the home, and again at the machines
    ASSERT_TRUE(Until([&] { return !Preferences::Has(OpenKey()); }));
    EXPECT_EQ(PoolCurrency64::GetCoins(), 1000 - 80 + won);
}
