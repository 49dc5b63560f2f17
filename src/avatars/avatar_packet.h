#pragma once

#include "avatars/avatar_layers.h"
#include "device/card_stats.h"

#include <optional>
#include <string>

// How an avatar travels to other players: as one JSON text. Only packets above version 501 hold layers; some fields are
// sent because older games look for them.
struct AvatarSyncPacket {
    int version = 700, revision = 0;
    std::string avatarType = "PLUS", baseAvatarId = "avatar_pic";
    AvatarLayers plusLayers;
    std::string photoUrl, photoImageBase64, gender, fanZone, clothing, glasses, headwear;
    std::vector<std::string> headwearList;
    std::string extras, customImageBase64;
    PoolPlayerCardStatsV1::Snapshot playerCardStats;
    RECORD(AvatarSyncPacket, version, revision, avatarType, baseAvatarId, plusLayers, photoUrl, photoImageBase64,
           gender, fanZone, clothing, glasses, headwear, headwearList, extras, customImageBase64, playerCardStats)

    bool DrawsAs(const AvatarSyncPacket& other) const;
};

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
