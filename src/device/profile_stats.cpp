#include "device/profile_stats.h"

#include "device/player_identity.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "device/server_clock.h"
#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/data/clock.h"
#include "engine/data/digest.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <limits>
#include <random>

using engine::Preferences;
using Tracker = ReferenceActivityTrackerV1;

namespace {

constexpr float StoreEvery = 15, DayCheckEvery = 60, LongestFrame = 1; // a longer one is the device's sleep

int64_t ReadNumber(const std::string& key)
{
    return std::max<int64_t>(std::strtoll(Preferences::GetString(key, "0").c_str(), nullptr, 10), 0);
}

std::string DatesKey()
{
    const std::string id = Preferences::GetString(prefs::AccountId);
    return engine::IsBlank(id) ? "" : prefs::ActiveDates + id;
}

} // namespace

std::string EnsureAccountId()
{
    constexpr size_t Longest = 19;
    std::string id = Preferences::GetString(prefs::AccountId);
    if (!engine::IsBlank(id)) return id;
    id = std::to_string(engine::UtcTicks() ^ (int64_t(100'000 + std::random_device{}() % 899'999) << 21));
    std::erase(id, '-');
    id.resize(std::min(id.size(), Longest));
    VRXPrefsV1::SetString(prefs::AccountId, id);
    VRXPrefsV1::Save();
    return id;
}

int64_t PoolOnlinePottedTotalV16::ReadForCurrentAccount()
{
    return ReadNumber(PlayerIdentity::AccountKey(prefs::LifetimePotted));
}

void PoolOnlinePottedTotalV16::RecordMatchProgress(const std::string& matchId, int potted)
{
    // Only the running match can report, so only the last one is remembered.
    const std::string matchKey = PlayerIdentity::AccountKey(prefs::PottedInMatch), countKey = matchKey + "_COUNT_V17";
    const int counted = Preferences::GetString(matchKey) == matchId ? Preferences::GetInt(countKey) : 0;
    if (potted == counted) return;
    VRXPrefsV1::SetString(matchKey, matchId);
    VRXPrefsV1::SetInt(countKey, potted);
    VRXPrefsV1::SetString(PlayerIdentity::AccountKey(prefs::LifetimePotted),
                          std::to_string(std::max<int64_t>(ReadForCurrentAccount() + potted - counted, 0)));
    VRXPrefsV1::Save();
}

void PoolRegistrationAgeV1::Observe(const std::string& userId, int64_t registeredAtMs)
{
    if (registeredAtMs > 0 && userId == PlayerIdentity::Id())
        VRXPrefsV1::SetString(PlayerIdentity::AccountKey(prefs::RegisteredAt), std::to_string(registeredAtMs));
}

std::string PoolRegistrationAgeV1::Format(double serverNowMs)
{
    return FormatAt(ReadNumber(PlayerIdentity::AccountKey(prefs::RegisteredAt)), int64_t(serverNowMs));
}

std::string PoolRegistrationAgeV1::FormatAt(int64_t registeredAtMs, int64_t nowMs)
{
    if (registeredAtMs < 1 || registeredAtMs > nowMs) return Unknown;
    const int64_t seconds = (nowMs - registeredAtMs) / 1000, days = seconds / 86'400;
    char text[32];
    std::snprintf(text, sizeof text, "%02d:%02d:%02d", int(seconds / 3600 % 24), int(seconds / 60 % 60),
                  int(seconds % 60));
    return (days > 0 ? std::to_string(days) + "d " : "") + text;
}

void Tracker::StartReferenceActivityTrackingV1()
{
    const auto object = engine::Object::Create("PROFILE REAL ACTIVE DAYS V1");
    object->KeepAcrossLoads();
    object->Add<Tracker>();
}

std::string Tracker::FormatTime(int64_t seconds)
{
    const int64_t minutes = seconds / 60;
    return seconds >= 3600 ? std::to_string(seconds / 3600) + "h " + std::to_string(minutes % 60) + "m"
                           : std::to_string(minutes) + "m " + std::to_string(seconds % 60) + "s";
}

std::string Tracker::TotalTime() { return FormatTime(std::max(Preferences::GetInt(prefs::TotalSeconds), 0)); }

std::string Tracker::WithDate(std::string_view dates, std::string_view today)
{
    if (dates.find(today) != dates.npos) return std::string(dates);
    return dates.empty() ? std::string(today) : std::string(dates) + "," + std::string(today);
}

int Tracker::ActiveDays()
{
    const std::string dates = DatesKey().empty() ? "" : Preferences::GetString(DatesKey());
    return dates.empty() ? 0 : 1 + int(std::count(dates.begin(), dates.end(), ','));
}

void Tracker::Update()
{
    if (!isInFront) return;
    unsaved += std::min(engine::Time::UnscaledDelta(), LongestFrame);
    if (unsaved >= StoreEvery) Store();
    const std::string key = DatesKey();
    const bool isDue = key != countedFor || engine::Time::Unscaled() >= nextDayCheck; // another account begins at once
    if (key.empty() || !isDue) return;
    countedFor = key;
    nextDayCheck = engine::Time::Unscaled() + DayCheckEvery;
    const std::time_t now = ServerClock::UnixMs() / 1000;
    char today[16];
    std::strftime(today, sizeof today, "%Y-%m-%d", std::gmtime(&now));
    VRXPrefsV1::SetString(key, WithDate(Preferences::GetString(key), today));
    VRXPrefsV1::Save();
}

void Tracker::OnApplicationPause(bool paused)
{
    if (paused) Store();
}

void Tracker::Store()
{
    const int64_t total = std::max(Preferences::GetInt(prefs::TotalSeconds), 0) + engine::RoundToEven(unsaved);
    unsaved = 0;
    VRXPrefsV1::SetInt(prefs::TotalSeconds, int(std::min<int64_t>(total, std::numeric_limits<int>::max())));
    VRXPrefsV1::Save();
}
