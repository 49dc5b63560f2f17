/*
 * Keeps one film link for each account in the preferences, beside a switch that says whether it
 * plays. SaveAndEnable asks for ownership, has TryValidateUrl check and normalise the link, then
 * stores both values. Without an account the keys are empty, and the methods here stop before they
 * read or write with them.
 */
#include "shop/video_link.h"

#include "device/player_identity.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "engine/data/text.h"
#include "engine/net/address.h"
#include "engine/storage/preferences.h"
#include "shop/print_inventory.h"
#include "shop/shop_catalog.h"

#include <algorithm>
#include <filesystem>

using engine::Preferences;
using Settings = VRXVipVideoPrintSettings;

namespace {

constexpr size_t LongestLink = 4096;
constexpr std::string_view OnThisComputer = "file://";

// None without an account.
std::string Key(const char* what)
{
    const std::string account = PlayerIdentity::Id();
    return account.empty() ? "" : prefs::VideoPrint + engine::EscapedForAddress(account) + "/" + what;
}
std::string UrlKey() { return Key("url"); }
std::string EnabledKey() { return Key("enabled"); }

bool EndsWithOne(const std::string& path, std::initializer_list<std::string_view> endings)
{
    return std::ranges::any_of(endings,
                               [&](std::string_view ending) { return engine::ToLower(path).ends_with(ending); });
}

// Their addresses lead to a page, never to a film.
bool IsPageOfFilms(const std::string& host)
{
    return std::ranges::any_of(
        std::initializer_list<std::string_view>{"youtu.be", "youtube.com", "youtube-nocookie.com"},
        [&](std::string_view site) { return host == site || host.ends_with("." + std::string(site)); });
}

std::string TryLocalFile(const std::string& path, std::string& normalised)
{
    // With an error code, a path that can't be examined counts as no file instead of throwing.
    std::error_code error;
    if (!std::filesystem::is_regular_file(path, error)) return "Choose a video file from this PC.";
    if (!EndsWithOne(path, {".mp4", ".webm", ".m4v", ".mov"})) return "Choose an MP4, WebM, M4V or MOV video.";
    normalised = std::string(OnThisComputer) + path;
    return "";
}

} // namespace

std::string Settings::FileOf(std::string_view url)
{
    return url.starts_with(OnThisComputer) ? std::string(url.substr(OnThisComputer.size())) : "";
}

bool Settings::IsOwned()
{
    // Having bought the print isn't enough: the catalogue must still list it as enabled.
    if (UrlKey().empty() || !PrintsOnDevice::IsOwned(ProductId)) return false;
    const ShopProduct* product = VantrelGlobalShopCatalog::Find(ProductId);
    return product && product->enabled;
}

std::string Settings::Url()
{
    const std::string key = UrlKey();
    return key.empty() ? "" : Preferences::GetString(key);
}

// Ownership is asked anew each time, so a stored 1 doesn't play the film once the print is gone.
bool Settings::Enabled() { return !Url().empty() && Preferences::GetInt(EnabledKey()) == 1 && IsOwned(); }

std::string Settings::TryValidateUrl(std::string_view raw, std::string& normalised)
{
    // Cleared first, so that a refusal never leaves an earlier link behind. The length is that of
    // the raw text, blanks around it included.
    normalised.clear();
    const std::string text(engine::Trim(raw));
    if (text.empty() || engine::Utf16Length(raw) > LongestLink) return "Paste a video link or choose a file.";
    // Where files aren't taken, such a text falls through to the address check and is refused
    // there, as its scheme isn't https.
    if (const std::string file = text.starts_with('/') ? text : FileOf(text); TakesFiles && !file.empty())
        return TryLocalFile(file, normalised);
    const auto address = engine::ReadAddress(text);
    if (!address || address->scheme != "https" || !address->user.empty())
        return "Paste an HTTPS video link or choose a video from your PC.";
    if (IsPageOfFilms(address->host)) return "Use a direct video link on this device.";
    // A .mov passes as a local file but not as a link.
    if (!EndsWithOne(address->path, {".mp4", ".webm", ".m4v"})) return "Use a direct MP4, WebM or M4V file link.";
    normalised = address->full;
    return "";
}

std::string Settings::SaveAndEnable(std::string_view raw)
{
    if (!IsOwned()) return "Purchase VIP Video Print first.";
    std::string link;
    if (const std::string problem = TryValidateUrl(raw, link); !problem.empty()) return problem;
    VRXPrefsV1::SetString(UrlKey(), link);
    VRXPrefsV1::SetInt(EnabledKey(), 1);
    VRXPrefsV1::Save();
    return "";
}

void Settings::Disable()
{
    // No link also covers no account, so the switch is never written under an empty key.
    if (Url().empty()) return;
    VRXPrefsV1::SetInt(EnabledKey(), 0);
    VRXPrefsV1::Save();
}

void Settings::Clear()
{
    // Must come before the deletion: once the link is gone, Disable does nothing and the switch
    // would stay at 1.
    Disable();
    if (Url().empty()) return;
    VRXPrefsV1::DeleteKey(UrlKey());
    VRXPrefsV1::Save();
}
