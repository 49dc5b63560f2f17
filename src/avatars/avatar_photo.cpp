// The player's own picture, which lies below everything that the avatar wears.
#include "app/prefs.h"
#include "avatars/account_avatars.h"
#include "avatars/avatar_layers.h"
#include "engine/data/digest.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"

#include <algorithm>
#include <map>

using engine::Files;
using engine::Preferences;
using engine::Ref;
using engine::Sprite;
using Data = VRXAvatarPlusData;

namespace {

constexpr const char *TypeKey = "VRK_PROFILE_AVATAR_TYPE", *PhotoPathKey = "VRK_PROFILE_AVATAR_PHOTO_PATH",
                     *BaseKey = "Vantrel.Profile.Player.AvatarBase", *OldTypeKey = "Vantrel.Profile.Player.AvatarType",
                     *OldPhotoPathKey = "Vantrel.Profile.Player.AvatarPhotoPath";
constexpr std::string_view PhotoName = "avatar_plus_photo_";
constexpr int LongestSide = 2048, LongestTravellingSide = 160;
constexpr size_t MostTravellingBytes = 49152;

void Write(std::initializer_list<const char*> keys, const std::string& value)
{
    for (const char* key : keys) VRXPrefsV1::SetString(key, value);
}

Ref<Sprite> Decode(std::string_view file)
{
    const auto texture = engine::Texture::Decode(std::as_bytes(std::span(file)), LongestSide, "avatar_pic local");
    return texture ? Sprite::Create(texture, {}, "avatar_pic local") : Ref<Sprite>{};
}

std::map<std::string, Ref<Sprite>>& PhotosByPath()
{
    static std::map<std::string, Ref<Sprite>> photos;
    return photos;
}

// Where the picture in use lies: a packaged one or the player's photo.
std::string PhotoPath()
{
    return Preferences::GetString(TypeKey) == "PHOTO" ? Preferences::GetString(PhotoPathKey) : "";
}
std::string ChosenPicture() { return Preferences::GetString(BaseKey, Data::DefaultPhotoResource); }

Ref<Sprite> Photo()
{
    const std::string path = PhotoPath();
    if (path.empty()) return {};
    const auto [known, isNew] = PhotosByPath().try_emplace(path);
    if (isNew) known->second = Decode(Files::Read(path).value_or(""));
    return known->second;
}

} // namespace

bool Data::SelectLocalAvatar(const std::string& path)
{
    if (!engine::ToLower(path).starts_with("select/") && path != DefaultPhotoResource) return false;
    if (!engine::Assets::Sprite(path)) return false;
    Write({TypeKey, OldTypeKey}, "LOCAL");
    Write({BaseKey, "VRK_PROFILE_AVATAR_BASE", "VRK_PROFILE_AVATAR_SELECTED"}, path);
    NoteOwnChange();
    return true;
}

std::string Data::SetLocalPhoto(std::string_view file)
{
    if (file.empty()) return "Empty image.";
    if (file.size() > MaxUploadBytes) return "Image too large. Maximum 100 KB.";
    const auto photo = Decode(file);
    if (!photo) return "Unsupported image.";
    const std::string path =
        PoolAvatarAccountPrefsV1::GetAccountAvatarFilePath(std::string(PhotoName) + engine::NewGuid() + ".img");
    if (!Files::Write(path, file)) return "Could not save image.";

    const std::string old = Preferences::GetString(PhotoPathKey);
    PhotosByPath()[path] = photo;
    Write({PhotoPathKey, OldPhotoPathKey}, path);
    Write({TypeKey, OldTypeKey}, "PHOTO");
    NoteOwnChange();
    if (old.find(PhotoName) != old.npos) Files::Remove(old);
    return {};
}

Ref<Sprite> Data::LocalPhoto()
{
    if (const auto photo = Photo()) return photo;
    const auto chosen = engine::Assets::Sprite(ChosenPicture());
    return chosen ? chosen : engine::Assets::Sprite(DefaultPhotoResource);
}

std::string Data::LocalPhotoBase64()
{
    static std::string of, text;
    const std::string now = PhotoPath().empty() ? ChosenPicture() : PhotoPath();
    if (of == now) return text;
    of = now;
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
    if (file.size() > MostTravellingBytes) file = engine::EncodeJpeg(toW, toH, pixels, 75);
    if (file.size() <= MostTravellingBytes)
        text = engine::Base64({reinterpret_cast<const char*>(file.data()), file.size()});
    return text;
}
