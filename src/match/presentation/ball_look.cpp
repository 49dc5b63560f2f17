#include "match/presentation/ball_look.h"

#include "engine/core/math_records.h"
#include "engine/core/per_run.h"
#include "match/layout/packaged_record.h"
#include "table/rules/levels.h"

#include <algorithm>
#include <optional>

using engine::Color;
using engine::Vec2;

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
struct TextureTransform {
    std::string name;
    Vec2 scale{1, 1}, offset{0, 0};
    RECORD(TextureTransform, name, scale, offset)
};
struct Sampler {
    int m_WrapU = 0, m_WrapV = 1;
    RECORD(Sampler, m_WrapU, m_WrapV)
};
struct TextureSpec {
    std::string key, color; // the second names a snooker ball
    Sampler sampler;
    RECORD(TextureSpec, key, color, sampler)
};
struct MaterialSpec {
    std::vector<FloatValue> floats;
    std::vector<ColorValue> colors;
    std::vector<TextureTransform> textureTransforms;
    std::vector<std::string> keywords;
    RECORD(MaterialSpec, floats, colors, textureTransforms, keywords)
};
struct BallSpec {
    int hostNumber = 0;
    std::string textureKey;
    RECORD(BallSpec, hostNumber, textureKey)
};
struct SetSpec {
    int sourceTableId = 0;
    std::vector<int> levels;
    Color lightColor = engine::White;
    float lightIntensity = 1;
    std::vector<BallSpec> balls;
    RECORD(SetSpec, sourceTableId, levels, lightColor, lightIntensity, balls)
};
struct PoolSettings {
    MaterialSpec material;
    std::vector<float> probe;
    std::vector<SetSpec> sets;
    std::vector<TextureSpec> textures;
    RECORD(PoolSettings, material, probe, sets, textures)
};
struct SnookerSettings {
    std::vector<FloatValue> floats;
    std::vector<ColorValue> colors;
    std::vector<TextureTransform> textureTransforms;
    std::vector<std::string> keywords;
    std::vector<float> probe;
    Color lightColor = engine::White;
    float lightIntensity = 1;
    std::vector<TextureSpec> textures;
    RECORD(SnookerSettings, floats, colors, textureTransforms, keywords, probe, lightColor, lightIntensity, textures)
};

constexpr int NumberedDisplay = 9; // the set whose balls show their numbers more often
constexpr float Gleam = 1.02f;

bool IsSnooker(int level) { return rules::OfLevel(level).game == rules::Game::Snooker; }

std::optional<PoolSettings> ofPool; // each is read once
std::optional<SnookerSettings> ofSnooker;
const engine::PerRun run(ofPool, ofSnooker);

const PoolSettings& Pool()
{
    if (!ofPool)
        ofPool =
            ReadPackaged<PoolSettings>("ZQOriginalPool/OriginalPoolSettings", "ZQ original pool settings are missing.",
                                       "ZQ original pool settings can't be read: ")
                .value_or(PoolSettings{});
    return *ofPool;
}

const SnookerSettings& Snooker()
{
    if (!ofSnooker)
        ofSnooker = ReadPackaged<SnookerSettings>("ZQOriginalSnooker/OriginalSourceSettings",
                                                  "ZQ original Snooker settings are missing.",
                                                  "ZQ original Snooker settings can't be read: ")
                        .value_or(SnookerSettings{});
    return *ofSnooker;
}

const SetSpec& SetOf(int level)
{
    static const SetSpec Usual;
    const auto set = std::ranges::find_if(
        Pool().sets, [level](const SetSpec& s) { return std::ranges::find(s.levels, level) != s.levels.end(); });
    return set == Pool().sets.end() ? Usual : *set;
}

const BallSpec* SpecOf(int level, int ballNumber)
{
    const auto& balls = SetOf(level).balls;
    const auto ball = std::ranges::find(balls, ballNumber, &BallSpec::hostNumber);
    return ball == balls.end() ? nullptr : &*ball;
}

