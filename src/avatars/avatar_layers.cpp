#include "avatars/avatar_layers.h"

#include "app/prefs.h"
#include "engine/data/digest.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "engine/storage/preferences.h"

#include <algorithm>
#include <cmath>

using engine::Preferences;
using engine::Ref;
using Data = VRXAvatarPlusData;
using Layer = VRXAvatarPlusLayer;

namespace {

constexpr const char *LayersKey = "VRX_AVATAR_PLUS_LAYERS_V1", *LayoutRevisionKey = "VRK_PROFILE_AVATAR_LAYOUT_REV",
                     *BaseKey = "Vantrel.Profile.Player.AvatarBase";
constexpr int LongestTravellingSide = 160;
constexpr size_t MaxPhotoBytes = 49152;
int revision = 0;

struct VRXAvatarPlusLayerList {
    AvatarLayers layers;
    RECORD(VRXAvatarPlusLayerList, layers)
};

float Finite(float value, float otherwise) { return std::isfinite(value) ? value : otherwise; }

void NoteChange()
{
    VRXPrefsV1::SetInt(LayoutRevisionKey, Preferences::GetInt(LayoutRevisionKey) + 1);
    VRXPrefsV1::Save();
    ++revision;
}

std::string ChosenPicture() { return Preferences::GetString(BaseKey, Data::DefaultPhotoResource); }

} // namespace

bool Layer::IsBase() const
{
    constexpr std::string_view Base = "avatar_pic";
    return engine::EqualIgnoringCase(std::string_view(n).substr(0, Base.size()), Base);
}

AvatarLayers Data::DefaultLayers() { return {{"avatar_pic", {200, 218}, 2, 2, 2, 0, false}}; }

Layer Data::Sanitize(Layer layer)
{
    layer.n = engine::Trim(layer.n);
    layer.pos = {std::clamp(Finite(layer.X(), 150), -1000.0f, 1500.0f),
                 std::clamp(Finite(layer.Y(), 200), -1000.0f, 1500.0f)};
    const auto scale = [](float s) { return std::clamp(std::isnan(s) ? 1.5f : s, 0.06f, 4.0f); };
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
    AvatarLayers layers = FromJson(Preferences::GetString(LayersKey));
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
    VRXPrefsV1::SetString(LayersKey, engine::ToJson(kept));
    NoteChange();
}

bool Data::SelectLocalAvatar(const std::string& path)
{
    if (!engine::ToLower(path).starts_with("select/") && path != DefaultPhotoResource) return false;
    if (!engine::Assets::Sprite(path)) return false;
    for (const char* key : {"VRK_PROFILE_AVATAR_TYPE", "Vantrel.Profile.Player.AvatarType"})
        VRXPrefsV1::SetString(key, "LOCAL");
    for (const char* key : {BaseKey, "VRK_PROFILE_AVATAR_BASE", "VRK_PROFILE_AVATAR_SELECTED"})
        VRXPrefsV1::SetString(key, path);
    NoteChange();
    return true;
}

Ref<engine::Sprite> Data::LocalPhoto()
{
    const auto chosen = engine::Assets::Sprite(ChosenPicture());
    return chosen ? chosen : engine::Assets::Sprite(DefaultPhotoResource);
}

std::string Data::LocalPhotoBase64()
{
    static std::string of, text;
    if (of == ChosenPicture()) return text;
    of = ChosenPicture();
    text.clear();
    const auto photo = LocalPhoto();
    const auto picture = photo ? photo->Picture() : Ref<engine::Texture>{};
    if (!picture || !picture->HasPixels()) return text;
    const int w = picture->PixelWidth(), h = picture->PixelHeight();
    const double shrink = std::min(1.0, double(LongestTravellingSide) / std::max(w, h));
    const int toW = std::max(1, int(engine::RoundToEven(w * shrink)));
    const int toH = std::max(1, int(engine::RoundToEven(h * shrink)));
    const auto pixels = engine::ResizePixels(picture->Pixels(), w, h, toW, toH);
    auto file = engine::EncodePng(toW, toH, pixels);
    if (file.size() > MaxPhotoBytes) file = engine::EncodeJpeg(toW, toH, pixels, 75);
    if (file.size() <= MaxPhotoBytes) text = engine::Base64({reinterpret_cast<const char*>(file.data()), file.size()});
    return text;
}

int Data::Revision() { return revision; }
