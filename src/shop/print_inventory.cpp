#include "shop/print_inventory.h"

#include "device/account_session.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "device/untold.h"
#include "engine/core/per_run.h"
#include "engine/data/log.h"
#include "engine/data/pieces.h"
#include "engine/storage/preferences.h"
#include "shop/shop_catalog.h"
#include "shop/video_link.h"
#include "wire/addresses.h"
#include "wire/shop.h"

using Bridge = VRXMobileTablePrintServerBridgeV355014C;
using Catalog = VantrelGlobalShopCatalog;
using engine::Preferences;

namespace {

std::string knownOf; // the account whose prints the server has told
int revision = 0;    // another one whenever the account or the player has changed something
const engine::PerRun run(knownOf, revision);

void Trade(const char* address, std::string_view printId, engine::Ref<engine::Object> who, const Bridge::Done& done)
{
    const std::string id = Catalog::Canonical(printId);
    if (id.empty()) return done({.error = "INVALID PRINT ID"});
    if (!Bridge::HasInventory()) return done({.error = "LOGIN AND INVENTORY SYNC REQUIRED"});
    shop::Send(address, engine::ToJson(PrintRequest{id}), who, done);
}

} // namespace

std::string PrintsOnDevice::Selected() { return Catalog::Canonical(Preferences::GetString(prefs::SelectedPrint)); }

void PrintsOnDevice::Select(const std::string& printId)
{
    if (!printId.empty()) VRXVipVideoPrintSettings::Disable(); // or the film would hide it
    VRXPrefsV1::SetString(prefs::SelectedPrint, printId);
    VRXPrefsV1::Save();
    ++revision;
}

void PrintsOnDevice::TakeFromAccount(std::string_view ownedCsv, std::string_view selected)
{
    const std::string list = "," + std::string(ownedCsv) + ",";
    for (const ShopProduct* product : Catalog::Products()) {
        if (!product->IsTablePrint()) continue;
        if (list.find("," + product->id + ",") != list.npos)
            VRXPrefsV1::SetInt(prefs::OwnedShopItem + product->id, 1);
        else
            VRXPrefsV1::DeleteKey(prefs::OwnedShopItem + product->id);
    }
    const bool keepsOwn = Untold::Has(prefs::SelectedPrint) && (Selected().empty() || IsOwned(Selected()));
    if (!keepsOwn) {
        VRXPrefsV1::SetString(prefs::SelectedPrint, Catalog::Canonical(selected));
        Untold::Forget(prefs::SelectedPrint); // it was another player's
    }
    knownOf = VantrelSocialAuthRuntime::Current().userId;
    ++revision;
}

bool PrintsOnDevice::IsOwned(std::string_view printId)
{
    return !printId.empty() && Preferences::GetInt(prefs::OwnedShopItem + std::string(printId)) != 0;
}

void Bridge::RefreshInventory(const Done& done)
{
    shop::Ask(address::OwnPrints, "", [done, asked = revision](const ShopAnswer& answer, const std::string& body) {
        const auto told = answer.ok ? engine::FromJson<PrintResult>(body) : engine::Result<PrintResult>{};
        if (told && told->ownedPrintIds) engine::LogInfo({"VRX PRINT SYNC V16: OWNED=", told->ownedPrintIds->size()});
        const bool isNews = asked == revision; // else this device knows something later
        if (told && told->ownedPrintIds && isNews)
            PrintsOnDevice::TakeFromAccount(engine::Join(*told->ownedPrintIds, ','), told->selectedPrintId);
        done(answer);
    });
}

void Bridge::Purchase(std::string_view printId, engine::Ref<engine::Object> who, const Done& done)
{
    Trade(address::BuyPrint, printId, who, done);
}

void Bridge::Sell(std::string_view printId, engine::Ref<engine::Object> who, const Done& done)
{
    Trade(address::SellPrint, printId, who, done);
}

void Bridge::Equip(std::string_view printId, const Done& done)
{
    const std::string id = Catalog::Canonical(printId);
    if (!HasInventory()) return done({.error = "LOGIN AND INVENTORY SYNC REQUIRED"});
    shop::Ask(address::EquipPrint, engine::ToJson(PrintRequest{id}), [=](const ShopAnswer& answer, const std::string&) {
        if (answer.ok) PrintsOnDevice::Select(id);
        done(answer);
    });
}

bool Bridge::HasInventory() { return !knownOf.empty() && knownOf == VantrelSocialAuthRuntime::Current().userId; }
bool Bridge::IsOwned(std::string_view printId) { return HasInventory() && PrintsOnDevice::IsOwned(printId); }
