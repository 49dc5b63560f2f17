#include "desk/profile/worn.h"

#include "avatars/account_avatars.h"
#include "avatars/avatar_art.h"
#include "avatars/avatar_inventory.h"
#include "desk/profile/wear.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "engine/data/text.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"

#include <algorithm>
#include <array>
#include <span>

using engine::Preferences;
using engine::Ref;
using engine::Sprite;
using Data = VRXAvatarPlusData;
using Layer = VRXAvatarPlusLayer;
using Server = PoolAvatarShopServerBridgeV1;

namespace worn {

namespace {

const std::string Key = "VRK_PROFILE_AVATAR_", Equipped = Key + "EQUIPPED_", Item = Key + "ITEM_",
                  Hats = Equipped + "HEADWEAR_LIST", Hat = Equipped + "HEADWEAR_SLOT_";
constexpr const char* PictureFile = "vantrel_global_custom_avatar.img";
constexpr std::array Tokens{"FANZONE", "CLOTHING", "GLASSES", "HEADWEAR", "EXTRAS"};
constexpr size_t MostBytes = 102400;
constexpr int LongestSide = 4096;

int revision = 0;

// A thing's place counts from where such things sit at first; that of the face has names of its own.
enum Value : uint8_t { X, Y, Scale, Width, Height, Angle, ValueCount };
constexpr std::array<std::pair<const char*, const char*>, ValueCount> Names{
    {{"X", "POS_X"}, {"Y", "POS_Y"}, {"SCALE", "SCALE"}, {"WIDTH", "WIDTH"}, {"HEIGHT", "HEIGHT"}, {"ANGLE", "ANGLE"}}};
std::string KeyOf(const Layer& layer, int value)
{
    return layer.IsBase() ? Key + Names[size_t(value)].second : Item + layer.n + "_" + Names[size_t(value)].first;
}
std::string FlipKey(const Layer& layer) { return layer.IsBase() ? Key + "FLIPX" : Item + layer.n + "_FLIP"; }
std::string OrderKey(const Layer& layer) { return Item + (layer.IsBase() ? "AVATAR" : layer.n) + "_LAYER"; }

Layer UsualPlace(const std::string& id)
{
    const Layer base = Data::DefaultLayers().front();
    return id == base.n ? base : avatar_wear::DefaultLayer(id);
}

void Write(const Layer& layer, int order)
{
    const Layer usual = UsualPlace(layer.n);
    const float scale = (layer.sX + layer.sY) / 2 / usual.s;
    const std::array<float, ValueCount> values{layer.X() - usual.X(),      usual.Y() - layer.Y(),      scale,
                                               layer.sX / usual.s / scale, layer.sY / usual.s / scale, layer.a};
    for (int i = 0; i < ValueCount; ++i) VRXPrefsV1::SetFloat(KeyOf(layer, i), values[size_t(i)]);
    VRXPrefsV1::SetInt(FlipKey(layer), layer.fX);
    VRXPrefsV1::SetInt(OrderKey(layer), order);
}

Layer Read(const std::string& id)
{
    Layer layer = UsualPlace(id);
    const auto value = [&](Value which, float usual) { return Preferences::GetFloat(KeyOf(layer, which), usual); };
    const float scale = layer.s * value(Scale, 1);
    layer.pos = {layer.X() + value(X, 0), layer.Y() - value(Y, 0)};
    layer.a = value(Angle, 0);
    layer.sX = scale * value(Width, 1);
    layer.sY = scale * value(Height, 1);
    layer.fX = Preferences::GetInt(FlipKey(layer)) == 1;
    return Data::Sanitize(layer);
}

Ref<Sprite> Decode(std::string_view file)
{
    const auto texture = engine::Texture::Decode(std::as_bytes(std::span(file)), LongestSide, OwnPicture);
    return texture ? Sprite::Create(texture, {}, OwnPicture) : Ref<Sprite>{};
}

// Read once; a file that has gone is no picture.
bool HasOwnPicture()
{
    static std::string read;
    const std::string path = Preferences::GetString(prefs::OwnAvatarPicture);
    if (path.empty()) return false;
    if (std::exchange(read, path) != path)
        VRXAvatarPlusArt::Lend(OwnPicture, Decode(engine::Files::Read(path).value_or("")));
    return bool(VRXAvatarPlusArt::Item(OwnPicture));
}

std::vector<std::string> StoredIds()
{
    std::vector<std::string> ids;
    for (size_t i = 0; i < Tokens.size(); ++i)
        if (i != avatar_wear::Headwear) ids.push_back(Preferences::GetString(Equipped + Tokens[i]));
    for (int i = 0; i < avatar_wear::MostHeadwear; ++i) ids.push_back(Preferences::GetString(Hat + std::to_string(i)));
    std::erase_if(ids, [](const std::string& id) {
        return id.empty() || (Server::HasServerInventory() && !Server::IsServerOwned(id));
    });
    if (HasOwnPicture()) ids.emplace_back(OwnPicture);
    return ids;
}

} // namespace

AvatarLayers Shown()
{
    if (!isApart) return Data::Shown();
    AvatarLayers layers = Data::DefaultLayers();
    layers.front() = Read(layers.front().n);
    for (const std::string& id : StoredIds()) layers.push_back(Read(id));
    std::ranges::stable_sort(layers, {}, [](const Layer& layer) {
        return Preferences::GetInt(OrderKey(layer), layer.IsBase() ? 0 : int(Tokens.size()));
    });
    return layers;
}

void Save(const AvatarLayers& layers)
{
    if (!isApart) return Data::SaveLocal(layers);
    std::array<std::string, Tokens.size()> equipped;
    std::array<std::string, avatar_wear::MostHeadwear> hats;
    std::string allHats;
    size_t hatCount = 0;
    for (size_t i = 0; i < layers.size(); ++i) {
        const Layer& layer = layers[i];
        Write(layer, int(i));
        if (layer.IsBase() || layer.n == OwnPicture) continue;
        const auto category = avatar_wear::CategoryOf(layer.n);
        if (equipped[category].empty()) equipped[category] = layer.n;
        if (category != avatar_wear::Headwear || hatCount == hats.size()) continue;
        hats[hatCount++] = layer.n;
        allHats += (allHats.empty() ? "" : "|") + layer.n;
    }
    for (size_t i = 0; i < Tokens.size(); ++i) VRXPrefsV1::SetString(Equipped + Tokens[i], equipped[i]);
    for (size_t i = 0; i < hats.size(); ++i) VRXPrefsV1::SetString(Hat + std::to_string(i), hats[i]);
    VRXPrefsV1::SetString(Hats, allHats);
    VRXPrefsV1::Save();
    ++revision;
}

bool Has(std::string_view id)
{
    const AvatarLayers layers = Shown();
    return std::ranges::any_of(layers, [=](const Layer& layer) { return engine::EqualIgnoringCase(layer.n, id); });
}

void TakeOff(const std::string& id)
{
    AvatarLayers layers = Shown();
    std::erase_if(layers, [&](const Layer& layer) { return engine::EqualIgnoringCase(layer.n, id); });
    Save(layers);
}

int Revision() { return Data::Revision() + revision; }

std::string SetOwnPicture(std::string_view file)
{
    if (file.empty()) return "EMPTY IMAGE";
    if (file.size() > MostBytes) return "IMAGE TOO LARGE - MAX 100 KB";
    const auto picture = Decode(file);
    if (!picture) return "UNSUPPORTED IMAGE";
    const std::string path = PoolAvatarAccountPrefsV1::GetAccountAvatarFilePath(PictureFile);
    if (!engine::Files::Write(path, file)) return "COULD NOT SAVE IMAGE";
    VRXPrefsV1::SetString(prefs::OwnAvatarPicture, path);
    VRXPrefsV1::Save();
    HasOwnPicture(); // what the file held before is read by now, and gives way
    VRXAvatarPlusArt::Lend(OwnPicture, picture);
    ++revision;
    return {};
}

void RemoveOwnPicture()
{
    const std::string path = Preferences::GetString(prefs::OwnAvatarPicture);
    VRXPrefsV1::SetString(prefs::OwnAvatarPicture, "");
    VRXPrefsV1::Save();
    engine::Files::Remove(path);
    ++revision;
}

} // namespace worn
