/*
 * Keeps a weekly league in the device's preferences. Each count is read through BeginWeekWhenDue,
 * which clears the counts when the stored week is not the present one, so no timer is needed. A
 * registration stores the id of its week and lapses by itself. A match runs from BeginMatch, which
 * sets the active mark, to RecordMatchResult, which counts only while that mark stands.
 */
#include "legacy/league/local_league.h"

#include "device/prefs.h"
#include "engine/storage/preferences.h"

#include <algorithm>
#include <cstdio>

using engine::Preferences;
using League = WeeklyLeagueRuntime;
using std::chrono::days;

namespace {

constexpr int Rules = 14, PaidOutPercent = 80;
const std::string Key = "VRX_WEEKLY_LEAGUE_", StateWeek = Key + "STATE_WEEK", RegisteredWeek = Key + "REGISTERED_WEEK",
                  Played = Key + "MATCHES_PLAYED", Won = Key + "WINS", Lost = Key + "LOSSES", Points = Key + "SCORE",
                  Active = Key + "ACTIVE_MATCH", Level = Key + "MATCH_LEVEL";

std::string IdOf(League::Day week)
{
    const std::chrono::year_month_day date{week};
    char text[16];
    std::snprintf(text, sizeof text, "%04d%02u%02u", int(date.year()), unsigned(date.month()), unsigned(date.day()));
    return text;
}

// All counts are of the present week, a match under way included.
void BeginWeekWhenDue()
{
    const std::string week = IdOf(League::WeekStart(League::Today()));
    // Any other id counts as a new week, so a clock that is set back to an earlier week clears the
    // counts too.
    if (Preferences::GetString(StateWeek) == week) return;
    VRXPrefsV1::SetString(StateWeek, week);
    for (const std::string& count : {Played, Won, Lost, Points, Active}) VRXPrefsV1::SetInt(count, 0);
    VRXPrefsV1::SetInt(Level, League::RuleLevel(League::Today()));
    VRXPrefsV1::Save();
}

int Count(const std::string& key)
{
    BeginWeekWhenDue();
    return std::max(Preferences::GetInt(key), 0);
}

// Count runs before SetInt, so a due change of week comes first and the amount is added to a fresh
// zero.
void Add(const std::string& key, int amount) { VRXPrefsV1::SetInt(key, Count(key) + amount); }

} // namespace

League::Day League::Today() { return std::chrono::floor<days>(std::chrono::system_clock::now()); }

League::Day League::WeekStart(Day today)
{
    // Differences of weekdays wrap into 0 to 6: Friday gives 2, Tuesday 6.
    const unsigned since = (std::chrono::weekday(today) - std::chrono::Wednesday).count();
    return today - days(since);
}

int League::RuleLevel(Day today)
{
    constexpr Day First{std::chrono::year(2020) / 1 / 1}; // a Wednesday
    const auto weeks = (WeekStart(today) - First).count() / 7;
    // The second remainder keeps weeks before First in range: week -1 gives (-1 + 14) % 14 + 1 =
    // 14.
    return int((weeks % Rules + Rules) % Rules) + 1;
}

std::string League::RuleName(int level)
{
    static constexpr const char* Venues[] = {"Corner Pub",     "Rail & Chalk", "Old Town Hall", "Harbour",
                                             "Villa Billiard", "9-Ball",       "Snooker"};
    // Two levels share a venue, the odd one with aim: 13 and 14 both give index 6. The level has
    // to be within 1 to 14, as RuleLevel returns it.
    return std::string(Venues[(level - 1) / 2]) + " - Level " + std::to_string(level) +
           (UsesAimAssist(level) ? " - AIM" : " - NO AIM");
}

bool League::IsRegistered() { return Preferences::GetString(RegisteredWeek) == IdOf(WeekStart(Today())); }

void League::Register()
{
    BeginWeekWhenDue();
    VRXPrefsV1::SetString(RegisteredWeek, IdOf(WeekStart(Today())));
    VRXPrefsV1::Save();
}

int League::MatchesPlayed() { return std::min(Count(Played), MaxMatchesPerWeek); }
int League::Wins() { return Count(Won); }
int League::Score() { return Count(Points); }
int League::PrizeGold() { return IsRegistered() ? EntryFeeGold * PaidOutPercent / 100 : 0; }

int League::MatchesReady()
{
    const int day = int((Today() - WeekStart(Today())).count());
    // On a Friday day is 2, so 30 matches are open; with 12 played, 18 are ready. Unplayed ones
    // stay open until the week ends.
    return std::max(std::min(MatchesUnlockedPerDay * (day + 1), MaxMatchesPerWeek) - MatchesPlayed(), 0);
}

std::string League::TimeLeft()
{
    const auto end = WeekStart(Today()) + days(7);
    const auto left = std::chrono::floor<std::chrono::seconds>(end - std::chrono::system_clock::now()).count();
    char text[32];
    // Hours are not split into days, so a week starts near 168 of them.
    std::snprintf(text, sizeof text, "%02d:%02d:%02d", int(left / 3600), int(left / 60 % 60), int(left % 60));
    return text;
}

std::string League::BeginMatch()
{
    BeginWeekWhenDue();
    if (!IsRegistered()) return "Register first.";
    if (MatchesPlayed() >= MaxMatchesPerWeek) return "You completed all 70 Weekly League matches.";
    // On the week's last day all 70 are open and the check above has caught a full count, so a
    // tomorrow in the same week is certain here.
    if (MatchesReady() == 0) return "No Weekly League matches available yet. More matches unlock tomorrow.";
    VRXPrefsV1::SetInt(Active, 1);
    VRXPrefsV1::SetInt(Level, RuleLevel(Today()));
    VRXPrefsV1::Save();
    return {};
}

bool League::IsPlaying() { return Count(Active) == 1; }

void League::RecordMatchResult(bool won)
{
    // IsPlaying also changes the week when due, so a match that began last week finds its mark
    // cleared and is not counted.
    if (!IsPlaying()) return;
    Add(Played, 1);
    Add(won ? Won : Lost, 1);
    if (won) Add(Points, WinScore);
    // With the mark gone, a second report of the same match changes nothing.
    VRXPrefsV1::SetInt(Active, 0);
    VRXPrefsV1::Save();
}
