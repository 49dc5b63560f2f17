#include "device/flags.h"

#include "engine/data/log.h"
#include "engine/data/record.h"
#include "engine/data/text.h"
#include "engine/graphics/material.h"
#include "engine/storage/assets.h"

#include <algorithm>

using engine::Ref;

namespace {

const std::string Root = "ZQOriginalFlags/";

struct Flag {
    std::string code;
    RECORD(Flag, code)
};
struct Alias {
    std::string name, code;
    RECORD(Alias, name, code)
};
struct Wave {
    float speed = 0, amplitude = 0, frequency = 0, depthStrength = 0, brightness = 1;
    RECORD(Wave, speed, amplitude, frequency, depthStrength, brightness)
};
struct Settings {
    std::vector<Flag> flags;
    std::vector<Alias> aliases;
    Wave wave;
    RECORD(Settings, flags, aliases, wave)
};

const Settings& FlagSet()
{
    static const Settings settings = [] {
        auto read = engine::FromJson<Settings>(engine::Assets::Text(Root + "Settings").value_or(""));
        if (!read) engine::LogWarning("There are no flags.");
        return read ? std::move(*read) : Settings{};
    }();
    return settings;
}

// Every flag is a picture of its own, so all share the cloth.
Ref<engine::Material> Cloth()
{
    static Ref<engine::Material> material;
    if (material) return material;
    material = engine::Material::Create(Root + "Wave");
    const Wave& wave = FlagSet().wave;
    material->SetFloat("_Speed", wave.speed);
    material->SetFloat("_Amplitude", wave.amplitude);
    material->SetFloat("_Frequency", wave.frequency);
    material->SetFloat("_DepthStrength", wave.depthStrength);
    material->SetFloat("_Brightness", wave.brightness);
    return material;
}

} // namespace

std::string ZQOriginalFlags::Normalize(std::string_view country)
{
    const std::string text = engine::ToLower(engine::Trim(country));
    const Settings& set = FlagSet();
    if (std::any_of(set.flags.begin(), set.flags.end(), [&](const Flag& f) { return f.code == text; })) return text;
    for (const Alias& alias : set.aliases)
        if (engine::EqualIgnoringCase(alias.name, text)) return alias.code;
    return {};
}

Ref<engine::Sprite> ZQOriginalFlags::GetSprite(std::string_view country)
{
    const std::string code = Normalize(country);
    return code.empty() ? Ref<engine::Sprite>{} : engine::Assets::Sprite(Root + "Decoded/" + code);
}

void ZQOriginalFlags::Show(ui::Image& image, std::string_view country)
{
    image.sprite = GetSprite(country);
    image.SetEnabled(bool(image.sprite));
    image.keepAspect = true;
    if (image.sprite) image.material = Cloth();
}
