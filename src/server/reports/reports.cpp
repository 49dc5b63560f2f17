#include "server/reports/reports.h"

#include "engine/data/clock.h"
#include "engine/data/log.h"
#include "engine/data/text.h"

#include <algorithm>

namespace server {

namespace {

constexpr int64_t MostReportsADay = 20, MostKept = 100'000;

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

    const auto match = matches.FindStored(report.matchId);
    if (!match || match->SeatOf(reporter->userId) < 0 || match->SeatOf(reported->userId) < 0)
        return Say(403, false, "You have not played each other.");
    auto known = database.Select("SELECT COUNT(*), IFNULL(SUM(match_id = ?2), 0) FROM reports "
                                 "WHERE reporter = ?1 AND at_ms BETWEEN ?3 AND ?4",
                                 reporter->userId, match->id, clock.Now() - engine::DayMs, clock.Now());
    known.Next();
    if (known.Whole(0) >= MostReportsADay || known.Whole(1) > 0)
        return Say(429, false, "You have reported this already.");

    database.Run("DELETE FROM reports WHERE id <= (SELECT MAX(id) FROM reports) - ?1", MostKept);
    database.Run("INSERT INTO reports (at_ms, reporter, reported, match_id, reason, details) "
                 "VALUES (?1, ?2, ?3, ?4, ?5, ?6)",
                 clock.Now(), reporter->userId, reported->userId, match->id, report.reason, report.details);
    engine::LogInfo("a player was reported for " + report.reason + ": " + reported->publicId);
    return Say(200, true, "");
}

} // namespace server
