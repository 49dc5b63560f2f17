#include "avatars/avatar_layers.h"

#include "avatars/avatar_inventory.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"

#include <algorithm>
#include <cmath>

using engine::Preferences;
using Data = VRXAvatarPlusData;
using Layer = VRXAvatarPlusLayer;

namespace {

const std::vector<float> Middle{200, 218}; // of what others see

int revision = 0;

struct VRXAvatarPlusLayerList {
    AvatarLayers layers;
    RECORD(VRXAvatarPlusLayerList, layers)
};

float Finite(float value, float otherwise) { return std::isfinite(value) ? value : otherwise; }

} // namespace

AvatarLayers Data::DefaultLayers() { return {{"avatar_pic", Middle, 2, 2, 2, 0, false}}; }

Layer Data::Sanitize(Layer layer)
{
    layer.n = engine::Trim(layer.n);
    layer.pos = {std::clamp(Finite(layer.X(), 150), -1000.0f, 1500.0f),
                 std::clamp(Finite(layer.Y(), 200), -1000.0f, 1500.0f)};
    const auto scale = [](float s) { return std::clamp(std::isnan(s) ? 1.5f : s, LeastScale, MostScale); };
    layer.sX = scale(layer.sX);
    layer.sY = scale(layer.sY);
    layer.s = (layer.sX + layer.sY) / 2;
    layer.a = engine::Repeat(Finite(layer.a, 0) + 180, 360) - 180;
    return layer;
}

AvatarLayers Data::FromJson(std::string_view text)
{
    text = engine::Trim(text);
    const bool isBareList = text.starts_with('[');
    const auto list = engine::FromJson<VRXAvatarPlusLayerList>(isBareList ? "{\"layers\":" + std::string(text) + "}"
                                                                          : std::string(text));
    AvatarLayers layers;
    if (list)
        for (const Layer& layer : list->layers)
            if (!engine::IsBlank(layer.n)) layers.push_back(Sanitize(layer));
    return layers;
}

AvatarLayers Data::LoadLocal()
{
    AvatarLayers layers = FromJson(Preferences::GetString(prefs::AvatarLayers));
    return layers.empty() ? DefaultLayers() : layers;
}

AvatarLayers Data::Shown()
{
    using Server = PoolAvatarShopServerBridgeV1;
    AvatarLayers layers = LoadLocal();
    if (Server::HasServerInventory())
        std::erase_if(layers, [](const Layer& l) { return !l.IsBase() && !Server::IsServerOwned(l.n); });
    return layers.empty() ? DefaultLayers() : layers;
}

void Data::SaveLocal(const AvatarLayers& layers)
{
    VRXAvatarPlusLayerList kept;
    for (const Layer& layer : layers) {
        const Layer clean = Sanitize(layer);
        const auto same = [&](const Layer& other) { return engine::EqualIgnoringCase(other.n, clean.n); };
        if (!clean.n.empty() && std::none_of(kept.layers.begin(), kept.layers.end(), same))
            kept.layers.push_back(clean);
    }
    VRXPrefsV1::SetString(prefs::AvatarLayers, engine::ToJson(kept));
    NoteOwnChange();
}

bool Data::LocalHasLayer(std::string_view id)
{
    const AvatarLayers layers = LoadLocal();
    return std::any_of(layers.begin(), layers.end(),
                       [=](const Layer& l) { return engine::EqualIgnoringCase(l.n, id); });
}

bool Data::ToggleLocalItem(const std::string& id)
{
    AvatarLayers layers = LoadLocal();
    const size_t taken = std::erase_if(layers, [&](const Layer& l) { return engine::EqualIgnoringCase(l.n, id); });
    if (!taken) layers.push_back({.n = id, .pos = Middle}); // a new head stands before the old one, not beside it
    SaveLocal(layers);
    return !taken;
}

void Data::NoteOwnChange()
{
    VRXPrefsV1::SetInt(prefs::AvatarRevision, Preferences::GetInt(prefs::AvatarRevision) + 1);
    VRXPrefsV1::Save();
    NotifyChanged();
}

void Data::NotifyChanged() { ++revision; }
int Data::Revision() { return revision; }
