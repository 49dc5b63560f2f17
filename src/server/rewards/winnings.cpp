#include "server/rewards/winnings.h"

#include "engine/data/clock.h"

#include <set>
#include <utility>

namespace server {

namespace {

constexpr double LookEverySeconds = 5;
constexpr int64_t MostAtOnce = 500; // matches wait meanwhile
constexpr int64_t LongestShowMs = 60'000;
constexpr int64_t RememberedMs = engine::DayMs; // for phones that ask again
constexpr int64_t MostRemembered = 200;         // of an account, which can spin all day

} // namespace

Winnings::Winnings(Database& database, Accounts& accounts, Sessions& sessions, History& history, Clock& clock)
    : database(database), accounts(accounts), sessions(sessions), history(history), clock(clock)
{
    PayOverdue();
    clock.Every(LookEverySeconds, [this] { PayOverdue(); });
}

void Winnings::Keep(const std::string& userId, const std::string& id, const Winning& winning, double showSeconds)
{
    database.Run("INSERT INTO winnings (user_id, id, due_ms, paid, record) VALUES (?1, ?2, ?3, 0, ?4)", userId, id,
                 clock.Now() + int64_t(showSeconds * 1000), engine::ToJson(winning));
    database.Run("DELETE FROM winnings WHERE user_id = ?1 AND id IN (SELECT id FROM winnings "
                 "WHERE user_id = ?1 AND paid = 1 ORDER BY due_ms DESC LIMIT -1 OFFSET ?2)",
                 userId, MostRemembered);
}

std::optional<Winning> Winnings::Find(const std::string& userId, const std::string& id)
{
    auto rows = database.Select("SELECT record FROM winnings WHERE user_id = ?1 AND id = ?2", userId, id);
    return rows.Next() ? engine::FromJson<Winning>(rows.Text(0)).record : std::nullopt;
}

bool Winnings::Pay(const std::string& userId, const std::string& id)
{
    Transaction transaction(database);
    const auto winning = Find(userId, id);
    bool isOpen = false;
    {
        auto rows = database.Select("SELECT 1 FROM winnings WHERE user_id = ?1 AND id = ?2 AND paid = 0", userId, id);
        isOpen = rows.Next();
    }
    if (!winning || !isOpen) return false;
    accounts.Change(userId, [&](Account& account) {
        const Account before = account;
        account.coins += winning->coins;
        account.gold += winning->gold;
        if (!winning->game.empty()) history.AddChange("Win in " + winning->game, before, account);
    });
    database.Run("UPDATE winnings SET paid = 1 WHERE user_id = ?1 AND id = ?2", userId, id);
    transaction.Commit();
    return true;
}

std::vector<Winning> Winnings::PayAll(const std::string& userId, const std::string& idsBeginWith)
{
    std::vector<std::string> open;
    for (auto rows = database.Select("SELECT id FROM winnings WHERE user_id = ?1 AND paid = 0", userId); rows.Next();)
        if (rows.Text(0).starts_with(idsBeginWith)) open.push_back(rows.Text(0));
    std::vector<Winning> paid;
    for (const std::string& id : open)
        if (Pay(userId, id)) paid.push_back(Find(userId, id).value());
    return paid;
}

void Winnings::PayOverdue()
{
    const int64_t now = clock.Now();
    std::vector<std::pair<std::string, std::string>> overdue;
    // One that is due later than any game lasts was kept while the clock was ahead.
    for (auto rows = database.Select("SELECT user_id, id FROM winnings WHERE paid = 0 AND NOT due_ms BETWEEN ?1 AND ?2 "
                                     "LIMIT ?3",
                                     now + 1, now + LongestShowMs, MostAtOnce);
         rows.Next();)
        overdue.emplace_back(rows.Text(0), rows.Text(1));
    std::set<std::string> players;
    for (const auto& [userId, id] : overdue)
        if (Pay(userId, id)) players.insert(userId);
    for (const std::string& userId : players) sessions.PushAccount(userId);
    database.Run("DELETE FROM winnings WHERE paid = 1 AND due_ms < ?1", now - RememberedMs);
}

} // namespace server
