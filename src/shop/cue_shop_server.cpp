#include "shop/cue_shop_server.h"

#include "device/player_identity.h"
#include "device/prefs.h"
#include "engine/data/digest.h"
#include "engine/data/log.h"
#include "engine/storage/preferences.h"
#include "shop/cue_inventory.h"
#include "shop/shop_catalog.h"
#include "shop/shop_request.h"

#include <utility>

using Bridge = PoolCueShopServerBridgeV72;
using Cues = VantrelGlobalCueInventory;

namespace {

bool busy = false, isUntold = false; // a cue was taken in hand while the server was asked something else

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
    if (result.ownedCueIds) {
        std::string csv;
        for (const std::string& id : *result.ownedCueIds) csv += id + ",";
        Cues::ApplyServerInventory(csv, result.selectedCueId);
    }
    VRXPrefsV1::Save();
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
    static engine::Subscription equipped;
    equipped = Cues::Equipped.Subscribe([](const std::string& cueId) { TellServer(cueId); });
}

bool Bridge::IsBusy() { return busy; }
void Bridge::Purchase(const std::string& cueId, const Done& done)
{
    Begin("purchase", CueRequest{cueId}, TakeInventory, done);
}
void Bridge::Sell(const std::string& cueId, const Done& done) { Begin("sell", CueRequest{cueId}, TakeInventory, done); }

void Bridge::Recharge(const std::string& cueId, int energyPack, const Done& done)
{
    if (!VantrelSocialAuthRuntime::HasAuthenticatedSession()) {
        CueResult result;
        result.ok = Cues::TryRechargePackV484(cueId, energyPack, result.shots, result.price, result.error);
        return done(result);
    }
    const Cues::Recharge offer = Cues::OfferRecharge(cueId, energyPack);
    if (!offer.refusal.empty()) return done(shop::Fail<CueResult>(offer.refusal));
    if (busy) return done(shop::Fail<CueResult>("SHOP BUSY"));
    // The answer may get lost after the price was booked: then the next try asks for the same charge again.
    const std::string pending = PlayerIdentity::AccountKey("VRX_CUE_RECHARGE_PENDING_V1_") + "_" + cueId;
    const auto lost = engine::FromJson<RechargeRequest>(engine::Preferences::GetString(pending));
    const RechargeRequest request = lost ? *lost : RechargeRequest{cueId, energyPack, offer.shots, engine::NewGuid()};
    VRXPrefsV1::SetString(pending, engine::ToJson(request));
    VRXPrefsV1::Save();
    Begin(
        "recharge", request,
        [cueId](CueResult& result) {
            shop::ApplyBalances(result);
            Cues::AddCharge(cueId, result.shots);
        },
        [=](const CueResult& result) {
            if (result.error != GameApi::NoAnswer) VRXPrefsV1::DeleteKey(pending);
            VRXPrefsV1::Save();
            done(result);
        });
}

// The cue is in the player's hand already: nothing is taken over from the answer.
void Bridge::Equip(const std::string& cueId, const Done& done)
{
    Begin(
        "equip", CueRequest{cueId}, [](CueResult&) {}, done);
}
