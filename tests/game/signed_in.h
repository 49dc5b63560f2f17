#pragma once

#include "device/account_session.h"
#include "engine/platform/services.h"
#include "engine/running_engine.h"

#include <csignal>
#include <cstdio>
#include <thread>

// Ann has signed in at a game server of her own, the real program.
class SignedIn : public RunningEngine {
protected:
    void SetUp() override
    {
        RunningEngine::SetUp();
        const std::string folder = engine::Files::Folder() + "/server";
        const std::string command = "echo $$; exec setpriv --pdeathsig KILL " BUILD_FOLDER
                                    "/vantrel-server --port 0 --test-sign-in --data '" +
                                    folder + "' --assets " SOURCE_FOLDER "/assets";
        output = popen(command.c_str(), "r");
        char line[200];
        process = std::atoi(std::fgets(line, sizeof line, output));
        const std::string listens = std::fgets(line, sizeof line, output);
        const std::string port = listens.substr(listens.rfind(':') + 1, 5);
        setenv("VANTREL_SERVER", ("ws://127.0.0.1:" + port + "/ws").c_str(), 1);
        engine::platform::PresetSignIn({engine::platform::SignInResult::Kind::Signed, "test:Ann", {}});
        VantrelSocialAuthRuntime::BeginLogin();
        ASSERT_TRUE(Until([] { return VantrelSocialAuthRuntime::HasAuthenticatedSession(); }));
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
