#pragma once

#include "engine/core/component.h"
#include "engine/core/event.h"
#include "engine/core/object.h"
#include "engine/core/per_run.h"

#include <string>

class LoginPage;

// Lives in every scene that is not a match. The first time it asks who is playing; then it loads the account behind the
// preloader; after every match it goes straight to the home.
class PoolAppBootstrap final : public engine::Component {
public:
    void Start() override;
    void Update() override;
    void OnApplicationFocus(bool isHere) override;
    void OnDestroy() override;

    // The game has begun at a table, not here: who was signed in still is.
    static void RestoreAtTable();
    void SignOut(); // and back to the login page

private:
    void ShowLogin(const std::string& trouble = {});
    void LoadAccount();
    void ShowHome();
    void EnterWith(bool accountLoaded, const std::string& reason);
    static void Remember(bool accountLoaded);

    engine::Ref<LoginPage> login;
    engine::Ref<engine::Component> home;
    engine::Subscription signedIn, signInFailed;
    double nextRestore = 0;
    static inline engine::Subscription signedInAtTable;
    static inline bool runtimeAuthenticatedSessionV1 = false; // signed in and loaded, in this run of the game
    static inline const engine::PerRun run{signedInAtTable, runtimeAuthenticatedSessionV1};
};
