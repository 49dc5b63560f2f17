#include "shop/owned_cue_art.h"

#include "engine/core/per_run.h"
#include "engine/core/time.h"
#include "engine/data/log.h"
#include "shop/cue_inventory.h"
#include "shop/remote_art.h"
#include "shop/shop_catalog.h"

#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <vector>

using engine::Time;
using Art = PoolRemoteCueAssets;

namespace {

constexpr float CheckIntervalSeconds = 0.25f, IdleRescanSeconds = 5;
constexpr double RequestTimeoutSeconds = 22, AnimationRequestTimeoutSeconds = 120;
constexpr int MaxPendingPreviews = 6, MaxPendingAnimations = 2, MaxAnimationAttemptsPerSession = 3;

struct Asked {
    double preview = -1000, animation = -1000;
    int attempts = 0;
};
std::map<std::string, Asked> asked; // of the cues that the player owns
std::set<std::string> owned;
const engine::PerRun run(asked, owned);

// True when something was asked for.
bool LookAfterOwnCues()
{
    std::set<std::string> now;
    std::vector<const ShopProduct*> living, still, toMove;
    int remote = 0, previews = 0, moving = 0, previewPending = 0, animationPending = 0;
    for (const std::string& id : VantrelGlobalCueInventory::OwnedCueIdsInPurchaseOrderV3493()) {
        const ShopProduct* cue = VantrelGlobalShopCatalog::FindCue(id);
        if (!cue || !now.insert(cue->id).second || !cue->enabled || !Art::HasRemoteArt(*cue)) continue;
        ++remote;
        const Asked& before = asked[cue->id];
        const int frames = Art::ExpectedRemoteAnimationFrames(*cue);
        const bool isHere = bool(Art::TryGetSprite(cue->id));
        if (isHere)
            ++previews;
        else if (Time::Real() - before.preview < RequestTimeoutSeconds)
            ++previewPending;
        else
            (frames > 1 ? living : still).push_back(cue);
        if (frames < 2) continue;
        const Art::Animation* animation = Art::TryGetAnimation(cue->animationKey);
        const int loaded = animation ? int(animation->frames.size()) : 0;
        moving += loaded > 1;
        if (loaded >= frames) continue;
        if (Time::Real() - before.animation < AnimationRequestTimeoutSeconds)
            ++animationPending;
        else if (isHere && before.attempts < MaxAnimationAttemptsPerSession)
            toMove.push_back(cue);
    }
    std::erase_if(asked, [&](const auto& entry) { return !now.contains(entry.first); });

    living.insert(living.end(), still.begin(), still.end());
    for (const ShopProduct* cue : living) {
        if (previewPending++ >= MaxPendingPreviews) break;
        asked[cue->id].preview = Time::Real();
        Art::RequestProduct(*cue, false);
    }
    for (const ShopProduct* cue : toMove) {
        if (animationPending++ >= MaxPendingAnimations) break;
        asked[cue->id].animation = Time::Real();
        ++asked[cue->id].attempts;
        Art::RequestProduct(*cue, true);
    }
    static int told = -1;
    if (owned != now || std::exchange(told, moving) != moving)
        engine::LogInfo({"POOL OWNED CUES MOTION V2: owned=", now.size(), " remote=", remote, " previews=", previews,
                         " moving=", moving, " previewPending=", previewPending, " animPending=", animationPending,
                         " rev=", Art::AssetRevision(), ". No shop visit needed."});
    owned = std::move(now);
    return !living.empty() || !toMove.empty();
}

// For cards that are not open yet.
bool WarmTheShop()
{
    int requests = 0;
    for (const ShopProduct* product : VantrelGlobalShopCatalog::Products()) {
        if (!product->IsCue() || !product->enabled || !Art::HasRemoteArt(*product) || Art::TryGetSprite(product->id))
            continue;
        Art::RequestProduct(*product, false);
        if (++requests == MaxPendingPreviews) break;
    }
    return requests > 0;
}

engine::Routine Watch()
{
    for (;;) {
        const bool isBusy = LookAfterOwnCues() || WarmTheShop();
        co_await engine::Seconds(isBusy ? CheckIntervalSeconds : IdleRescanSeconds);
    }
}

} // namespace

void PoolOwnedCueAutoLoadV1::Install() { engine::Routines::Start(Watch()); }
