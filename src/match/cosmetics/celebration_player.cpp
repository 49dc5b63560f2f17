#include "match/cosmetics/celebration_player.h"

#include "engine/core/time.h"
#include "engine/data/text.h"
#include "engine/ui/build.h"
#include "match/cosmetics/films/cinematic.h"
#include "match/cosmetics/programmed_celebration.h"
#include "match/cosmetics/rehearsal.h"
#include "shop/remote_art.h"

using Effects = VRXProgrammedCelebrationGraphicV1;
using Films = VRXCinematic3DCelebrationsV2;
using engine::Object;
using engine::Ref;

namespace {

bool IsMade(const ShopProduct& product) { return Effects::IsProgrammed(product.id) || Films::IsCinematic(product.id); }

// Shows frames one after the other, and back again when they are made for it, once.
class FrameShow final : public engine::Component {
public:
    FrameShow(Ref<ui::Image> image, PoolRemoteCueAssets::Animation shown) : image(image), shown(std::move(shown)) {}
    void Awake() override
    {
        const size_t count = shown.frames.size();
        if (shown.yoyo)
            for (size_t i = count; i > 2; --i) shown.frames.push_back(shown.frames[i - 2]);
        beganAt = engine::Time::Unscaled();
        Update();
    }
    void Update() override
    {
        const auto frame = size_t((engine::Time::Unscaled() - beganAt) * std::clamp(shown.fps, 1.0f, 60.0f));
        if (frame >= shown.frames.size()) return engine::Destroy(Ref<Object>(&Owner()));
        image->sprite = shown.frames[frame];
    }

private:
    Ref<ui::Image> image;
    PoolRemoteCueAssets::Animation shown;
    float beganAt = 0;
};

} // namespace

bool CelebrationPlayer::CanPlay(const ShopProduct& product)
{
    return product.IsCelebration() && (IsMade(product) || !engine::IsBlank(product.animationKey));
}

bool CelebrationPlayer::IsReady(const ShopProduct& product, bool whole)
{
    if (IsMade(product)) return PrepareCelebrations();
    PoolRemoteCueAssets::RequestProduct(product, true);
    const auto* animation = PoolRemoteCueAssets::TryGetAnimation(product.animationKey);
    const int wanted = whole ? PoolRemoteCueAssets::ExpectedRemoteAnimationFrames(product) : 1; // a preview has one
    return animation && int(animation->frames.size()) >= std::max(wanted, 1);
}

Ref<Object> CelebrationPlayer::Play(const ShopProduct& product)
{
    if (Films::IsCinematic(product.id)) return Films::Play(product.id);
    if (Effects::IsProgrammed(product.id)) return Effects::Play(product.id);
    const auto* animation = PoolRemoteCueAssets::TryGetAnimation(product.animationKey);
    if (!animation || animation->frames.empty()) return {};
    constexpr engine::Vec2 Bounds{1250, 1080};
    const auto stage = EffectStage::Open();
    const auto image = ui::Build(stage->Page(), {"CELEBRATION EFFECT IMAGE V109", ui::Fitted(""),
                                                 ui::Centre{0, 0, Bounds.x, Bounds.y}})
                           ->Get<ui::Image>();
    stage->Owner().Add<FrameShow>(image, *animation);
    return Ref<Object>(&stage->Owner());
}
