#pragma once

#include "engine/graphics/texture.h"

#include <string>
#include <string_view>

// The pictures that avatars are made of. The game brings those that exist today; newer ones, and players' photos, come
// from the web once and are kept while the game runs.
class VRXAvatarPlusArt {
public:
    // None while it is on its way: look again when `Revision` has grown.
    static engine::Ref<engine::Sprite> Item(const std::string& id);
    static bool IsAlive(const std::string& id); // its picture changes all the time
    static engine::Ref<engine::Sprite> PhotoFromUrl(const std::string& address);
    static bool IsComing(const std::string& address); // somebody has asked for it, and it may still arrive
    static engine::Ref<engine::Sprite> PhotoFromBase64(std::string_view text);
    static int Revision();
    // A picture that only this device has, under the name of a thing that exists nowhere else.
    static void Lend(const std::string& id, engine::Ref<engine::Sprite> picture);
};
