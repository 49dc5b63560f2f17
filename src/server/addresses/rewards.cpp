#include "server/addresses/groups.h"
#include "server/addresses/replies.h"
#include "server/rewards/claims.h"
#include "server/rewards/golden_wheel.h"
#include "server/rewards/level_rewards.h"
#include "server/rewards/royal_pass.h"
#include "server/rewards/slots.h"
#include "wire/errand.h"

namespace server {

namespace {

struct ClaimBody {
    std::string requestId;
    RECORD(ClaimBody, requestId)
};

} // namespace

void OpenRewards(Addresses& addresses, Claims& claims, Slots& slots, GoldenWheel& wheel, RoyalPass& pass,
                 LevelRewards& levels)
{
    const auto on = [&](const char* method, const std::string& name, Addresses::Handler handler) {
        addresses.On(method, "/api/game/" + name, Addresses::For::Players, std::move(handler));
    };
    on("GET", "free-coins/status",
       [&](const Request&, const Identity& by) { return Json(claims.FreeCoins(by.userId)); });
    on("POST", "free-coins/claim", [&](const Request& request, const Identity& by) {
        return Json(claims.ClaimFreeCoins(by.userId, Body<ClaimBody>(request).requestId));
    });
    on("GET", "daily-spin/status",
       [&](const Request&, const Identity& by) { return Json(claims.DailySpin(by.userId)); });
    on("POST", "daily-spin/spin", [&](const Request& request, const Identity& by) {
        return Json(claims.Spin(by.userId, Body<ClaimBody>(request).requestId));
    });
    for (const SlotGame& game : SlotGames)
        on("GET", "game-buttons/" + std::string(game.key),
           [&](const Request& request, const Identity&) { return Json(slots.Rules(Operation(request))); });
    on("POST", "slotsSpinV2", [&](const Request& request, const Identity& by) {
        const bool isErrand = !Body<ErrandHead>(request).errand.empty();
        return Settled(slots.Spin(by.userId, Body<SlotSpinRequest>(request), isErrand));
    });
    on("POST", "slotsClaimV2", [&](const Request& request, const Identity& by) {
        return Settled(slots.Claim(by.userId, Body<SlotClaimRequest>(request).spinId));
    });
    on("POST", "gwstate", [&](const Request&, const Identity& by) { return Json(wheel.State(by.userId)); });
    on("POST", "gwspin", [&](const Request&, const Identity& by) { return Settled(wheel.Spin(by.userId)); });
    on("POST", "gwclaim", [&](const Request&, const Identity& by) { return Json(wheel.Claim(by.userId)); });
    on("POST", "upgw", [&](const Request&, const Identity& by) { return Json(wheel.TakeCue(by.userId)); });
    on("GET", "royal-pass/status", [&](const Request&, const Identity& by) { return Json(pass.Status(by.userId)); });
    on("POST", "royal-pass/claim", [&](const Request& request, const Identity& by) {
        return Settled(pass.Claim(by.userId, Body<RoyalPassClaimRequest>(request).day));
    });
    on("GET", "level-rewards/status",
       [&](const Request&, const Identity& by) { return Json(levels.Status(by.userId)); });
}

} // namespace server
