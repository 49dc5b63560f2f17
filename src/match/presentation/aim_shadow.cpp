#include "match/presentation/aim_shadow.h"

namespace {

constexpr float Alpha = 0.46f, ReboundAlpha = 0.18f, ReboundBehind = 0.012f, Deeper = 0.001f;
constexpr Vec3 Fall{0.012f, -0.018f, Deeper};

} // namespace

Ref<AimSpriteShadow> AimSpriteShadow::Attach(const Ref<SpriteRenderer>& source)
{
    const auto made = Object::Create("Aim shadow", &source->Owner());
    const auto shadow = made->Add<AimSpriteShadow>();
    shadow->source = source;
    shadow->shadow = made->Add<SpriteRenderer>();
    shadow->shadow->SetEnabled(false);
    return shadow;
}

void AimSpriteShadow::LateUpdate()
{
    const bool shown = source->Enabled() && source->sprite && source->color.a > 0;
    shadow->SetEnabled(shown);
    if (!shown) return;
    shadow->sprite = source->sprite;
    shadow->SetSortingOrder(source->SortingOrder() - 1);
    shadow->color = {0, 0, 0, source->color.a * (RailReflection ? ReboundAlpha : Alpha)};
    const Vec3 behind = source->Pose().Rotation() * Vec3(-ReboundBehind, 0, 0) + Vec3(0, 0, Deeper);
    Pose().SetPosition(source->Pose().Position() + (RailReflection ? behind : Fall));
}
