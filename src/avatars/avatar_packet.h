#pragma once

#include "avatars/avatar_layers.h"

#include <optional>
#include <string>

class PoolAvatarSyncBridge {
public:
    static std::string BuildLocalPayload();
    static std::optional<AvatarSyncPacket> Parse(std::string_view payload);

    // What a player shows who has put no avatar together.
    struct PlainFace {
        std::string type, pictureId, photoUrl; // a "PHOTO" shows the photo first, all others the picture
    };

    // The present opponent's. A text that is no avatar forgets the one before.
    static void SetOpponentPayload(std::string_view payload, const PlainFace& otherwise = {});
    static bool IsOpponentPhotoComing();
    // What the opponent sent; without it a face that follows from the name, the same on every device.
    static AvatarSyncPacket OpponentPacket();
};
