#include "shop/celebration_inventory.h"

#include "app/prefs.h"
#include "shop/shop_catalog.h"
#include "shop/shop_request.h"

#include <map>

using Bridge = PoolCelebrationServerBridge;
using Inventory = PoolCelebrationInventory;

namespace {

std::map<std::string, int64_t> quantities; // by id in lower case; only what can be used
bool busy = false;

std::string KeyOf(std::string_view id) { return engine::ToLower(VantrelGlobalShopCatalog::Canonical(id)); }

void Begin(const char* operation, std::string_view celebrationId, const Bridge::Done& done)
{
    const std::string id = VantrelGlobalShopCatalog::Canonical(celebrationId);
    if (const char* refusal = busy ? "CELEBRATION BUSY" : id.empty() ? "INVALID CELEBRATION" : nullptr) {
        if (done) done(shop::Fail<CelebrationResult>(refusal));
        return;
    }
    shop::Ask<CelebrationResult>(
        busy, std::string("/api/game/celebrations/") + operation, engine::ToJson(CelebrationRequest{id}),
        [](CelebrationResult& result) {
            shop::ApplyBalances(result);
            if (result.quantity) Inventory::ApplyServerQuantity(result.celebrationId, *result.quantity);
            VRXPrefsV1::Save();
        },
        done);
}

} // namespace

int64_t Inventory::GetQuantity(std::string_view celebrationId)
{
    const auto found = quantities.find(KeyOf(celebrationId));
    return found == quantities.end() ? 0 : found->second;
}

void Inventory::ApplyServerInventory(const std::vector<PoolCelebrationInventoryItem>& items)
{
    quantities.clear();
    for (const auto& item : items) ApplyServerQuantity(item.id, item.quantity);
}

void Inventory::ApplyServerQuantity(std::string_view celebrationId, int64_t quantity)
{
    const std::string key = KeyOf(celebrationId);
    if (key.empty()) return;
    if (quantity > 0)
        quantities[key] = quantity;
    else
        quantities.erase(key);
}

void Bridge::Purchase(std::string_view celebrationId, const Done& done) { Begin("purchase", celebrationId, done); }
void Bridge::Use(std::string_view celebrationId, const Done& done) { Begin("use", celebrationId, done); }
bool Bridge::IsBusy() { return busy; }
