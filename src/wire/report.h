#pragma once

#include "engine/data/record.h"

#include <optional>
#include <string>

// What a player tells of another one. The token travels in the body, and nobody writes it down.
struct ReportPostDataV134 {
    std::string idToken, reporterName, reportedId, reportedName, reportedCountry, matchId, reason, details;
    RECORD(ReportPostDataV134, idToken, reporterName, reportedId, reportedName, reportedCountry, matchId, reason,
           details)
};

// The answer. What was not taken has another status than 2xx, and may say why.
struct ReportServerReplyV136 {
    std::optional<bool> ok;
    std::string message;
    RECORD(ReportServerReplyV136, ok, message)
};

struct ReportReason {
    const char *code, *label;
};
inline constexpr ReportReason ReportReasons[] = {{"cheating", "Cheating"},
                                                 {"abuse", "Offensive language"},
                                                 {"harassment", "Harassment"},
                                                 {"inappropriate_profile", "Inappropriate profile"},
                                                 {"other", "Other"}};
constexpr int LongestReport = 400; // in units of UTF-16
