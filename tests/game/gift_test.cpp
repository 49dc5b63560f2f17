// Gifts against the real game server, with answers that get lost.
#include "device/wallet.h"
#include "engine/data/clock.h"
#include "engine/storage/preferences.h"
#include "game/signed_in.h"
#include "rewards/royal_pass/overlay.h"
#include "rewards/server_gift.h"
#include "rewards/spin_wheel.h"
#include "wire/rewards.h"

#include <optional>

using engine::Preferences;
using Session = VantrelSocialAuthRuntime;

namespace {

class Coins final : public ServerGift {
public:
    Coins() : ServerGift("/api/game/free-coins", "/claim", "PENDING_") {}
    int won = 0, found = 0;

private:
    Terms Read(const std::string& json) override
    {
        const auto told = engine::FromJson<FreeCoinsRecord>(json);
        if (!told) return {};
        return {true,
                told->ok,
                told->canClaim,
                told->message,
                told->serverNowUtc,
                told->nextClaimAtUtc,
                told->coinsAfter,
                told->goldAfter,
                told->lastRequestId,
                false};
    }
    void Won() override { ++won; }
    void FoundGiven() override { ++found; }
    void Failed(const std::string&) override {}
};

} // namespace

class Gifts : public SignedIn {};

TEST_F(Gifts, ALostClaimIsSettledOnceAndNeverPaidTwice)
{
    const std::string key = "PENDING_" + Session::Current().userId;
    Preferences::SetString(key, "neverarrived");
    {
        Coins coins;
        ASSERT_TRUE(Until([&] {
            coins.Follow();
            return coins.won == 1 && !coins.IsBusy();
        }));
        EXPECT_EQ(PoolCurrency64::GetCoins(), 1200);
        EXPECT_FALSE(coins.CanClaim());
        EXPECT_NEAR(coins.SecondsLeft(), 4 * 3600, 5);
        EXPECT_FALSE(Preferences::Has(key));
    }
    Preferences::SetString(key, "neverarrived"); // as if the game had ended before the answer came
    Coins again;
    ASSERT_TRUE(Until([&] {
        again.Follow();
        return again.IsKnown() && !again.IsBusy();
    }));
    EXPECT_FALSE(Preferences::Has(key));
    EXPECT_EQ(PoolCurrency64::GetCoins(), 1200);
    EXPECT_EQ(again.won, 0);
    EXPECT_EQ(again.found, 1) << "the player hears of it even so";
}

TEST_F(Gifts, ThePassIsMarkedUntilTheDaysMissionsWereSeen)
{
    std::optional<bool> isMarked;
    const auto ask = [&] {
        isMarked.reset();
        RoyalPassOverlay::AskForNews([&](bool waits) { isMarked = waits; });
        return Until([&] { return isMarked.has_value(); });
    };
    ASSERT_TRUE(Until([&] { return ask() && *isMarked; }));
    RoyalPassOverlay::Open();
    EXPECT_TRUE(Until([&] { return ask() && !*isMarked; }));
}

TEST(SpinWheel, TurnsFiveTimesAndOnToItsPrize)
{
    using View = VRXDailySpinViewV1;
    EXPECT_FLOAT_EQ(View::TurnTo(0, 0), 1800);
    EXPECT_FLOAT_EQ(View::TurnTo(35, 0), 2150);
    EXPECT_FLOAT_EQ(View::TurnTo(35, 350), 2150);
    EXPECT_EQ(engine::UnixMsFromUtcText("1970-01-02T00:00:01.5Z"), 86'401'000);
    EXPECT_EQ(engine::UnixMsFromUtcText(""), std::nullopt);
}
