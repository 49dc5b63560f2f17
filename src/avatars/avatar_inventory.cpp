#include "avatars/avatar_inventory.h"

#include "avatars/avatar_layers.h"
#include "device/account_session.h"
#include "engine/core/per_run.h"
#include "engine/data/text.h"
#include "shop/shop_catalog.h"
#include "wire/addresses.h"
#include "wire/refusals.h"
#include "wire/shop.h"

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
int purchases = 0;
engine::Subscription settled;
const engine::PerRun run(inventory, purchases, settled);

std::string KeyOf(std::string_view id) { return engine::ToLower(VantrelGlobalShopCatalog::Canonical(id)); }

void Keep(std::optional<Inventory> next)
{
    if (inventory == next) return;
    inventory = std::move(next);
    VRXAvatarPlusData::NotifyChanged(); // it may have to take something off
}

void Add(Inventory next, const std::vector<std::string>& avatarIds)
{
    for (const std::string& id : avatarIds)
        if (!engine::IsBlank(id)) next.ids.insert(KeyOf(id));
    Keep(std::move(next));
}

// What else is owned isn't taken from the answer: it may be older than another device's purchase. Which may have been
// faster, too: then this one was refused.
void HearPurchase(const Errands::Settled& errand)
{
    if (errand.path != address::BuyAvatars) return;
    ++purchases;
    if (errand.answer.isSuccess && Bridge::HasServerInventory())
        Add(*inventory, engine::FromJson<AvatarPurchaseRequest>(errand.json)->avatarIds);
    else
        Bridge::RefreshInventory([](const ShopAnswer&) {});
}

} // namespace

void Bridge::Install() { settled = Errands::AnySettled.Subscribe(HearPurchase); }

void Bridge::RefreshInventory(const Done& done)
{
    shop::Ask(address::OwnAvatars, "", [done, asked = purchases](const ShopAnswer& answer, const std::string& body) {
        const auto told = engine::FromJson<AvatarResult>(body);
        const bool isNews = asked == purchases; // else it may lack the last one
        if (answer.ok && told && told->ownedAvatarIds && isNews)
            Add({VantrelSocialAuthRuntime::Current().userId, {}}, *told->ownedAvatarIds);
        done(answer);
    });
}

void Bridge::Purchase(const std::vector<std::string>& avatarIds, engine::Ref<engine::Object> who, const Done& done)
{
    if (avatarIds.empty()) return done({.error = "EMPTY AVATAR CART"});
    shop::Send(address::BuyAvatars, engine::ToJson(AvatarPurchaseRequest{avatarIds}), who, done);
}

bool Bridge::IsBuying() { return Errands::IsUnderWay(address::BuyAvatars); }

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
    return InWords(error, &Refusal::avatars, "Purchase failed: " + error);
}
