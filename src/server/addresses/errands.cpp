#include "server/addresses/errands.h"

#include "engine/data/clock.h"
#include "server/addresses/replies.h"
#include "wire/errand.h"

namespace server {

namespace {

constexpr int64_t RememberedMs = 7 * engine::DayMs;
constexpr size_t LongestId = 64;

} // namespace

Errands::Errands(Database& database, Sessions& sessions, Clock& clock)
    : database(database), sessions(sessions), clock(clock)
{
    clock.Every(
        3600, [this] { this->database.Run("DELETE FROM errands WHERE at_ms < ?1", this->clock.Now() - RememberedMs); });
}

std::optional<Reply> Errands::Find(const std::string& userId, const std::string& id)
{
    auto rows = database.Select("SELECT status, answer FROM errands WHERE user_id = ?1 AND id = ?2", userId, id);
    return rows.Next() ? std::optional(Reply{int(rows.Whole(0)), rows.Text(1)}) : std::nullopt;
}

// An earlier phone minds its own ids. They are noted even so: before it has heard the answer it may be updated.
Reply Errands::Once(const std::string& userId, const Request& request, const std::function<Reply()>& carryOut)
{
    const auto head = Body<ErrandHead>(request);
    const bool isEarlier = head.errand.empty();
    const std::string& id = isEarlier ? head.requestId : head.errand;
    if (id.empty() || (isEarlier && id.size() > LongestId)) return carryOut();
    if (id.size() > LongestId) return Refuse(400, "unavailable");
    Transaction transaction(database);
    std::optional<Reply> reply = isEarlier ? std::nullopt : Find(userId, id);
    if (!reply) {
        reply = head.settles && !isEarlier ? Refuse(409, VoidErrand) : carryOut();
        database.Run("INSERT OR REPLACE INTO errands (user_id, id, at_ms, status, answer) VALUES (?1, ?2, ?3, ?4, ?5)",
                     userId, id, clock.Now(), int64_t(reply->status), reply->body);
    }
    transaction.Commit();
    if (!isEarlier)
        reply->body = BesideEachOther(engine::ToJson(ErrandTail{sessions.DescribeNow(userId)}), reply->body);
    return *reply;
}

} // namespace server
