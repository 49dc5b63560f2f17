#pragma once

#include "avatars/account_avatars.h"
#include "device/account_session.h"
#include "engine/core/time.h"
#include "engine/platform/services.h"
#include "engine/running_engine.h"
#include "server/program.h"

#include <thread>

// Ann has signed in at a game server of her own, the real program.
class SignedIn : public RunningEngine {
protected:
    void SetUp() override
    {
        RunningEngine::SetUp();
        PoolAvatarAccountPrefsV1::Install();
        setenv("VANTREL_SERVER", ("ws://127.0.0.1:" + std::to_string(server.port) + "/ws").c_str(), 1);
        engine::platform::PresetSignIn({engine::platform::SignInResult::Kind::Signed, "test:" + player, {}});
        VantrelSocialAuthRuntime::BeginLogin();
        ASSERT_TRUE(Until([] { return VantrelSocialAuthRuntime::HasAuthenticatedSession(); }));
    }
    template <class Condition>
    bool Until(Condition condition)
    {
        constexpr double Patience = 60; // the server's seconds, on a busy machine
        for (const double start = engine::Time::Outside();
             !condition() && engine::Time::Outside() < start + Patience;) {
            engine->Step();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return condition();
    }

    std::string player = "Ann";
    Program server;
};
