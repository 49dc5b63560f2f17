// Gifts against the real game server, with answers that get lost.
#include "Online/wire/rewards.h"
#include "app/account_session.h"
#include "app/wallet.h"
#include "engine/data/clock.h"
#include "engine/platform/services.h"
#include "engine/running_engine.h"
#include "engine/storage/preferences.h"
#include "rewards/server_gift.h"
#include "rewards/spin_wheel.h"

#include <csignal>
#include <cstdio>
#include <thread>

using engine::Preferences;
using Session = VantrelSocialAuthRuntime;

namespace {

class Coins final : public ServerGift {
public:
    Coins() : ServerGift("/api/game/free-coins", "/claim", "PENDING_") {}
    int won = 0;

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
    void Failed(const std::string&) override {}
};

} // namespace

class Gifts : public RunningEngine {
protected:
    void SetUp() override
    {
        RunningEngine::SetUp();
        const std::string folder = engine::Files::Folder() + "/server";
        const std::string command = "echo $$; exec " BUILD_FOLDER "/vantrel-server --port 0 --test-sign-in --data '" +
                                    folder + "' --assets " SOURCE_FOLDER "/assets";
        output = popen(command.c_str(), "r");
        char line[200];
        process = std::atoi(std::fgets(line, sizeof line, output));
        const std::string listens = std::fgets(line, sizeof line, output);
        const std::string port = listens.substr(listens.rfind(':') + 1, 5);
        setenv("VANTREL_SERVER", ("ws://127.0.0.1:" + port + "/ws").c_str(), 1);
        engine::platform::PresetSignIn({engine::platform::SignInResult::Kind::Signed, "test:Ann", {}});
        Session::BeginLogin();
        ASSERT_TRUE(Until([] { return Session::HasAuthenticatedSession(); }));
    }
    void TearDown() override
    {
        kill(process, SIGTERM);
        pclose(output);
        RunningEngine::TearDown();
    }
    template <class Condition>
    bool Until(Condition condition)
    {
        for (int i = 0; i < 5000 && !condition(); ++i) {
            engine->Step();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return condition();
    }

    FILE* output = nullptr;
    pid_t process = 0;
};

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
