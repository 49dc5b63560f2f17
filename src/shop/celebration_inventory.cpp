#include "shop/celebration_inventory.h"

#include "device/pref_keys.h"
#include "device/prefs.h"
#include "engine/core/per_run.h"
#include "engine/storage/preferences.h"
#include "shop/shop_catalog.h"
#include "shop/shop_request.h"

#include <map>

using Bridge = PoolCelebrationServerBridge;
using Inventory = PoolCelebrationInventory;
using Session = VantrelSocialAuthRuntime;

namespace {

std::map<std::string, int64_t> quantities; // by id in lower case; only what can be used
bool busy = false;
const engine::PerRun run(quantities, busy);

std::string KeyOf(std::string_view id) { return engine::ToLower(VantrelGlobalShopCatalog::Canonical(id)); }

int64_t CountOfServer(const std::string& key)
{
    const auto found = quantities.find(key);
    return found == quantities.end() ? 0 : found->second;
}

struct Unseen {
    std::string account, id;
    int64_t before = 0;   // how many there were
    bool isTaken = false; // nobody knows while the server's answer is missing
    RECORD(Unseen, account, id, before, isTaken)
};
struct UnseenOnes {
    std::vector<Unseen> uses;
    RECORD(UnseenOnes, uses)
};

std::vector<Unseen> ReadUnseen()
{
    auto all = engine::FromJson<UnseenOnes>(engine::Preferences::GetString(prefs::UnseenCelebrations));
    return all ? std::move(all->uses) : std::vector<Unseen>{};
}

void Write(std::vector<Unseen> uses)
{
    if (uses.empty())
        VRXPrefsV1::DeleteKey(prefs::UnseenCelebrations);
    else
        VRXPrefsV1::SetString(prefs::UnseenCelebrations, engine::ToJson(UnseenOnes{std::move(uses)}));
    VRXPrefsV1::Save();
}

bool CanBeSeen(const Unseen& use, const std::string& key)
{
    return use.isTaken && use.id == key && use.account == Session::Current().userId;
}

void Forget(const Unseen& one)
{
    auto uses = ReadUnseen();
    const auto found = std::find_if(uses.begin(), uses.end(), [&](const Unseen& use) {
        return use.account == one.account && use.id == one.id && use.isTaken == one.isTaken;
    });
    if (found != uses.end()) uses.erase(found);
    Write(std::move(uses));
}

// The server has told how many there are: one less than before means that it took the one whose answer was lost.
void SettleDoubts()
{
    auto uses = ReadUnseen();
    if (busy || uses.empty()) return;
    std::erase_if(uses, [](Unseen& use) {
        if (use.isTaken || use.account != Session::Current().userId) return false;
        use.isTaken = CountOfServer(use.id) < use.before;
        return !use.isTaken;
    });
    Write(std::move(uses));
}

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
    const std::string key = KeyOf(celebrationId);
    const auto uses = ReadUnseen();
    return CountOfServer(key) +
           std::count_if(uses.begin(), uses.end(), [&](const Unseen& use) { return CanBeSeen(use, key); });
}

void Inventory::ApplyServerInventory(const std::vector<PoolCelebrationInventoryItem>& items)
{
    quantities.clear();
    for (const auto& item : items) ApplyServerQuantity(item.id, item.quantity);
    SettleDoubts();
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

void Bridge::Use(std::string_view celebrationId, const Play& play)
{
    const std::string key = KeyOf(celebrationId);
    auto uses = ReadUnseen();
    const auto taken = std::find_if(uses.begin(), uses.end(), [&](const Unseen& use) { return CanBeSeen(use, key); });
    if (!busy && taken != uses.end()) {
        CelebrationResult result;
        result.ok = true;
        result.celebrationId = VantrelGlobalShopCatalog::Canonical(celebrationId);
        if (play(result)) Forget(*taken);
        return;
    }
    // Written down first: the game may end before the answer comes.
    Unseen use{Session::Current().userId, key, CountOfServer(key)};
    const bool isAsked = !busy;
    if (isAsked) {
        uses.push_back(use);
        Write(std::move(uses));
    }
    Begin("use", celebrationId, [=](const CelebrationResult& result) {
        const bool wasSeen = play(result);
        const bool isUnknown = result.error == GameApi::NoAnswer || Session::Current().userId != use.account;
        if (!isAsked || (!result.ok && isUnknown)) return;
        Forget(use);
        if (!result.ok || wasSeen) return;
        auto all = ReadUnseen();
        all.push_back({use.account, use.id, use.before, true});
        Write(std::move(all));
    });
}

bool Bridge::IsBusy() { return busy; }
