#pragma once

#include "app/errand_news.h"
#include "avatars/account_avatars.h"
#include "avatars/avatar_inventory.h"
#include "device/account_session.h"
#include "engine/core/time.h"
#include "engine/platform/services.h"
#include "engine/running_engine.h"
#include "online/online_runtime.h"
#include "online/session/account_sync.h"
#include "server/program.h"
#include "shop/celebration_inventory.h"
#include "shop/cue_shop_server.h"

#include <optional>
#include <thread>

// Ann has signed in at a game server of her own, the real program.
class SignedIn : public RunningEngine {
protected:
    void SetUp() override
    {
        RunningEngine::SetUp();
        for (const auto install :
             {PoolAvatarAccountPrefsV1::Install, PoolCueShopServerBridgeV72::Install,
              PoolCelebrationServerBridge::Install, PoolAvatarShopServerBridgeV1::Install, TellErrands})
            install();
        setenv("VANTREL_SERVER", ("ws://127.0.0.1:" + std::to_string(server.port) + "/ws").c_str(), 1);
        SignIn();
    }
    void SignIn()
    {
        engine::platform::PresetSignIn({engine::platform::SignInResult::Kind::Signed, "test:" + player, {}});
        VantrelSocialAuthRuntime::BeginLogin();
        ASSERT_TRUE(Until([] { return VantrelSocialAuthRuntime::HasAuthenticatedSession(); }));
    }
    void SignOut()
    {
        PoolOnlineRuntime::Ensure()->account.SignOutAccountV1();
        VantrelSocialAuthRuntime::SignOut();
    }
    // As before the home opens: the device knows what the account has.
    void Connect()
    {
        std::optional<bool> isLoaded;
        PoolOnlineRuntime::Ensure()->account.SyncAuthenticatedAccountV74(
            [&](bool loaded, const std::string&) { isLoaded = loaded; });
        ASSERT_TRUE(Until([&] { return isLoaded.has_value(); }));
        ASSERT_TRUE(*isLoaded);
    }
    template <class Condition>
    bool Until(Condition condition)
    {
        // A busy machine may take long for the server's seconds, or for the game's own.
        constexpr double Patience = 60;
        constexpr int Frames = 100 * 60;
        const double start = engine::Time::Outside();
        for (int frame = 0; !condition() && (frame < Frames || engine::Time::Outside() < start + Patience); ++frame) {
            engine->Step();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return condition();
    }

    std::string player = "Ann";
    Program server;
};
