#include "GameRebuild/presentation/ball_look.h"

#include "GameRebuild/layout/packaged_record.h"
#include "GameRebuild/rules/levels.h"
#include "engine/core/math_records.h"

#include <algorithm>

using engine::Color;

namespace {

struct FloatValue {
    std::string name;
    float value = 0;
    RECORD(FloatValue, name, value)
};
struct ColorValue {
    std::string name;
    Color value = engine::White;
    RECORD(ColorValue, name, value)
};
struct MaterialSpec {
    std::vector<FloatValue> floats;
    std::vector<ColorValue> colors;
    RECORD(MaterialSpec, floats, colors)
};
struct BallSpec {
    int hostNumber = 0;
    std::string textureKey;
    RECORD(BallSpec, hostNumber, textureKey)
};
struct SetSpec {
    std::vector<int> levels;
    Color lightColor = engine::White;
    float lightIntensity = 1;
    std::vector<BallSpec> balls;
    RECORD(SetSpec, levels, lightColor, lightIntensity, balls)
};
struct PoolSettings {
    MaterialSpec material;
    std::vector<SetSpec> sets;
    RECORD(PoolSettings, material, sets)
};
struct SnookerSettings {
    std::vector<FloatValue> floats;
    std::vector<ColorValue> colors;
    Color lightColor = engine::White;
    float lightIntensity = 1;
    RECORD(SnookerSettings, floats, colors, lightColor, lightIntensity)
};

const PoolSettings& Pool()
{
    static const auto Read =
        ReadPackaged<PoolSettings>("ZQOriginalPool/OriginalPoolSettings", "ZQ original pool settings are missing.",
                                   "ZQ original pool settings can't be read: ")
            .value_or(PoolSettings{});
    return Read;
}

const SnookerSettings& Snooker()
{
    static const auto Read = ReadPackaged<SnookerSettings>("ZQOriginalSnooker/OriginalSourceSettings",
                                                           "ZQ original Snooker settings are missing.",
                                                           "ZQ original Snooker settings can't be read: ")
                                 .value_or(SnookerSettings{});
    return Read;
}

const SetSpec& SetOf(int level)
{
    static const SetSpec Usual;
    const auto set = std::ranges::find_if(
        Pool().sets, [level](const SetSpec& s) { return std::ranges::find(s.levels, level) != s.levels.end(); });
    return set == Pool().sets.end() ? Usual : *set;
}

void Apply(engine::Material& material, const auto& values, const auto& lamps)
{
    for (const auto& [name, value] : values.floats) material.SetFloat(name, value);
    for (const auto& [name, value] : values.colors) material.SetColor(name, value);
    const Color& c = lamps.lightColor;
    const float times = lamps.lightIntensity;
    material.SetColor("_ZQLightColor", {c.r * times, c.g * times, c.b * times, c.a * times});
}

} // namespace

void BallLook::ApplyTo(engine::Material& material, int level)
{
    if (rules::OfLevel(level).game == rules::Game::Snooker)
        Apply(material, Snooker(), Snooker());
    else
        Apply(material, Pool().material, SetOf(level));
}

engine::Ref<engine::Texture> BallLook::OwnWrap(int level, int ballNumber)
{
    if (rules::OfLevel(level).game == rules::Game::Snooker) return {};
    const auto& balls = SetOf(level).balls;
    const auto ball = std::ranges::find(balls, ballNumber, &BallSpec::hostNumber);
    if (ball == balls.end()) return {};
    const auto wrap = engine::Assets::Texture("ZQOriginalPool/DecodedTextures/" + ball->textureKey);
    if (!wrap) engine::LogError("Original ZQ pool texture missing: " + ball->textureKey);
    return wrap;
}