// Light from all around, nine coefficients for each of red, green and blue, in the order in which the shader sums it
// up for a direction.
void ApplyProbe(engine::Material& material, const std::vector<float>& probe)
{
    if (probe.size() != 27) return;
    constexpr const char* Linear[] = {"_ZQSHAr", "_ZQSHAg", "_ZQSHAb"};
    constexpr const char* Quadratic[] = {"_ZQSHBr", "_ZQSHBg", "_ZQSHBb"};
    for (size_t channel = 0; channel < 3; ++channel) {
        const float* c = &probe[9 * channel];
        material.SetVector(Linear[channel], {c[3], c[1], c[2], c[0] - c[6]});
        material.SetVector(Quadratic[channel], {c[4], c[5], 3 * c[6], c[7]});
    }
    material.SetVector("_ZQSHC", {probe[8], probe[17], probe[26], 1});
}

void Apply(engine::Material& material, const auto& values, const auto& lamps, const std::vector<float>& probe,
           bool isTiled)
{
    for (const auto& [name, value] : values.floats) material.SetFloat(name, value);
    for (const auto& [name, value] : values.colors) material.SetColor(name, value);
    for (const auto& [name, scale, offset] : values.textureTransforms)
        material.SetVector(name + "_ST", {isTiled ? scale : Vec2(1, 1), offset});
    for (const std::string& keyword : values.keywords) material.SetFloat(keyword, 1);
    for (const char* name : {"_ZQHighlightStrength", "_ZQHighlightLimit"})
        if (material.Has(name)) material.SetFloat(name, material.GetFloat(name) * Gleam);
    const Color& c = lamps.lightColor;
    const float times = lamps.lightIntensity;
    material.SetColor("_ZQLightColor", {c.r * times, c.g * times, c.b * times, c.a * times});
    ApplyProbe(material, probe);
}

} // namespace

void BallLook::ApplyTo(engine::Material& material, int level, int ballNumber)
{
    for (const char* name : {"_ZQHighlightStrength", "_ZQHighlightLimit"}) material.SetFloat(name, 1);
    if (IsSnooker(level))
        Apply(material, Snooker(), Snooker(), Snooker().probe, true);
    else // the cue ball alone has a wrap that may repeat
        Apply(material, Pool().material, SetOf(level), Pool().probe, ballNumber == 0);
}

std::string BallLook::SnookerColour(int ballNumber)
{
    static constexpr const char* Colours[] = {"White", "Red", "Yellow", "Green", "Brown", "Blue", "Pink", "Black"};
    return Colours[ballNumber == 0 ? 0 : ballNumber < 200 ? 1 : std::min(ballNumber - 200, 7)];
}

engine::Ref<engine::Texture> BallLook::OwnWrap(int level, int ballNumber)
{
    if (IsSnooker(level) || SetOf(level).balls.empty()) return {};
    const BallSpec* ball = SpecOf(level, ballNumber);
    if (!ball) {
        engine::LogError("No original ZQ pool ball " + std::to_string(ballNumber) + " for level " +
                         std::to_string(level));
        return {};
    }
    std::string path = "ZQOriginalPool/DecodedTextures/" + ball->textureKey;
    if (SetOf(level).sourceTableId == NumberedDisplay && ballNumber > 0)
        path = "ZQOriginalPool/NumberedDisplay/DecodedTextures/Ball" + std::string(ballNumber < 10 ? "0" : "") +
               std::to_string(ballNumber);
    const auto wrap = engine::Assets::Texture(path);
    if (!wrap) engine::LogError("Original ZQ pool texture missing: " + ball->textureKey);
    return wrap;
}

engine::Texture::Sampling BallLook::SamplingOf(int level, int ballNumber)
{
    using Wrap = engine::Texture::Wrap;
    constexpr Wrap Modes[] = {Wrap::Repeat, Wrap::Clamp, Wrap::Mirror, Wrap::MirrorOnce};
    const auto& specs = IsSnooker(level) ? Snooker().textures : Pool().textures;
    const BallSpec* ball = IsSnooker(level) ? nullptr : SpecOf(level, ballNumber);
    const auto spec = std::ranges::find_if(specs, [&](const TextureSpec& one) {
        return IsSnooker(level) ? one.color == SnookerColour(ballNumber) : ball && one.key == ball->textureKey;
    });
    const Sampler sampler = spec == specs.end() ? Sampler{} : spec->sampler;
    const auto mode = [&](int stored) { return Modes[std::clamp(stored, 0, 3)]; };
    // The ball's shader tells how finely it samples; a card that adds anisotropy of its own makes specks at the rim.
    return {engine::Texture::Filter::Trilinear, mode(sampler.m_WrapU), mode(sampler.m_WrapV), true, 1, -0.25f};
}
