// Hasty fingers play the real game with the real server, while answers are late, lost or cut off: they find the crash
// that needs bad luck. A few short games belong to each check. Longer ones, a new seed each, until one fails:
//     FINGERS_SEED=1000 FINGERS_DEEDS=1000 build/sanitized/tests/test_game --gtest_filter=*Fingers*/0 --gtest_repeat=-1
#include "game/at_home.h"
#include "game/random_fingers.h"

#include "device/account_session.h"
#include "device/wallet.h"
#include "engine/data/log.h"
#include "online/session/connection.h"
#include "wire/rewards.h"

#include <cstdlib>
#include <fstream>

using Session = VantrelSocialAuthRuntime;

class Fingers : public AtHome, public testing::WithParamInterface<int> {
protected:
    static constexpr const char* Players[] = {"rich", "Ann", "rich Ann"};

    Fingers() { player = Players[size_t(seed) % std::size(Players)]; }
    void SetUp() override
    {
        log = engine::AddLogListener([this](std::string_view text, engine::LogLevel level) {
            if (level >= engine::LogLevel::Error) ADD_FAILURE() << text << "\n" << Told();
        });
        engine::LogInfo("FINGERS: seed " + std::to_string(seed));
        AtHome::SetUp();
        fingers = std::make_unique<RandomFingers>(*engine, uint32_t(seed));
    }
    void TearDown() override
    {
        AtHome::TearDown();
        engine::RemoveLogListener(log);
    }
    static int Seed()
    {
        static int runs = 0; // in this process, when it repeats them
        return Setting("FINGERS_SEED", GetParam()) + runs++;
    }
    static int Setting(const char* name, int otherwise)
    {
        const char* set = std::getenv(name);
        return set ? std::atoi(set) : otherwise;
    }
    std::string Told() const
    {
        return "Seed " + std::to_string(seed) + ". " + (fingers ? fingers->LastDeeds() : "The game has just begun.");
    }

    // Whatever may go wrong between a phone and its server.
    void MakeTrouble()
    {
        const auto order = [&](const std::string& command) {
            engine::LogInfo("FINGERS: server: " + command);
            server.Do(command);
        };
        switch (fingers->Below(7)) {
        case 0:
            return order("drop");
        case 1:
            return order("lose " + std::to_string(1 + fingers->Below(3)));
        case 2: // whoever signs in next on this phone
            player = Players[fingers->Below(std::size(Players))];
            return engine::platform::PresetSignIn({engine::platform::SignInResult::Kind::Signed, "test:" + player, {}});
        case 3:
            server.Hold(true);
            for (int deed = 0; deed < 5; ++deed) fingers->Act();
            return server.Hold(false);
        default:
            fingers->lateness = std::chrono::milliseconds(fingers->IsIn(3) ? 0 : fingers->Below(40));
            return order("delay " + std::to_string(fingers->lateness.count()));
        }
    }
    // Nobody who plays like this ever gets to its end by himself.
    void EndMatch()
    {
        server.Do("win " + Session::Current().displayName);
        const auto match = engine::FindFirst<GameRebuildBootstrap>();
        const bool isAmongFriends = match && !PoolOnlineRuntime::Ensure()->match.HasActiveMatch();
        if (isAmongFriends && !match->result.IsMatchFinished())
            match->result.ShowFinalMatchSummary(MatchTurn::Player, "");
    }
    void Calm()
    {
        server.Do("delay 0");
        server.Do("lose 0");
        fingers->lateness = {};
    }
    // There is a way from everywhere.
    void GoHome()
    {
        const double start = engine::Time::Outside();
        for (int calm = 0; calm < 5;) {
            ASSERT_LT(engine::Time::Outside(), start + Patience) << "There is no way home. " << Told();
            if (RandomFingers::CanTap("APK PLAY WIN")) {
                ++calm;
                fingers->Rest(20);
                continue;
            }
            calm = 0;
            EndMatch();
            if (RandomFingers::CanTap("Continue with Google Button")) Tap("Continue with Google Button");
            fingers->Wander();
        }
    }
    std::string ServersFaults() const
    {
        std::ifstream told(server.folder + "/log");
        std::string faults;
        for (std::string line; std::getline(told, line);)
            if (line.starts_with("error: ") || line.starts_with("exception: ")) faults += line + "\n";
        return faults;
    }
    // By the server's own word.
    std::pair<int64_t, int64_t> Booked()
    {
        const auto told = engine::FromJson<FreeCoinsRecord>(
            other.Ask({"GET", "/api/game/free-coins/status", Session::Current().idToken, {}}).body);
        return told ? std::pair(std::stoll(told->coinsAfter), std::stoll(told->goldAfter)) : std::pair(-1ll, -1ll);
    }

    static constexpr double Patience = 60;
    const int seed = Seed();
    int log = 0;
    SocketPlayer other{server};
    std::unique_ptr<RandomFingers> fingers;
};

TEST_P(Fingers, BreakNothing)
{
    const int deeds = Setting("FINGERS_DEEDS", 100);
    for (int deed = 0; deed < deeds && !HasFailure(); ++deed) {
        if (fingers->IsIn(20)) MakeTrouble();
        if (fingers->IsIn(30)) EndMatch();
        fingers->Act();
    }
    ASSERT_FALSE(server.HasEnded()) << "The server has crashed. " << Told();
    EXPECT_EQ(ServersFaults(), "") << Told();
    Calm();
    ASSERT_NO_FATAL_FAILURE(GoHome());
    std::pair<int64_t, int64_t> shown, booked;
    const double start = engine::Time::Outside();
    do {
        fingers->Rest(60);
        booked = Booked();
        shown = {PoolCurrency64::GetCoins(), PoolCurrency64::GetGold()};
    } while (shown != booked && engine::Time::Outside() < start + Patience);
    EXPECT_EQ(shown, booked) << "coins and gold on the phone, and at the server. " << Told();

    std::string screens;
    for (const auto& name : fingers->Screens()) screens += "\n  " + name;
    engine::LogInfo("FINGERS: " + std::to_string(fingers->KeysTapped()) + " kinds of keys, on" + screens);
}
INSTANTIATE_TEST_SUITE_P(, Fingers, testing::Range(1, 4));
