// What anybody may ask: prices, who waits, who is best, and whether the game is new enough.
#include "server/addresses/groups.h"
#include "server/addresses/replies.h"
#include "server/economy/economy.h"
#include "server/matchmaking/queue.h"
#include "server/rankings/rankings.h"
#include "wire/addresses.h"
#include "wire/client_policy.h"

namespace server {

namespace {

// Written by hand, with each level as a quoted key: two players on level 3 and one on level 5 give
// "levels":{"3":2,"5":1}. The comma goes before all but the first, and an empty queue gives an
// empty object.
Reply Waiting(const Queue& queue, int64_t now)
{
    std::string levels;
    for (const auto& [level, players] : queue.WaitingByLevel())
        levels += (levels.empty() ? "\"" : ",\"") + std::to_string(level) + "\":" + std::to_string(players);
    return {200, "{\"serverTime\":" + std::to_string(now) + ",\"levels\":{" + levels + "}}"};
}

} // namespace

// The handlers run after this function has returned and hold references, `allowedBuild` included,
// so what is passed in must outlive `addresses`.
void OpenLists(Addresses& addresses, const Economy& economy, const Queue& queue, Rankings& rankings, Clock& clock,
               const std::string& allowedBuild)
{
    using enum Addresses::For;
    addresses.On("GET", address::LevelEconomy, Anybody,
                 [&](const Request&, const Identity&) { return Json(economy.All()); });
    // An empty `allowedBuild` makes `enabled` false. `ok` is true either way, so Json answers 200
    // and not 409.
    addresses.On("GET", address::ClientPolicy, Anybody, [&](const Request&, const Identity&) {
        return Json(
            ClientPolicy{.ok = true, .enabled = !allowedBuild.empty(), .allowedBuilds = {.android = allowedBuild}});
    });
    addresses.On("GET", address::WeeklyTopRewards, Anybody,
                 [&](const Request&, const Identity&) { return Json(rankings.WeeklyRewards()); });
    addresses.On("GET", address::WaitingInLobby, Anybody,
                 [&](const Request&, const Identity&) { return Waiting(queue, clock.Now()); });
}

} // namespace server
