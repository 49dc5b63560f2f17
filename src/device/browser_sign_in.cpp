#include "device/browser_sign_in.h"

#include "device/pref_keys.h"
#include "device/prefs.h"
#include "device/server_address.h"
#include "engine/core/event.h"
#include "engine/core/frame.h"
#include "engine/core/per_run.h"
#include "engine/core/routine.h"
#include "engine/data/clock.h"
#include "engine/data/digest.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/platform/services.h"
#include "engine/storage/preferences.h"

#include <cstdlib>

using Browser = VRXAndroidBrowserGoogleLoginV1;
using engine::Preferences;

namespace {

constexpr std::string_view Link = "vantrelglobal://auth";
constexpr int64_t PendingLifetimeSeconds = 900;
constexpr size_t LongestToken = 8192;
constexpr float SecondsToReturn = 3;
constexpr const char *Cancelled = "Google sign-in was cancelled. Please try again.",
                     *NotCompleted = "Google sign-in was not completed. Please try again.";

Browser::Token onToken;
Browser::Failure onFailure;
bool leftApp = false;
engine::Subscription focus;
engine::RoutineHandle cancelCheck;
const engine::PerRun run(onToken, onFailure, leftApp, focus, cancelCheck);

int64_t NowSeconds() { return engine::UnixMilliseconds() / 1000; }

std::string Setting(const char* name, const std::string& otherwise)
{
    const char* set = std::getenv(name);
    return set && *set ? set : otherwise;
}

std::string Escaped(std::string_view text)
{
    std::string escaped;
    for (const char c : text) {
        const bool isPlain = (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') ||
                             std::string_view("-_.~").find(c) != std::string_view::npos;
        const auto byte = uint8_t(c);
        escaped += isPlain ? std::string(1, c) : "%" + engine::ToUpper(engine::Hex({&byte, 1}));
    }
    return escaped;
}

int HexDigit(char c)
{
    return c >= '0' && c <= '9' ? c - '0' : (c | 32) >= 'a' && (c | 32) <= 'f' ? (c | 32) - 'a' + 10 : -1;
}

// Empty when it is written wrongly.
std::string Unescaped(std::string_view text)
{
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] != '%') {
            plain += text[i] == '+' ? ' ' : text[i];
            continue;
        }
        const bool hasTwo = i + 2 < text.size();
        const int high = hasTwo ? HexDigit(text[i + 1]) : -1, low = hasTwo ? HexDigit(text[i + 2]) : -1;
        if (high < 0 || low < 0) return {};
        plain += char(high * 16 + low);
        i += 2;
    }
    return plain;
}

void Finish(const std::string& idToken, const std::string& nonce, const std::string& error)
{
    focus.End();
    cancelCheck.Stop();
    const auto token = std::exchange(onToken, nullptr);
    const auto failure = std::exchange(onFailure, nullptr);
    if (!error.empty() && failure) failure(error);
    if (error.empty() && token) token(idToken, nonce);
}

engine::Routine GiveUpSoon()
{
    co_await engine::Seconds(SecondsToReturn);
    if (onToken) Finish({}, {}, NotCompleted);
}

void NoteFocus(bool focused)
{
    if (!focused) {
        leftApp = true;
    } else if (std::exchange(leftApp, false)) {
        cancelCheck.Stop();
        cancelCheck = engine::Routines::Start(GiveUpSoon());
    }
}

} // namespace

std::string Browser::RandomUrlSafe(int bytes) { return engine::Base64Url(engine::SecureBytes(size_t(bytes))); }

std::string Browser::Param(std::string_view url, std::string_view name)
{
    size_t from = url.find_first_of("?#");
    while (from != url.npos) {
        const size_t to = url.find_first_of("&#", ++from);
        const std::string_view piece = url.substr(from, to - from);
        const size_t equals = piece.find('=');
        if (equals != piece.npos && piece.substr(0, equals) == name) return Unescaped(piece.substr(equals + 1));
        from = to;
    }
    return {};
}

void Browser::Begin(Token whenSigned, Failure whenFailed)
{
    onToken = std::move(whenSigned);
    onFailure = std::move(whenFailed);
    leftApp = false;
    const std::string state = RandomUrlSafe(24), nonce = RandomUrlSafe(24);
    VRXPrefsV1::SetString(prefs::BrowserSignInState, state);
    VRXPrefsV1::SetString(prefs::BrowserSignInNonce, nonce);
    VRXPrefsV1::SetString(prefs::BrowserSignInStarted, std::to_string(NowSeconds()));
    VRXPrefsV1::Flush();
    focus = engine::FrameEvents::FocusChanged.Subscribe(NoteFocus);

    const std::pair<const char*, std::string> parameters[] = {
        {"client_id", Setting("VANTREL_SIGN_IN_CLIENT", "vantrel")},
        {"redirect_uri", GameServerAddress::Url("/vrx-native-google-return.html")},
        {"response_type", "id_token"},
        {"scope", "openid email profile"},
        {"nonce", nonce},
        {"state", state},
        {"prompt", "select_account"}};
    std::string address = Setting("VANTREL_SIGN_IN_PAGE", GameServerAddress::Url("/test-sign-in"));
    for (const auto& [name, value] : parameters)
        address += (name == parameters[0].first ? "?" : "&") + std::string(name) + "=" + Escaped(value);
    engine::LogInfo("VRX_HUAWEI_BROWSER_GOOGLE_V1: no Google Play Services, opening browser sign-in.");
    engine::platform::OpenBrowser(address);
}

bool Browser::IsDeepLink(std::string_view url) { return engine::EqualIgnoringCase(url.substr(0, Link.size()), Link); }

void Browser::OnDeepLink(const std::string& url, const Token& unawaited)
{
    if (!IsDeepLink(url)) return;
    const std::string state = Preferences::GetString(prefs::BrowserSignInState),
                      nonce = Preferences::GetString(prefs::BrowserSignInNonce);
    const int64_t started = std::atoll(Preferences::GetString(prefs::BrowserSignInStarted).c_str());
    if (state.empty() || !engine::EqualSecrets(state, Param(url, "state"))) return;
    if (NowSeconds() - started > PendingLifetimeSeconds) return;
    for (const char* key : {prefs::BrowserSignInState, prefs::BrowserSignInNonce, prefs::BrowserSignInStarted})
        VRXPrefsV1::DeleteKey(key);
    VRXPrefsV1::Flush();

    const std::string token = Param(url, "id_token");
    const bool isGood = Param(url, "error").empty() && !token.empty() && token.size() < LongestToken && !nonce.empty();
    if (onToken)
        Finish(token, nonce, isGood ? "" : Cancelled);
    else if (isGood)
        unawaited(token, nonce);
}
