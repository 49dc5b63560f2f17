#include "shop/cue_shop_server.h"

#include "device/account_session.h"
#include "device/player_identity.h"
#include "device/prefs.h"
#include "engine/core/per_run.h"
#include "engine/data/log.h"
#include "engine/storage/preferences.h"
#include "shop/cue_inventory.h"
#include "shop/shop_catalog.h"
#include "wire/addresses.h"
#include "wire/shop.h"

#include <utility>

using Bridge = PoolCueShopServerBridgeV72;
using Cues = VantrelGlobalCueInventory;
using Session = VantrelSocialAuthRuntime;

namespace {

engine::Subscription equipped, settled, switched;
const engine::PerRun run(equipped, settled, switched, Cues::IsServerHearing);

void Trade(const std::string& address, const std::string& cueId, engine::Ref<engine::Object> who,
           const Bridge::Done& done)
{
    const std::string id = VantrelGlobalShopCatalog::ResolveCueId(cueId);
    if (id.empty()) return done({.error = "INVALID CUE"});
    shop::Send(address, engine::ToJson(CueRequest{id}), who, done);
}

// A player who tries several cues is faster than the server: it hears of the last one in the end.
void TellServer(const std::string& cueId)
{
    if (std::exchange(Cues::IsServerHearing, true)) return;
    Bridge::Equip(cueId, [cueId](const ShopAnswer& answer) {
        Cues::IsServerHearing = false;
        if (!answer.ok) return engine::LogWarning("VANTREL V72 CUE EQUIP SERVER: " + answer.error);
        if (const std::string now = Cues::SelectedCue(); now != cueId) TellServer(now);
    });
}

// The price lies at the server, the charge on this device.
void Charge(const Errands::Settled& errand)
{
    if (errand.path != address::RechargeCue || !errand.answer.isSuccess) return;
    if (const auto paid = engine::FromJson<RechargeWish>(errand.json)) Cues::AddCharge(paid->cueId, paid->shots);
}

// Earlier versions kept a recharge in a way of their own until it was answered.
void TakeOverRecharge()
{
    const std::string key = PlayerIdentity::AccountKey("VRX_CUE_RECHARGE_PENDING_V1_");
    const auto open = engine::FromJson<RechargeRequest>(engine::Preferences::GetString(key));
    if (!open) return;
    Errands::TakeOver(open->requestId, address::RechargeCue,
                      engine::ToJson(RechargeWish{open->cueId, open->pack, open->shots}));
    VRXPrefsV1::DeleteKey(key);
}

} // namespace

void Bridge::Install()
{
    equipped = Cues::Equipped.Subscribe(TellServer);
    settled = Errands::AnySettled.Subscribe(Charge);
    switched = Session::Switched.Subscribe([](const std::string&) { TakeOverRecharge(); });
}

void Bridge::Purchase(const std::string& cueId, engine::Ref<engine::Object> who, const Done& done)
{
    Trade(address::BuyCue, cueId, who, done);
}

void Bridge::Sell(const std::string& cueId, engine::Ref<engine::Object> who, const Done& done)
{
    Trade(address::SellCue, cueId, who, done);
}

void Bridge::Recharge(const std::string& cueId, int energyPack, engine::Ref<engine::Object> who, const Done& done)
{
    if (!Session::HasAuthenticatedSession()) {
        ShopAnswer answer;
        answer.ok = Cues::TryRechargePackV484(cueId, energyPack, answer.shots, answer.price, answer.error);
        return done(answer);
    }
    const std::string id = VantrelGlobalShopCatalog::ResolveCueId(cueId);
    // Nobody knows what the battery takes before the last charge has been settled: so that one is waited for.
    for (const std::string& wish : Errands::UnderWay(address::RechargeCue))
        if (engine::FromJson<RechargeWish>(wish)->cueId == id) return shop::Send(address::RechargeCue, wish, who, done);
    const Cues::Recharge offer = Cues::OfferRecharge(id, energyPack);
    if (!offer.refusal.empty()) return done({.error = offer.refusal});
    shop::Send(address::RechargeCue, engine::ToJson(RechargeWish{id, energyPack, offer.shots}), who, done);
}

// The cue is in the player's hand already: nothing is taken over from the answer.
void Bridge::Equip(const std::string& cueId, const Done& done)
{
    shop::Ask(address::EquipCue, engine::ToJson(CueRequest{VantrelGlobalShopCatalog::ResolveCueId(cueId)}),
              [done](const ShopAnswer& answer, const std::string&) { done(answer); });
}
