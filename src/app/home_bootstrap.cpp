#include "app/home_bootstrap.h"

#include "Online/online_runtime.h"
#include "app/account_session.h"
#include "app/level_scenes.h"
#include "app/login_page.h"
#include "app/prefs.h"
#include "home/home_audio.h"
#include "home/home_screen.h"
#include "tournaments/cups/overlay.h"

using Session = VantrelSocialAuthRuntime;

void PoolAppBootstrap::Start()
{
    VRXPrefsV1::SetInt(LaunchKeys::FriendOnDevice, 0);
    VRXPrefsV1::SetInt("VRK_PRACTICE_TWO_PLAYERS", 0);
    if (const int level = PoolNavigation::ConsumePendingLevel()) {
        StartLevel(level);
        return;
    }
    signedIn = Session::LoginSucceeded.Subscribe([this] { LoadAccount(); });
    signInFailed = Session::LoginFailed.Subscribe([this](const std::string& reason) {
        if (login) login->ShowStatus("Login unavailable: " + reason);
    });
    if (runtimeAuthenticatedSessionV1) return ShowHome();
    ShowLogin();
    Session::RestoreSession();
}

void PoolAppBootstrap::OnDestroy()
{
    if (login) engine::Destroy(engine::Ref<engine::Component>(login));
}

bool PoolAppBootstrap::StartLevel(int level)
{
    if (!levelLoadInProgressV10) levelLoadInProgressV10 = LaunchLevelScene(level);
    return levelLoadInProgressV10;
}

void PoolAppBootstrap::ShowLogin(const std::string& trouble)
{
    if (!login) login = Owner().Add<LoginPage>();
    login->AskToSignIn([this] {
        login->ShowStatus("Connecting to Google...");
        Session::BeginLogin();
    });
    login->ShowStatus(trouble.empty() ? "" : "Login unavailable: " + trouble);
}

void PoolAppBootstrap::LoadAccount()
{
    if (!login) return;
    login->ShowLoading();
    PoolOnlineRuntime::Ensure()->SyncAuthenticatedAccountV74(
        [this](bool loaded, const std::string& reason) { EnterWith(loaded, reason); });
}

void PoolAppBootstrap::EnterWith(bool accountLoaded, const std::string& reason)
{
    VRXPrefsV1::SetInt("VRK_LOGGED_IN", accountLoaded);
    VRXPrefsV1::SetInt("VRX_AUTH_SESSION_V1", accountLoaded);
    if (accountLoaded) {
        VRXPrefsV1::SetString("VRX_AUTH_PROVIDER_V1", "google");
        VRXPrefsV1::SetString("VRX_AUTH_USER_ID_V1", Session::Current().userId);
    } else {
        VRXPrefsV1::DeleteKey("VRX_AUTH_PROVIDER_V1");
        VRXPrefsV1::DeleteKey("VRX_AUTH_USER_ID_V1");
    }
    VRXPrefsV1::Save();
    runtimeAuthenticatedSessionV1 = accountLoaded;
    if (!accountLoaded) return ShowLogin(reason.empty() ? "Could not load account." : reason);
    login->FinishLoading([this] {
        engine::Destroy(engine::Ref<engine::Component>(login));
        ShowHome();
    });
}

void PoolAppBootstrap::ShowHome()
{
    Owner().Add<VRXMobileApkTourCarousel16V355052>(*this);
    HomeAudio::PlayHomeOpeningThemeOnceV1043(Owner());
    LegendTournamentUI::LoadPicturesAhead();
    LegendTournamentUI::ReturnFromMatch();
}

void PoolAppBootstrap::SignOut()
{
    if (const auto home = Owner().Get<VRXMobileApkTourCarousel16V355052>())
        engine::Destroy(engine::Ref<engine::Component>(home));
    PoolOnlineRuntime::Ensure()->SignOutAccountV1();
    Session::SignOut();
    runtimeAuthenticatedSessionV1 = false;
    EnterWith(false, {});
    login->ShowStatus("");
}
