#include "shop/product_art.h"

#include "engine/data/record.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "shop/cue_animation.h"
#include "shop/remote_art.h"

#include <algorithm>
#include <vector>

namespace shop {

namespace {

struct Light {
    std::string id;
    int color = 0;
    RECORD(Light, id, color)
};
struct Lights {
    std::vector<Light> lights;
    RECORD(Lights, lights)
};

} // namespace

// What the server shows wins over what came with the game, as soon as it has arrived.
engine::Ref<engine::Sprite> PictureOf(const ShopProduct& product)
{
    PoolRemoteCueAssets::RequestProduct(product, false);
    if (product.IsCue()) return VantrelGlobalAtlasAnimator::PictureOfCue(product.id);
    const auto sent = PoolRemoteCueAssets::TryGetSprite(product.id);
    const char* packaged = product.IsCelebration() ? "VRXProgrammedCelebrationsV1/" : "server/prints/";
    return sent ? sent : engine::Assets::Sprite(packaged + product.id);
}

engine::Color LightOf(const std::string& cueId)
{
    constexpr auto Usual = engine::Color::Hex(0x8fb4e8); // of cues that came with the server's catalogue
    static const Lights all = [] {
        auto read = engine::FromJson<Lights>(engine::Assets::Text("VantrelGlobalV392/Cues/Lights").value_or("{}"));
        return read ? std::move(*read) : Lights{};
    }();
    const auto found = std::find_if(all.lights.begin(), all.lights.end(),
                                    [&](const Light& light) { return engine::EqualIgnoringCase(light.id, cueId); });
    return found == all.lights.end() ? Usual : engine::Color::Hex(uint32_t(found->color));
}

} // namespace shop
