// Hasty fingers play the real game with the real server, while answers are late, lost or cut off, others play beside
// them, and cups begin: they find the crash that needs bad luck. A few short games belong to each check. Longer ones, a
// new seed each, until one fails:
//     FINGERS_SEED=1000 FINGERS_DEEDS=1000 build/sanitized/tests/test_game --gtest_filter=*Fingers*/0 --gtest_repeat=-1
#include "game/at_home.h"
#include "game/neighbour.h"
#include "game/offered_update.h"
#include "game/random_fingers.h"

#include "device/account_session.h"
#include "device/wallet.h"
#include "engine/data/log.h"
#include "engine/storage/preferences.h"
#include "online/session/connection.h"
#include "wire/rewards.h"

#include <cstdlib>
#include <fstream>
#include <optional>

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
        neighbour = std::make_unique<Neighbour>(server, *fingers);
        if (fingers->IsIn(3)) update.emplace(server);
        fingers->meanwhile = [this] { neighbour->Listen(engine::Preferences::GetInt(prefs::TourLevel, 1)); };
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

    void Order(const std::string& command)
    {
        engine::LogInfo("FINGERS: server: " + command);
        server.Do(command);
    }
    void ActOn()
    {
        for (int deed = 0; deed < 5; ++deed) fingers->Act();
    }
    // Whatever may go wrong between a phone and its server, or change there while nobody looks.
    void MakeTrouble()
    {
        switch (fingers->Below(12)) {
        case 0:
        case 1:
            return Order("drop");
        case 2:
            return Order("lose " + std::to_string(1 + fingers->Below(3)));
        case 3: // whoever signs in next on this phone
            player = Players[fingers->Below(std::size(Players))];
            return engine::platform::PresetSignIn({engine::platform::SignInResult::Kind::Signed, "test:" + player, {}});
        case 4:
            server.Hold(true);
            ActOn();
            return server.Hold(false);
        case 5:
            Order("tickets off");
            Order("drop");
            ActOn();
            return Order("tickets on");
        case 6:
            engine::LogInfo("FINGERS: the server ends");
            server.End(fingers->IsIn(2) ? SIGTERM : SIGKILL);
            ActOn();
            return server.Start();
        case 7:
            return Order("missions " + Session::Current().displayName);
        case 8:
            return Order(Changes[fingers->Below(std::size(Changes))]);
        default:
            fingers->lateness = std::chrono::milliseconds(fingers->IsIn(3) ? 0 : fingers->Below(40));
            return Order("delay " + std::to_string(fingers->lateness.count()));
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
        for (const char* order : {"delay 0", "lose 0", "start on", "hurry 20"}) server.Do(order);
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
    static constexpr const char* Changes[] = {"hurry 1", "hurry 20", "start off",  "start on", "bots off",
                                              "bots on", "week 1",   "clock 1500", "clock 0"};
    const int seed = Seed();
    int log = 0;
    SocketPlayer other{server};
    std::unique_ptr<RandomFingers> fingers;
    std::unique_ptr<Neighbour> neighbour;
    std::optional<OfferedUpdate> update;
};

TEST_P(Fingers, BreakNothing)
{
    const int deeds = Setting("FINGERS_DEEDS", 100);
    for (int deed = 0; deed < deeds && !HasFailure(); ++deed) {
        if (fingers->IsIn(20)) MakeTrouble();
        if (fingers->IsIn(30)) EndMatch();
        if (fingers->IsIn(5)) neighbour->Act();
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

    std::string reached;
    for (const auto& name : fingers->Screens()) reached += "\n  " + name;
    for (const auto& [key, times] : fingers->Taps()) reached += "\n  " + std::to_string(times) + " " + key;
    engine::LogInfo("FINGERS: these screens and keys were reached:" + reached);
}
INSTANTIATE_TEST_SUITE_P(, Fingers, testing::Range(1, 4));
