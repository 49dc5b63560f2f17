#include "shop/product_art.h"

#include "avatars/avatar_art.h"
#include "engine/storage/assets.h"
#include "shop/cue_animation.h"

namespace shop {

engine::Ref<engine::Sprite> PictureOf(const ShopProduct& product)
{
    const auto packaged = product.IsCue() ? VantrelGlobalAtlasAnimator::PictureOfCue(product.id)
                                          : engine::Assets::Sprite("server/prints/" + product.id);
    return packaged ? packaged : VRXAvatarPlusArt::PhotoFromUrl(product.visualPath);
}

} // namespace shop
