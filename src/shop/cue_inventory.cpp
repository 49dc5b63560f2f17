#include "shop/cue_inventory.h"

#include "device/pref_keys.h"
#include "device/prefs.h"
#include "device/untold.h"
#include "device/wallet.h"
#include "engine/core/per_run.h"
#include "engine/data/pieces.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "engine/storage/preferences.h"
#include "shop/cue_database.h"
#include "shop/product_art.h"
#include "shop/shop_catalog.h"
#include "wire/shop.h"

#include <algorithm>
#include <optional>

using Catalog = VantrelGlobalShopCatalog;
using engine::EqualIgnoringCase;
using engine::Join;
using engine::Preferences;
using engine::Split;

engine::Event<const std::string&> VantrelGlobalCueInventory::Equipped;
engine::Event<> VantrelGlobalCueInventory::Changed;

namespace {

constexpr int DonorCueLifetimeFallbackV8 = 100;

std::optional<std::vector<std::string>> owned; // in the order they came
const engine::PerRun run(owned);

bool Holds(const std::vector<std::string>& list, std::string_view id)
{
    return std::any_of(list.begin(), list.end(), [=](const std::string& one) { return EqualIgnoringCase(one, id); });
}

void AddOnce(std::vector<std::string>& list, std::string_view idOrPath)
{
    if (std::string id = Catalog::ResolveCueId(idOrPath); !id.empty() && !Holds(list, id))
        list.push_back(std::move(id));
}

std::vector<std::string> Sorted(std::vector<std::string> ids)
{
    std::sort(ids.begin(), ids.end(),
              [](const std::string& a, const std::string& b) { return engine::ToLower(a) < engine::ToLower(b); });
    return ids;
}

void SaveOwned()
{
    VRXPrefsV1::SetString(prefs::OwnedCues, Join(Sorted(*owned), ','));
    VRXPrefsV1::SetString(prefs::OwnedCuesInOrder, Join(*owned, '|'));
    VRXPrefsV1::Save();
}

std::vector<std::string>& Owned()
{
    if (owned) return *owned;
    std::vector<std::string> all;
    for (const std::string& id : Split(Preferences::GetString(prefs::OwnedCues), ',')) AddOnce(all, id);
    for (const ShopProduct* product : Catalog::Products())
        if (product->IsCue() && Preferences::GetInt(prefs::OwnedShopItem + product->id)) AddOnce(all, product->id);
    owned.emplace();
    for (const std::string& id : Split(Preferences::GetString(prefs::OwnedCuesInOrder), '|'))
        if (Holds(all, Catalog::ResolveCueId(id))) AddOnce(*owned, id);
    for (const std::string& id : Sorted(all)) AddOnce(*owned, id);
    SaveOwned();
    return *owned;
}

void Select(const std::string& id)
{
    VRXPrefsV1::SetString(prefs::SelectedCue, id);
    VRXPrefsV1::Save();
    VantrelGlobalCueInventory::Changed.Raise();
}

std::string UsedKeyOf(std::string_view cueId) { return prefs::CueBatteryUsed + Catalog::ResolveCueId(cueId); }

void SetRemaining(std::string_view cueId, int shots)
{
    const int total = VantrelGlobalCueInventory::GetBatteryTotalV8(cueId);
    VRXPrefsV1::SetInt(UsedKeyOf(cueId), total - std::clamp(shots, 0, total));
    VRXPrefsV1::Save();
}

} // namespace

bool VantrelGlobalCueInventory::IsOwned(std::string_view cueId) { return Holds(Owned(), Catalog::ResolveCueId(cueId)); }

const std::vector<std::string>& VantrelGlobalCueInventory::OwnedCueIdsInPurchaseOrderV3493() { return Owned(); }

void VantrelGlobalCueInventory::GrantOwned(std::string_view cueId)
{
    const size_t before = Owned().size();
    AddOnce(Owned(), cueId);
    if (Owned().size() > before) SaveOwned();
}

std::string VantrelGlobalCueInventory::SelectedCue()
{
    const std::string id = Catalog::ResolveCueId(Preferences::GetString(prefs::SelectedCue));
    return id.empty() ? VantrelGlobalCueDatabase::StarterCue : id;
}

void VantrelGlobalCueInventory::Equip(std::string_view cueId)
{
    const std::string id = Catalog::ResolveCueId(cueId);
    if (id.empty()) return;
    GrantOwned(id);
    Untold::Note(prefs::SelectedCue);
    Select(id);
    Equipped.Raise(id);
}

