#include "avatars/avatar_inventory.h"

#include "avatars/avatar_layers.h"
#include "device/prefs.h"
#include "engine/core/per_run.h"
#include "engine/data/log.h"
#include "shop/shop_catalog.h"
#include "shop/shop_request.h"

#include <optional>
#include <set>

using Bridge = PoolAvatarShopServerBridgeV1;

namespace {

struct Inventory {
    std::string account;
    std::set<std::string> ids; // lower case
    bool operator==(const Inventory&) const = default;
};
std::optional<Inventory> inventory;
bool busy = false;
const engine::PerRun run(inventory, busy);

std::string KeyOf(std::string_view id) { return engine::ToLower(VantrelGlobalShopCatalog::Canonical(id)); }

void Keep(std::optional<Inventory> next)
{
    if (inventory == next) return;
    inventory = std::move(next);
    VRXAvatarPlusData::NotifyChanged(); // it may have to take something off
}

void Take(AvatarResult& result)
{
    shop::ApplyBalances(result);
    if (result.ownedAvatarIds) {
        Inventory next{VantrelSocialAuthRuntime::Current().userId, {}};
        for (const std::string& id : *result.ownedAvatarIds)
            if (!engine::IsBlank(id)) next.ids.insert(KeyOf(id));
        Keep(std::move(next));
    }
    VRXPrefsV1::Save();
}

void Begin(const std::string& operation, const std::string& json, const char* refusal, const Bridge::Done& done)
{
    if (busy) refusal = "AVATAR SHOP BUSY";
    if (!refusal) return shop::Ask<AvatarResult>(busy, "/api/game/avatars/" + operation, json, Take, done);
    if (done) done(shop::Fail<AvatarResult>(refusal));
}

} // namespace

void Bridge::RefreshInventory(const Done& done)
{
    Begin("inventory", "", nullptr, [done](const AvatarResult& result) {
        if (!result.ok) Keep({});
        if (done) done(result);
    });
}

void Bridge::Purchase(const std::vector<std::string>& avatarIds, const Done& done)
{
    Begin("purchase", engine::ToJson(AvatarPurchaseRequest{avatarIds}),
          avatarIds.empty() ? "EMPTY AVATAR CART" : nullptr, done);
}

bool Bridge::HasServerInventory()
{
    return inventory && !inventory->account.empty() && inventory->account == VantrelSocialAuthRuntime::Current().userId;
}

bool Bridge::IsServerOwned(std::string_view avatarId)
{
    return HasServerInventory() && inventory->ids.contains(KeyOf(avatarId));
}

std::string Bridge::ReasonOf(const std::string& error)
{
    static constexpr std::pair<const char*, const char*> Texts[] = {
        {"need_coins", "Not enough Coins"},
        {"need_gold", "Not enough Gold"},
        {"avatar_unavailable", "This avatar is not available yet"},
        {"avatar_not_found", "This avatar is not available yet"},
        {"LOGIN REQUIRED", "Please log in first"},
        {"account_banned", "Account is blocked"},
    };
    for (const auto& [code, text] : Texts)
        if (engine::EqualIgnoringCase(error, code)) return text;
    engine::LogWarning("An avatar was not sold: " + error);
    return "Purchase failed: " + error;
}
