#include "engine/running_engine.h"
#include "engine/storage/preferences.h"
#include "profile/facebook_dialog.h"
#include "profile/profile_stats.h"

using Potted = PoolOnlinePottedTotalV16;
using Tracker = ReferenceActivityTrackerV1;

class Profile : public RunningEngine {};

TEST_F(Profile, PottedBallsCountOnceHoweverOftenAMatchReports)
{
    engine::Preferences::SetString("VRX_FIREBASE_UID", "me");
    for (const int potted : {3, 5, 5, 4}) Potted::RecordMatchProgress("first", potted);
    EXPECT_EQ(Potted::ReadForCurrentAccount(), 4);
    Potted::RecordMatchProgress("second", 2);
    EXPECT_EQ(Potted::ReadForCurrentAccount(), 6);
    engine::Preferences::SetString("VRX_FIREBASE_UID", "another");
    EXPECT_EQ(Potted::ReadForCurrentAccount(), 0);
}

TEST_F(Profile, TimesAsThePlayerReadsThem)
{
    EXPECT_EQ(PoolRegistrationAgeV1::FormatAt(1000, 1000 + 3'723'000), "01:02:03");
    EXPECT_EQ(PoolRegistrationAgeV1::FormatAt(1, 90'061'001), "1d 01:01:01");
    EXPECT_EQ(PoolRegistrationAgeV1::FormatAt(5000, 4000), "--");
    for (const auto& [seconds, text] : {std::pair{59, "0m 59s"}, {3600, "1h 0m"}, {3725, "1h 2m"}, {90'000, "25h 0m"}})
        EXPECT_EQ(Tracker::FormatTime(seconds), text);
    EXPECT_EQ(Tracker::WithDate("", "2026-03-01"), "2026-03-01");
    EXPECT_EQ(Tracker::WithDate("2026-03-01", "2026-03-02"), "2026-03-01,2026-03-02");
    EXPECT_EQ(Tracker::WithDate("2026-03-01,2026-03-02", "2026-03-01"), "2026-03-01,2026-03-02");
}

TEST_F(Profile, OnlyPlainNumbersLinkToAProfile)
{
    EXPECT_EQ(PoolFacebookProfileLinkV1::Valid(" 0012 "), "0012");
    for (const char* wrong : {"", "0", "000", "12a", "123456789012345678901", "https://x/?id=12"})
        EXPECT_FALSE(PoolFacebookProfileLinkV1::Valid(wrong)) << wrong;
}