void VantrelGlobalCueInventory::DropUnseenCue()
{
    const std::string id = SelectedCue();
    const ShopProduct* cue = Catalog::FindCue(id);
    const bool isOnItsWay = cue && cue->visualPath.find("://") != std::string::npos;
    if (isOnItsWay || (cue && shop::PictureOf(*cue)) || engine::Assets::Sprite(Catalog::GetCueVisualPath(id))) return;
    Select(VantrelGlobalCueDatabase::StarterCue);
}

void VantrelGlobalCueInventory::ApplyServerInventory(std::string_view csv, std::string_view selectedCueId)
{
    owned.emplace();
    for (const std::string& id : Split(csv, ',')) AddOnce(*owned, engine::Trim(id));
    const bool keepsOwn = IsServerHearing && Holds(*owned, SelectedCue());
    const std::string chosen = keepsOwn ? SelectedCue() : Catalog::ResolveCueId(selectedCueId);
    Select(Holds(*owned, chosen) ? chosen : VantrelGlobalCueDatabase::StarterCue);
    SaveOwned();
}

bool VantrelGlobalCueInventory::HasBatterySystemV8(std::string_view cueId)
{
    const ShopProduct* cue = Catalog::FindCue(cueId);
    return cue && !EqualIgnoringCase(cue->id, VantrelGlobalCueDatabase::StarterCue) &&
           !EqualIgnoringCase(cue->id, "cue_basic");
}

int VantrelGlobalCueInventory::GetBatteryTotalV8(std::string_view cueId)
{
    if (!HasBatterySystemV8(cueId)) return 0;
    const int shots = Catalog::FindCue(cueId)->lifetime;
    return shots < 1 ? DonorCueLifetimeFallbackV8 : shots;
}

int VantrelGlobalCueInventory::GetBatteryRemainingV8(std::string_view cueId)
{
    const int total = GetBatteryTotalV8(cueId);
    return total < 1 ? 0 : total - std::clamp(Preferences::GetInt(UsedKeyOf(cueId)), 0, total);
}

bool VantrelGlobalCueInventory::CanUseCueV8(std::string_view cueId)
{
    return !HasBatterySystemV8(cueId) || GetBatteryRemainingV8(cueId) > 0;
}

bool VantrelGlobalCueInventory::ConsumeShotV8(std::string_view cueId)
{
    if (!CanUseCueV8(cueId)) return false;
    if (HasBatterySystemV8(cueId)) SetRemaining(cueId, GetBatteryRemainingV8(cueId) - 1);
    return true;
}

int VantrelGlobalCueInventory::GetChargePriceV8(std::string_view cueId)
{
    const ShopProduct* cue = Catalog::FindCue(cueId);
    return !cue ? 0 : cue->hasChargePrice ? std::max(cue->chargePrice, 0) : cue->Price();
}

int VantrelGlobalCueInventory::GetRechargePackPriceV484(std::string_view cueId, int energyPack)
{
    const int pack = std::clamp(energyPack, 1, LargestRechargePack);
    return RechargePrice(GetChargePriceV8(cueId), pack, pack);
}

VantrelGlobalCueInventory::Recharge VantrelGlobalCueInventory::OfferRecharge(std::string_view cueId, int energyPack)
{
    const int total = GetBatteryTotalV8(cueId), left = GetBatteryRemainingV8(cueId);
    if (!IsOwned(cueId)) return {.refusal = "NOT OWNED"};
    if (total < 1) return {.refusal = "NO BATTERY"};
    if (left >= total) return {.refusal = "FULL"};
    const int pack = std::clamp(energyPack, 1, LargestRechargePack), shots = std::min(pack, total - left);
    return {shots, RechargePrice(GetChargePriceV8(cueId), pack, shots), {}};
}

void VantrelGlobalCueInventory::AddCharge(std::string_view cueId, int shots)
{
    SetRemaining(cueId, GetBatteryRemainingV8(cueId) + shots);
}

bool VantrelGlobalCueInventory::TryRechargePackV484(std::string_view cueId, int energyPack, int& energyAdded,
                                                    int& pricePaid, std::string& reason)
{
    const auto [shots, price, refusal] = OfferRecharge(cueId, energyPack);
    int64_t balance = 0;
    const bool isPaid = refusal.empty() && PoolCurrency64::TrySpendCoins(price, balance, true);
    energyAdded = isPaid ? shots : 0;
    pricePaid = isPaid ? price : 0;
    reason = isPaid ? "RECHARGED" : refusal.empty() ? "NEED COINS" : refusal;
    if (isPaid) AddCharge(cueId, shots);
    return isPaid;
}
