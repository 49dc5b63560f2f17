#include "engine/data/clock.h"
#include "game/signed_in.h"
#include "game/texts_on_screen.h"
#include "rewards/royal_pass/overlay.h"
#include "rewards/royal_pass/pass_parts.h"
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

class PassPage : public RunningEngine {};

TEST_F(PassPage, HidesNoRewardBehindAPadlock)
{
    RoyalPassStatus status{true, "basic", 1};
    for (const RoyalPassReward& reward :
         {RoyalPassReward{0, 0, "royal"}, {0, 0, "", "cue:cue_ruby"}, {12500, 0, "royal"}, {100, 5, "royal", "chalk"}})
        status.days.push_back({.day = int(status.days.size()) + 1, .rewardBasic = reward, .rewardPremium = reward});
    const auto canvas = ui::CreateCanvas("Pass", ui::Canvas::Scaling::MatchHeight, {2400, 1080}, 1);
    pass::BuildRewards(&canvas->Owner(), status, {});
    engine->Step(2);
    const auto texts = TextsOnScreen();
    EXPECT_EQ(std::ranges::count(texts, "THINGS", &SeenText::name), 8);
    for (const SeenText& text : texts) EXPECT_EQ(text.letters.size(), text.length) << text.words;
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
