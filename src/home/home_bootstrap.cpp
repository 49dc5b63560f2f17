#include "home/home_bootstrap.h"

#include "device/account_session.h"
#include "device/doors.h"
#include "device/level_scenes.h"
#include "device/match_request.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "diagnostics/frame_log.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/data/log.h"
#include "engine/storage/preferences.h"
#include "home/home_screen.h"
#include "home/login_page.h"
#include "kit/home_audio.h"
#include "online/online_runtime.h"
#include "online/session/account_sync.h"
#include "tournaments/cups/overlay.h"

using Session = VantrelSocialAuthRuntime;

constexpr double RestoreEvery = 10;

void PoolAppBootstrap::Start()
{
    MatchRequest::Forget();
    signedInAtTable = {};
    if (const int level = PoolNavigation::ConsumePendingLevel()) {
        LaunchLevelScene(level);
        return;
    }
    signedIn = Session::LoginSucceeded.Subscribe(this, [this] { LoadAccount(); });
    signInFailed = Session::LoginFailed.Subscribe(this, [this](const std::string& reason) {
        if (login) login->ShowStatus("Login unavailable: " + reason);
    });
    if (runtimeAuthenticatedSessionV1) return ShowHome();
    ShowLogin();
    if (Session::HasAuthenticatedSession()) LoadAccount(); // restored at a table, and not loaded yet
}

// The game may have been started without a connection.
void PoolAppBootstrap::Update()
{
    if (!login || engine::Time::Real() < nextRestore) return;
    nextRestore = engine::Time::Real() + RestoreEvery;
    Session::RestoreSession();
}

void PoolAppBootstrap::OnApplicationFocus(bool isHere)
{
    if (isHere) nextRestore = 0;
}

void PoolAppBootstrap::RestoreAtTable()
{
    signedInAtTable = Session::LoginSucceeded.Subscribe([] {
        PoolOnlineRuntime::Ensure()->account.SyncAuthenticatedAccountV74(
            [](bool loaded, const std::string&) { Remember(loaded); });
    });
    Session::RestoreSession();
}

void PoolAppBootstrap::OnDestroy()
{
    if (login) engine::Destroy(engine::Ref<engine::Component>(login));
}

void PoolAppBootstrap::ShowLogin(const std::string& trouble)
{
    VRXAndroidFrameDiagnosticsV182::isHomeOpen = false;
    if (!login) login = Owner().Add<LoginPage>();
    login->AskToSignIn([this] {
        login->ShowStatus("Connecting to Google...");
        if (!Doors::Ask(Doors::signIn)) Session::BeginLogin();
    });
    login->ShowStatus(trouble.empty() ? "" : "Login unavailable: " + trouble);
}

void PoolAppBootstrap::LoadAccount()
{
    if (!login) return;
    login->ShowLoading();
    PoolOnlineRuntime::Ensure()->account.SyncAuthenticatedAccountV74(
        [page = engine::Ref(this)](bool loaded, const std::string& reason) {
            if (page && page->login) page->EnterWith(loaded, reason); // else he was called to a table meanwhile
        });
}

void PoolAppBootstrap::Remember(bool accountLoaded)
{
    VRXPrefsV1::SetInt(prefs::LoggedIn, accountLoaded);
    VRXPrefsV1::SetInt(prefs::AuthSession, accountLoaded);
    if (accountLoaded) {
        VRXPrefsV1::SetString(prefs::AuthProvider, "google");
        VRXPrefsV1::SetString(prefs::AuthUserId, Session::Current().userId);
        VRXPrefsV1::SetString(prefs::FirebaseUid, Session::Current().userId);
    } else {
        VRXPrefsV1::DeleteKey(prefs::AuthProvider);
        VRXPrefsV1::DeleteKey(prefs::AuthUserId);
    }
    VRXPrefsV1::Save();
    runtimeAuthenticatedSessionV1 = accountLoaded;
}

void PoolAppBootstrap::EnterWith(bool accountLoaded, const std::string& reason)
{
    Remember(accountLoaded);
    if (!accountLoaded) return ShowLogin(reason.empty() ? "Could not load account." : reason);
    login->FinishLoading([this] {
        engine::Destroy(engine::Ref<engine::Component>(login));
        ShowHome();
    });
}

void PoolAppBootstrap::ShowHome()
{
    const bool wantsLevels = PoolNavigation::ConsumeOpenLevels();
    const bool comesFromLeague = engine::Preferences::GetInt(prefs::LeagueReturn) == 1; // the home forgets it
    VRXAndroidFrameDiagnosticsV182::isHomeOpen = true;
    home = Doors::Ask(Doors::buildHome, *this);
    if (!home) home = Owner().Add<VRXMobileApkTourCarousel16V355052>(*this);
    if (!comesFromLeague && !wantsLevels) HomeAudio::PlayHomeOpeningThemeOnceV1043(Owner());
    LegendTournamentUI::ReturnFromMatch();
}

// The home goes last: its rooms hear how the account leaves.
void PoolAppBootstrap::SignOut()
{
    PoolOnlineRuntime::Ensure()->account.SignOutAccountV1();
    Session::SignOut();
    engine::LogInfo("VRX V35.50.89: LOGOUT=YES; LOGIN_SCREEN_SHOWN=YES");
    Remember(false);
    if (home) engine::Destroy(home);
    engine::Scenes::Load(HomeScene); // no page that this player has opened stays behind, hidden
}
