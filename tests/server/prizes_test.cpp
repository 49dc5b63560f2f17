// Slot machines and the golden wheel: what is drawn is paid once, whatever happens to the phone meanwhile.
#include "server/player.h"
#include "wire/golden_wheel.h"
#include "wire/slots.h"

#include <gmock/gmock.h>

#include <numeric>

namespace {

class Prizes : public testing::Test {
protected:
    void SetUp() override { ann.Enter("Ann"); }

    ServerSpinAnswer Spin(int64_t bet, const std::string& id, const std::string& game = "slots")
    {
        return *engine::FromJson<ServerSpinAnswer>(
            ann.Post("/api/game/slotsSpinV2", engine::ToJson(SlotSpinRequest{bet, game, id})));
    }
    ServerClaimAnswer Claim(const std::string& id)
    {
        return *engine::FromJson<ServerClaimAnswer>(
            ann.Post("/api/game/slotsClaimV2", engine::ToJson(SlotClaimRequest{id})));
    }
    ServerSpinAnswer SpinThatWins()
    {
        for (int i = 0;; ++i, rooms.now += 1000)
            if (const auto spin = Spin(10, "w" + std::to_string(i)); spin.payout > 0 || !spin.ok) return spin;
    }
    SGWWheelState Wheel(const std::string& operation)
    {
        return *engine::FromJson<SGWWheelState>(ann.Post("/api/game/" + operation));
    }

    Rooms rooms;
    DirectPlayer ann{rooms};
};

} // namespace

TEST_F(Prizes, AWinIsNotInTheBalanceUntilTheReelsStand)
{
    const auto spin = SpinThatWins();
    ASSERT_TRUE(spin.ok);
    EXPECT_TRUE(spin.Answers({10, "slots", spin.spinId}));
    EXPECT_EQ(spin.balance, spin.balanceBefore - 10);
    ann.Send("ping"); // any other news of the account
    ann.Everything();
    EXPECT_EQ(ann.coins, spin.balance);

    const auto again = Spin(10, spin.spinId); // the answer got lost
    EXPECT_EQ(again.grid, spin.grid);
    EXPECT_EQ(again.balance, spin.balance);

    for (int i = 0; i < 2; ++i) {
        const auto claim = Claim(spin.spinId);
        EXPECT_TRUE(claim.ok);
        EXPECT_EQ(claim.payout, spin.payout);
        EXPECT_EQ(claim.balance, spin.balance + spin.payout);
    }
}

TEST_F(Prizes, AWinThatNobodyClaimsIsPaidByItselfAlsoAfterARestart)
{
    const auto spin = SpinThatWins();
    rooms.Restart();
    ann.Enter("Ann");
    const int64_t before = ann.coins;
    rooms.Pass(40);
    ann.Everything();
    EXPECT_GE(ann.coins, before + spin.payout); // earlier spins won nothing
    const int64_t paid = ann.coins;
    EXPECT_EQ(Claim(spin.spinId).balance, paid);
}

// One player could fill the disk with them.
TEST_F(Prizes, OfThoseThatArePaidTheLastOnesAreKept)
{
    ann.Enter("rich Ann");
    for (int i = 0; i < 300; ++i, rooms.Pass(1)) Claim(Spin(10, std::to_string(i)).spinId);
    server::Database file(rooms.data + "/server.db");
    auto rows = file.Select("SELECT COUNT(*), SUM(id = '299') FROM winnings");
    ASSERT_TRUE(rows.Next());
    EXPECT_LT(rows.Whole(0), 250);
    EXPECT_EQ(rows.Whole(1), 1);
}

TEST_F(Prizes, ARefusedSpinTakesNothing)
{
    EXPECT_EQ(Spin(15, "a").error, "invalid_bet");
    EXPECT_EQ(Spin(-10, "b").error, "invalid_bet");
    EXPECT_EQ(Spin(2000, "c").error, "need_coins");
    EXPECT_EQ(Spin(200, "d", "slots_golden").error, "need_gold");
    EXPECT_EQ(Spin(10, "e", "slots_silver").error, "unavailable");
    EXPECT_EQ(Claim("c").error, "unknown_spin");
    EXPECT_EQ(Spin(10, "f").balanceBefore, 1000);
    for (int i = 0; i < 9; ++i) EXPECT_TRUE(Spin(10, "more" + std::to_string(i)).ok);
    EXPECT_EQ(Spin(10, "g").error, "too_soon") << "the reels still turn";
}

TEST(SlotRules, NoMoreThanThreeLinesPayAndMultipliersAreExact)
{
    const auto& rules = RemoteSlotsConfig::BuiltIn();
    EXPECT_EQ(SlotPayout(rules, 10, SlotGrid(9, 1)), 3 * 36);
    EXPECT_EQ(SlotPayout(rules, 10, {2, 0, 1, 3, 2, 4, 5, 6, 2}), 34); // from the top left
    EXPECT_EQ(SlotPayout(rules, 10, {0, 1, 2, 3, 2, 4, 2, 5, 6}), 34); // from the bottom left
    EXPECT_EQ(SlotPayout(rules, 100'000, SlotGrid(9, 0)), 500'000);    // the most
    EXPECT_EQ(SlotPayout(rules, 10, {0, 1, 2, 3, 4, 5, 6, 7, 8}), 0);
}

TEST_F(Prizes, TheWheelPaysWhatItStoppedAtAndGemsBecomeACue)
{
    ann.Enter("rich Ann"); // all cues but two
    EXPECT_EQ(Wheel("gwstate").targetOwned, false);
    int64_t gold = 10'000, coins = 5'000'000;
    int gems = 0;
    SGWWheelState spin;
    for (int i = 0; i < 400 && !spin.giftCue; ++i) {
        spin = Wheel("gwspin");
        ASSERT_TRUE(spin.ok);
        const WheelPrize& prize = WheelPrizes[size_t(spin.index)];
        EXPECT_EQ(spin.prizeName, prize.name);
        gold -= 20;
        ann.Everything();
        EXPECT_EQ(ann.coins, coins); // not before the wheel stands
        if (i % 2)
            ann.Post("/api/game/gwclaim");
        else
            rooms.Pass(25); // the phone was closed
        (prize.kind == WheelPrize::Coins  ? coins
         : prize.kind == WheelPrize::Gold ? gold
                                          : coins) += prize.kind == WheelPrize::Gems ? 0 : prize.amount;
        if (prize.kind == WheelPrize::Gems) gems = std::min(gems + prize.amount, 5);
        EXPECT_EQ(spin.lastGem, gems);
        ann.Everything();
        EXPECT_EQ(ann.coins, coins);
    }
    ASSERT_TRUE(spin.giftCue);
    const auto gift = Wheel("upgw");
    EXPECT_TRUE(gift.justGranted && gift.targetOwned);
    EXPECT_EQ(gift.targetId, spin.targetId);
    EXPECT_EQ(gift.sgem, 0);
    EXPECT_THAT(ann.Await("accountLiveUpdate").inventoryCsv, testing::HasSubstr(gift.targetId));
    EXPECT_FALSE(Wheel("upgw").justGranted);
    EXPECT_NE(Wheel("gwstate").targetId, gift.targetId);
    EXPECT_EQ(rooms.server->accounts.FindName("rich Ann")->gold, gold);
}
