#include "match/presentation/aim_trail.h"

#include "device/pref_keys.h"
#include "engine/storage/preferences.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int Along = 256, Across = 64, RoundStart = 32;

float Smooth(float t)
{
    t = engine::Clamp01(t);
    return t * t * (3 - 2 * t);
}

float TrailAlpha(int column, int row)
{
    const float aside = (float(row) + 0.5f - Across / 2.0f) / (Across / 2.0f), way = (float(column) + 0.5f) / Along;
    const float ripple = 0.92f + 0.08f * std::cos(9.5f * aside);
    const float halfWidth = std::max(1 - 0.7f * std::min(std::pow(way, 1.5f), 1.0f), 0.001f);
    float outwards = std::abs(aside) / halfWidth;
    if (column < RoundStart) outwards = std::max(outwards, std::hypot(aside, 1 - (float(column) + 0.5f) / RoundStart));
    return engine::Clamp01(ripple * (1 - Smooth(2 * (way - 0.45f))) * (1 - Smooth((outwards - 0.55f) / 0.45f)));
}

} // namespace

engine::Ref<engine::Sprite> AimTrail()
{
    static const auto sprite = [] {
        const auto texture = engine::Texture::Create(Along, Across, {255, 255, 255, 0});
        const auto pixels = texture->Edit();
        for (int row = 0; row < Across; ++row)
            for (int column = 0; column < Along; ++column)
                pixels[size_t(row * Along + column)].a = uint8_t(std::nearbyint(255 * TrailAlpha(column, row)));
        return engine::Sprite::Create(texture, {}, "VRX REF Arrow Tail V1");
    }();
    return sprite;
}

bool AreAimTrailsOn() { return engine::Preferences::GetInt(prefs::AimArrowTrail) == 1; }
