/*
 * Binds the addresses for coins, spins, slots, the wheel, the pass and level rewards to the
 * objects that decide about them. A request's body is read into a record, the object is asked, and
 * Json turns its answer into a reply, with 409 where the answer has an `ok` that is false.
 * Handlers that act for somebody take the user from the Identity, never from the body. They keep
 * references, so the objects must outlive `addresses`.
 */
#include "server/addresses/groups.h"
#include "server/addresses/replies.h"
#include "server/rewards/claims.h"
#include "server/rewards/golden_wheel.h"
#include "server/rewards/level_rewards.h"
#include "server/rewards/royal_pass.h"
#include "server/rewards/slots.h"
#include "wire/addresses.h"
#include "wire/errand.h"

namespace server {

namespace {

// Shared by free coins and the daily spin. A body that can't be read gives an empty `requestId`,
// which is passed on like any other.
struct ClaimBody {
    std::string requestId;
    RECORD(ClaimBody, requestId)
};

} // namespace

void OpenRewards(Addresses& addresses, Claims& claims, Slots& slots, GoldenWheel& wheel, RoyalPass& pass,
                 LevelRewards& levels)
{
    // The one way in for this group: who may ask is fixed here, so a new address can't be opened
    // to others by oversight.
    const auto on = [&](const char* method, const std::string& path, Addresses::Handler handler) {
        addresses.On(method, path, Addresses::For::Players, std::move(handler));
    };
    on("GET", address::FreeCoins,
       [&](const Request&, const Identity& by) { return Json(claims.FreeCoins(by.userId)); });
    on("POST", address::ClaimFreeCoins, [&](const Request& request, const Identity& by) {
        return Json(claims.ClaimFreeCoins(by.userId, Body<ClaimBody>(request).requestId));
    });
    on("GET", address::DailySpin,
       [&](const Request&, const Identity& by) { return Json(claims.DailySpin(by.userId)); });
    on("POST", address::TurnDailySpin, [&](const Request& request, const Identity& by) {
        return Json(claims.Spin(by.userId, Body<ClaimBody>(request).requestId));
    });
    // One address for each game, but the handler keeps nothing of `game`: it reads the key back
    // from the path, as what follows the last slash. A key with a slash in it would be cut short
    // there.
    for (const SlotGame& game : SlotGames)
        on("GET", std::string(address::SlotRules) + game.key,
           [&](const Request& request, const Identity&) { return Json(slots.Rules(Operation(request))); });
    on("POST", address::SpinSlots, [&](const Request& request, const Identity& by) {
        // The same body is read twice, first only to see whether it names an errand, then as the
        // spin itself.
        const bool isErrand = !Body<ErrandHead>(request).errand.empty();
        return Json(slots.Spin(by.userId, Body<SlotSpinRequest>(request), isErrand));
    });
    on("POST", address::ClaimSlotWin, [&](const Request& request, const Identity& by) {
        return Json(slots.Claim(by.userId, Body<SlotClaimRequest>(request).spinId));
    });
    on("POST", address::GoldenWheel, [&](const Request&, const Identity& by) { return Json(wheel.State(by.userId)); });
    on("POST", address::TurnGoldenWheel,
       [&](const Request&, const Identity& by) { return Json(wheel.Spin(by.userId)); });
    on("POST", address::ClaimWheelPrizes,
       [&](const Request&, const Identity& by) { return Json(wheel.Claim(by.userId)); });
    on("POST", address::TakeWheelCue,
       [&](const Request&, const Identity& by) { return Json(wheel.TakeCue(by.userId)); });
    on("GET", address::RoyalPass, [&](const Request&, const Identity& by) { return Json(pass.Status(by.userId)); });
    on("POST", address::ClaimPassDay, [&](const Request& request, const Identity& by) {
        return Json(pass.Claim(by.userId, Body<RoyalPassClaimRequest>(request).day));
    });
    on("GET", address::LevelRewards,
       [&](const Request&, const Identity& by) { return Json(levels.Status(by.userId)); });
}

} // namespace server
