#pragma once

#include "engine/core/component.h"
#include "wire/sign_in.h"

#include <memory>
#include <string>

// Two ways to bring a sign-in back from a browser that can't call the game by a link. Both end in the account session
// like any other sign-in.

// The page leaves the session at the game server under a code that is good for once; the game asks for it every two
// seconds.
class VantrelAndroidBrowserAuthBridgeV1 final : public engine::Component {
public:
    static void Begin();

private:
    void BeginInternal();
    engine::Routine PollRelay(std::string code);
    void Fail(const std::string& reason);
    engine::RoutineHandle polling;
};

// The page hands the session to the game on this very machine, which listens for it on a port of its own.
class VantrelEditorProductionGoogleBridgeV2 final : public engine::Component {
public:
    VantrelEditorProductionGoogleBridgeV2();
    ~VantrelEditorProductionGoogleBridgeV2() override;
    static void Begin();
    void Update() override;

    // What is posted to the port. Anybody on this machine may post there: only what knows the state counts.
    struct SessionMessage {
        std::string state;
        bool ok = false;
        std::string provider, userId, displayName, email, photoURL, idToken, refreshToken;
        RECORD(SessionMessage, state, ok, provider, userId, displayName, email, photoURL, idToken, refreshToken)
    };
    static bool IsSound(const SessionMessage& message, const std::string& state);

private:
    void BeginInternal();
    struct Listener;
    std::unique_ptr<Listener> listener;
    std::string currentState;
    double deadline = 0;
};
