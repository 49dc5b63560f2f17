#pragma once

#include "engine/core/event.h"
#include "engine/graphics/texture.h"
#include "wire/avatar.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

// The local player's avatar, as stored on this device.
class VRXAvatarPlusData {
public:
    static constexpr const char* DefaultPhotoResource = "vantrelglobal/Texture2D/Default Avatar_0";
    static constexpr size_t MaxUploadBytes = 102400;

    static AvatarLayers DefaultLayers(); // the player's picture alone
    static AvatarLayers LoadLocal();     // never empty
    static AvatarLayers Shown();         // the same without what the account turned out not to own
    static void SaveLocal(const AvatarLayers& layers);
    static AvatarLayers FromJson(std::string_view text);
    static VRXAvatarPlusLayer Sanitize(VRXAvatarPlusLayer layer); // within what can be drawn, whoever sent it
    static constexpr float LeastScale = 0.06f, MostScale = 4;

    // A head has a face of its own: the one that it lies on isn't seen, and shows again when the head goes.
    static bool IsHead(std::string_view id);
    static bool IsSeen(const AvatarLayers& layers, size_t layer);
    static AvatarLayers Seen(const AvatarLayers& layers); // these alone

    // In front of all, but a head right before the player's picture, without one that would hide it. Gives its place.
    static size_t PutOn(AvatarLayers& layers, const VRXAvatarPlusLayer& thing);
    static bool LocalHasLayer(std::string_view id);
    static bool ToggleLocalItem(const std::string& id); // puts it on, or takes it off: true when it is worn now

    // The player's own picture: a packaged one, or a photo from the phone.
    static bool SelectLocalAvatar(const std::string& path);
    static std::string SetLocalPhoto(std::string_view file); // why it is refused; empty: it is taken
    // From the device's gallery; tells the same. Who chooses none is not heard of again.
    static void ChooseLocalPhoto(std::function<void(const std::string& refusal)> done);
    static engine::Ref<engine::Sprite> LocalPhoto();
    // What there is to choose from, chosen or not: the packaged picture, the phone's photo and the account's.
    static std::vector<std::string> FreePictures(); // their paths, the plain one first
    static std::string PackagedPicture();
    static bool IsPackaged(std::string_view path); // whoever named it
    static engine::Ref<engine::Sprite> DevicePhoto();
    static engine::Ref<engine::Sprite> AccountPhoto();
    static bool SelectDevicePhoto(); // false: there is none
    static bool SelectAccountPhoto();
    static void RemoveDevicePhoto();
    static std::string LocalPhotoUrl();    // of the account, unless a packaged picture was chosen
    static std::string LocalPhotoBase64(); // small enough to travel; empty while a packaged picture is shown

    static int Revision();       // grows with every change
    static void NotifyChanged(); // the settings were changed from outside
    static void NoteOwnChange(); // by the player: others are told
    static void ShowOwnFace();   // the same, and no head hides the face that was chosen
};
