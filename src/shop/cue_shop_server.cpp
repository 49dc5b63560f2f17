#include "shop/cue_shop_server.h"

#include "device/player_identity.h"
#include "device/prefs.h"
#include "engine/core/per_run.h"
#include "engine/data/digest.h"
#include "engine/data/log.h"
#include "engine/data/pieces.h"
#include "engine/storage/preferences.h"
#include "shop/cue_inventory.h"
#include "shop/shop_catalog.h"
#include "shop/shop_request.h"
#include "wire/errand.h"

#include <algorithm>
#include <iterator>
#include <utility>

using Bridge = PoolCueShopServerBridgeV72;
using Cues = VantrelGlobalCueInventory;

namespace {

bool busy = false, isUntold = false; // a cue was taken in hand while the server was asked something else
engine::Subscription equipped;
const engine::PerRun run(busy, isUntold, equipped);

void TellServer(const std::string& cueId);

// `request` names a cue, and whatever else the server must know.
template <class Request>
void Begin(const std::string& operation, Request request, std::function<void(CueResult&)> apply,
           const Bridge::Done& done)
{
    request.cueId = VantrelGlobalShopCatalog::ResolveCueId(request.cueId);
    const char* refusal = busy ? "SHOP BUSY" : request.cueId.empty() ? "INVALID CUE" : nullptr;
    if (!refusal)
        return shop::Ask<CueResult>(busy, "/api/game/cues/" + operation, engine::ToJson(request), std::move(apply),
                                    [done](const CueResult& result) {
                                        if (done) done(result);
                                        if (std::exchange(isUntold, false)) TellServer(Cues::SelectedCue());
                                    });
    if (done) done(shop::Fail<CueResult>(refusal));
}

void TakeInventory(CueResult& result)
{
    shop::ApplyBalances(result);
    if (result.ownedCueIds) Cues::ApplyServerInventory(engine::Join(*result.ownedCueIds, ','), result.selectedCueId);
    VRXPrefsV1::Save();
}

// An answer may get lost. Then the next try is refused, and its refusal tells that the first one was carried out.
void Trade(const char* operation, const std::string& cueId, bool isOwnedAfterwards, const Bridge::Done& done)
{
    const bool isNews = Cues::IsOwned(cueId) != isOwnedAfterwards;
    Begin(operation, CueRequest{cueId}, TakeInventory, [=](const CueResult& answer) {
        CueResult result = answer;
        if (!result.ok && result.ownedCueIds) {
            TakeInventory(result);
            result.ok = isNews && Cues::IsOwned(cueId) == isOwnedAfterwards;
            if (result.ok) result.error.clear();
        }
        if (done) done(result);
    });
}

std::string PendingRechargeKey() { return PlayerIdentity::AccountKey("VRX_CUE_RECHARGE_PENDING_V1_"); }

// Only the server's own word settles a request. Whatever else went wrong, it may have booked the price.
bool IsSettled(const CueResult& result)
{
    static constexpr std::string_view Words[] = {VoidErrand, "UNAVAILABLE", "NOT OWNED", "NEED COINS", "account_banned"};
    return result.ok || std::ranges::find(Words, result.error) != std::end(Words);
}

void Charge(const RechargeRequest& request, const Bridge::Done& done)
{
    Begin(
        "recharge", request,
        [cueId = request.cueId](CueResult& result) {
            shop::ApplyBalances(result);
            Cues::AddCharge(cueId, result.shots);
        },
        [=, pending = PendingRechargeKey()](const CueResult& result) {
            if (IsSettled(result)) VRXPrefsV1::DeleteKey(pending);
            VRXPrefsV1::Save();
            done(result);
        });
}

// A player who tries several cues is faster than the server: it hears of the last one in the end.
void TellServer(const std::string& cueId)
{
    Cues::IsServerHearing = true;
    isUntold = busy;
    if (busy) return;
    Bridge::Equip(cueId, [cueId](const CueResult& result) {
        Cues::IsServerHearing = false;
        if (!result.ok) return engine::LogWarning("VANTREL V72 CUE EQUIP SERVER: " + result.error);
        if (const std::string now = Cues::SelectedCue(); now != cueId) TellServer(now);
    });
}

} // namespace

void Bridge::Install()
{
    equipped = Cues::Equipped.Subscribe([](const std::string& cueId) { TellServer(cueId); });
}

bool Bridge::IsBusy() { return busy; }
void Bridge::Purchase(const std::string& cueId, const Done& done) { Trade("purchase", cueId, true, done); }
void Bridge::Sell(const std::string& cueId, const Done& done) { Trade("sell", cueId, false, done); }

void Bridge::Recharge(const std::string& cueId, int energyPack, const Done& done)
{
    if (!VantrelSocialAuthRuntime::HasAuthenticatedSession()) {
        CueResult result;
        result.ok = Cues::TryRechargePackV484(cueId, energyPack, result.shots, result.price, result.error);
        return done(result);
    }
    if (busy) return done(shop::Fail<CueResult>("SHOP BUSY"));
    // The answer may get lost after the price was booked. Then the next tap first hears what became of that charge, and
    // buys another one only if nobody has paid for it.
    if (auto lost = engine::FromJson<RechargeRequest>(engine::Preferences::GetString(PendingRechargeKey()))) {
        lost->settles = true;
        return Charge(*lost, [=, isSameCue = lost->cueId == cueId](const CueResult& result) {
            if (!IsSettled(result) || (result.ok && isSameCue)) return done(result);
            Recharge(cueId, energyPack, done);
        });
    }
    const Cues::Recharge offer = Cues::OfferRecharge(cueId, energyPack);
    if (!offer.refusal.empty()) return done(shop::Fail<CueResult>(offer.refusal));
    const RechargeRequest request{cueId, energyPack, offer.shots, engine::NewGuid()};
    VRXPrefsV1::SetString(PendingRechargeKey(), engine::ToJson(request));
    VRXPrefsV1::Flush();
    Charge(request, done);
}

// The cue is in the player's hand already: nothing is taken over from the answer.
void Bridge::Equip(const std::string& cueId, const Done& done)
{
    Begin(
        "equip", CueRequest{cueId}, [](CueResult&) {}, done);
}
