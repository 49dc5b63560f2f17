#include "shop/print_inventory.h"

#include "app/prefs.h"
#include "engine/storage/preferences.h"
#include "shop/shop_catalog.h"
#include "shop/shop_request.h"

#include <set>

using Bridge = VRXMobileTablePrintServerBridgeV355014C;
using Catalog = VantrelGlobalShopCatalog;
using engine::Preferences;

namespace {

constexpr const char *SelectedKey = "VRX_SELECTED_TABLE_PRINT_V1", *OwnedKey = "VRK_OWNED_SHOP_ITEM_V457_";

bool busy = false, hasInventory = false;
std::set<std::string, std::less<>> owned;
std::string selectedId, ownerId; // whose prints these are

void Forget()
{
    owned.clear();
    selectedId.clear();
    hasInventory = false;
}

void TakeSelection(bool keepsOwnChoice)
{
    const std::string chosen = PrintsOnDevice::Selected();
    if (keepsOwnChoice && !chosen.empty() && !owned.contains(chosen) && PrintsOnDevice::IsOwned(chosen)) return;
    if (selectedId.empty()) return;
    VRXPrefsV1::SetString(SelectedKey, selectedId);
    VRXPrefsV1::SetInt(OwnedKey + selectedId, 1);
}

void TakeInventory(PrintResult& result)
{
    if (!result.ownedPrintIds) {
        result = shop::Fail<PrintResult>("INVALID SERVER INVENTORY RESPONSE");
        return;
    }
    owned.clear();
    for (const std::string& id : *result.ownedPrintIds)
        if (const std::string known = Catalog::Canonical(id); !known.empty()) owned.insert(known);
    selectedId = Catalog::Canonical(result.selectedPrintId);
    hasInventory = true;
    ownerId = VantrelSocialAuthRuntime::Current().userId;
    for (const std::string& id : owned) VRXPrefsV1::SetInt(OwnedKey + id, 1);
}

// `apply` runs after the id was tested.
void Begin(const std::string& operation, std::string_view printId,
           const std::function<void(const std::string&, PrintResult&)>& apply, const Bridge::Done& done)
{
    const std::string id = Catalog::Canonical(printId);
    const char* refusal = busy                      ? "SHOP BUSY"
                          : id.empty()              ? "INVALID PRINT ID"
                          : !Bridge::HasInventory() ? "LOGIN AND INVENTORY SYNC REQUIRED"
                                                    : nullptr;
    if (refusal) {
        if (done) done(shop::Fail<PrintResult>(refusal));
        return;
    }
    shop::Ask<PrintResult>(
        busy, "/api/game/prints/" + operation, engine::ToJson(PrintRequest{id}),
        [=](PrintResult& result) {
            apply(id, result);
            VRXPrefsV1::Save();
        },
        done);
}

} // namespace

std::string PrintsOnDevice::Selected() { return Catalog::Canonical(Preferences::GetString(SelectedKey)); }

void PrintsOnDevice::Select(const std::string& printId)
{
    VRXPrefsV1::SetString(SelectedKey, printId);
    VRXPrefsV1::Save();
}

void PrintsOnDevice::TakeFromAccount(std::string_view ownedCsv, std::string_view selected)
{
    const std::string list = "," + std::string(ownedCsv) + ",";
    for (const ShopProduct* product : Catalog::Products()) {
        if (!product->IsTablePrint()) continue;
        if (list.find("," + product->id + ",") != list.npos)
            VRXPrefsV1::SetInt(OwnedKey + product->id, 1);
        else
            VRXPrefsV1::DeleteKey(OwnedKey + product->id);
    }
    VRXPrefsV1::SetString(SelectedKey, Catalog::Canonical(selected));
}

bool PrintsOnDevice::IsOwned(std::string_view printId)
{
    return !printId.empty() && Preferences::GetInt(OwnedKey + std::string(printId)) != 0;
}

void Bridge::RefreshInventory(const Done& done)
{
    if (busy) {
        if (done) done(shop::Fail<PrintResult>("SHOP BUSY"));
        return;
    }
    Forget();
    shop::Ask<PrintResult>(
        busy, "/api/game/prints/inventory", "",
        [](PrintResult& result) {
            TakeInventory(result);
            if (!result.ok) return;
            TakeSelection(true);
            VRXPrefsV1::Save();
        },
        done);
}

void Bridge::Purchase(std::string_view printId, const Done& done)
{
    const auto apply = [](const std::string&, PrintResult& result) {
        TakeInventory(result);
        if (!result.ok) return;
        shop::ApplyBalances(result);
        TakeSelection(false);
    };
    Begin("purchase", printId, apply, done);
}

void Bridge::Sell(std::string_view printId, const Done& done)
{
    const auto apply = [](const std::string& sold, PrintResult& result) {
        TakeInventory(result);
        if (!result.ok) return;
        shop::ApplyBalances(result);
        VRXPrefsV1::DeleteKey(OwnedKey + sold);
        if (PrintsOnDevice::Selected() == sold) VRXPrefsV1::SetString(SelectedKey, selectedId);
        TakeSelection(false);
    };
    Begin("sell", printId, apply, done);
}

void Bridge::Equip(std::string_view printId, const Done& done)
{
    const auto apply = [](const std::string&, PrintResult& result) {
        selectedId = Catalog::Canonical(result.selectedPrintId);
        TakeSelection(false);
    };
    Begin("equip", printId, apply, done);
}

bool Bridge::IsBusy() { return busy; }
bool Bridge::HasInventory() { return hasInventory && ownerId == VantrelSocialAuthRuntime::Current().userId; }
bool Bridge::IsOwned(std::string_view printId) { return HasInventory() && owned.contains(printId); }
bool Bridge::IsSelected(std::string_view printId) { return IsOwned(printId) && selectedId == printId; }
