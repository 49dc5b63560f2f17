#include "server/reports/reports.h"

#include "engine/data/log.h"
#include "engine/data/text.h"

#include <algorithm>

namespace server {

namespace {

Reply Say(int status, bool ok, const char* message)
{
    return {status, engine::ToJson(ReportServerReplyV136{ok, message})};
}

} // namespace

Reply Reports::Take(const ReportPostDataV134& report)
{
    const auto reporter = signIns.Check(report.idToken);
    if (!reporter) return Say(401, false, "Sign in again.");
    const auto reported = accounts.FindPublic(report.reportedId);
    const bool hasReason = std::any_of(std::begin(ReportReasons), std::end(ReportReasons),
                                       [&](const ReportReason& reason) { return report.reason == reason.code; });
    if (!reported || reported->userId == reporter->userId) return Say(400, false, "Nobody has this id.");
    if (!hasReason) return Say(400, false, "A reason is missing.");
    if (engine::Utf16Length(report.details) > size_t(LongestReport)) return Say(413, false, "The text is too long.");

    database.Run("INSERT INTO reports (at_ms, reporter, reported, match_id, reason, details) "
                 "VALUES (?1, ?2, ?3, ?4, ?5, ?6)",
                 clock.Now(), reporter->userId, reported->userId, engine::CutUtf16(report.matchId, LongestName),
                 report.reason, report.details);
    engine::LogInfo("a player was reported for " + report.reason + ": " + reported->publicId);
    return Say(200, true, "");
}

} // namespace server
