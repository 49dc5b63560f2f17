#pragma once

#include "engine/core/routine.h"
#include "engine/graphics/texture.h"
#include "shop/shop_product.h"

#include <string_view>
#include <vector>

// Art of products that the catalogue names by web addresses: one picture, frames that move, or frames on sheets.
// Whoever wants to show a product asks for it, as often as he likes, and looks whether it is there; nothing is fetched
// twice.
class PoolRemoteCueAssets {
public:
    struct Animation {
        std::vector<engine::Ref<engine::Sprite>> frames;
        float fps = 12;
        bool yoyo = false;
        engine::Ref<engine::Sprite> At(double seconds) const;
    };

    // A preview is one picture; the whole of a living product is all its frames.
    static void RequestProduct(const ShopProduct& product, bool fullAnimation);
    static engine::Ref<engine::Sprite> RequestPicture(const std::string& address); // that belongs to no product
    static engine::Ref<engine::Sprite> TryGetSprite(std::string_view key);         // a product's id, or an address
    static const Animation* TryGetAnimation(std::string_view animationKey);        // none until it is there
    static int AssetRevision();    // grows whenever something has arrived
    static void SyncFromCatalog(); // the cue and the print in use
    static bool IsRemote(std::string_view text);
    static bool HasRemoteArt(const ShopProduct& product);
    static int ExpectedRemoteAnimationFrames(const ShopProduct& product);

    // Asks for what an opponent holds, and then for previews of what else he owns.
    static void WarmOpponentCuesV186(std::string_view cueId, const std::vector<std::string>& owned);
    static bool OpponentCueReadyV190(std::string_view cueId);
};
