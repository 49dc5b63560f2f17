#include "engine/data/clock.h"
#include "game/signed_in.h"
#include "rewards/royal_pass/overlay.h"
#include "rewards/spin_wheel.h"

#include <optional>

class Gifts : public SignedIn {};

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
