#include "shop/product_art.h"

#include "engine/storage/assets.h"
#include "shop/cue_animation.h"
#include "shop/remote_art.h"

namespace shop {

// What the server shows wins over what came with the game, as soon as it has arrived.
engine::Ref<engine::Sprite> PictureOf(const ShopProduct& product)
{
    PoolRemoteCueAssets::RequestProduct(product, false);
    if (product.IsCue()) return VantrelGlobalAtlasAnimator::PictureOfCue(product.id);
    const auto sent = PoolRemoteCueAssets::TryGetSprite(product.id);
    const char* packaged = product.IsCelebration() ? "VRXProgrammedCelebrationsV1/" : "server/prints/";
    return sent ? sent : engine::Assets::Sprite(packaged + product.id);
}

} // namespace shop
