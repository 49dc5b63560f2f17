#pragma once

#include "engine/core/component.h"

#include <cstdint>
#include <string>
#include <string_view>

// What the profile counts by itself, on this device.

// The number that players know this one by. The server gives it; until it has, the device makes one up and keeps it.
std::string EnsureAccountId();

// Balls that the signed-in player has potted in all matches. A match may report as often as it likes: only what is new
// since its last report counts, and a ball that was put back counts no more.
struct PoolOnlinePottedTotalV16 {
    static int64_t ReadForCurrentAccount();
    static void RecordMatchProgress(const std::string& matchId, int potted);
};

// How long the account exists, by the server's clock.
struct PoolRegistrationAgeV1 {
    static void Observe(const std::string& userId, int64_t registeredAtMs);
    static constexpr const char* Unknown = "--";
    static std::string Format(double serverNowMs);
    static std::string FormatAt(int64_t registeredAtMs, int64_t nowMs); // "3d 04:05:06"
};

// Time with the game in front, and the days on which there was some.
class ReferenceActivityTrackerV1 final : public engine::Component {
public:
    static void StartReferenceActivityTrackingV1();
    static std::string TotalTime();
    static int ActiveDays();
    static std::string FormatTime(int64_t seconds); // "12m 5s", "3h 7m"
    // The dates with today's among them; a list that has it already stays as it is.
    static std::string WithDate(std::string_view dates, std::string_view today);

    void Update() override;
    void OnApplicationFocus(bool hasFocus) override { isInFront = hasFocus; }
    void OnApplicationPause(bool paused) override;
    void OnApplicationQuit() override { Store(); }

private:
    void Store();
    float unsaved = 0, nextDayCheck = 0;
    std::string countedFor; // the account whose days were counted last
    bool isInFront = true;
};
