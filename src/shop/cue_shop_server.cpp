#include "shop/cue_shop_server.h"

#include "app/prefs.h"
#include "engine/data/log.h"
#include "shop/cue_inventory.h"
#include "shop/shop_catalog.h"
#include "shop/shop_request.h"

#include <utility>

using Bridge = PoolCueShopServerBridgeV72;
using Cues = VantrelGlobalCueInventory;

namespace {

bool busy = false, isUntold = false; // a cue was taken in hand while the server was asked something else

void TellServer(const std::string& cueId);

void Begin(const std::string& operation, std::string_view cueId, std::function<void(CueResult&)> apply,
           const Bridge::Done& done)
{
    const std::string id = VantrelGlobalShopCatalog::ResolveCueId(cueId);
    const char* refusal = busy ? "SHOP BUSY" : id.empty() ? "INVALID CUE" : nullptr;
    if (!refusal)
        return shop::Ask<CueResult>(busy, "/api/game/cues/" + operation, engine::ToJson(CueRequest{id}),
                                    std::move(apply), [done](const CueResult& result) {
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
        if (!result.ok) return engine::LogWarning("The server did not take the cue " + cueId + ": " + result.error);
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
void Bridge::Purchase(std::string_view cueId, const Done& done) { Begin("purchase", cueId, TakeInventory, done); }
void Bridge::Sell(std::string_view cueId, const Done& done) { Begin("sell", cueId, TakeInventory, done); }

// The cue is in the player's hand already: nothing is taken over from the answer.
void Bridge::Equip(std::string_view cueId, const Done& done)
{
    Begin(
        "equip", cueId, [](CueResult&) {}, done);
}
