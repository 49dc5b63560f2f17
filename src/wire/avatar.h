#pragma once

#include "engine/data/record.h"

#include <string>
#include <string_view>
#include <vector>

// A player's avatar is a stack of pictures: the player's own picture, and things worn over it. Places are units of a
// canvas with y down, of which 400 around (200, 218) are seen; angles turn clockwise.
struct VRXAvatarPlusLayer {
    std::string n; // a thing's id, or "avatar_pic" for the player's picture
    std::vector<float> pos{150, 200};
    float s = 1.5f, sX = 1.5f, sY = 1.5f, a = 0;
    bool fX = false; // mirrored

    float X() const { return !pos.empty() ? pos[0] : 150; }
    float Y() const { return pos.size() > 1 ? pos[1] : 200; }
    bool IsBase() const;
    RECORD(VRXAvatarPlusLayer, n, pos, s, sX, sY, a, fX)
};
using AvatarLayers = std::vector<VRXAvatarPlusLayer>;

// What a player's card shows besides what the server knows. It travels with the avatar, so that opponents see it.
struct PlayerCardFigures {
    int version = 0; // 0: nothing was told
    std::string accountUid, publicId;
    int trophiesWon = 0, trophiesTotal = 0;
    int64_t pottedBalls = 0;
    RECORD(PlayerCardFigures, version, accountUid, publicId, trophiesWon, trophiesTotal, pottedBalls)
};

// How an avatar travels to other players: as one JSON text. Only packets above version 501 hold layers; some fields are
// sent because older games look for them.
struct AvatarSyncPacket {
    int version = 700, revision = 0;
    std::string avatarType = "PLUS";
    std::string baseAvatarId = "avatar_pic"; // or the name of the packaged portrait that the player has chosen
    AvatarLayers plusLayers;
    // A photo goes to the server as text. The server keeps it, and tells others where they find it.
    std::string photoUrl, photoImageBase64, gender, fanZone, clothing, glasses, headwear;
    std::vector<std::string> headwearList;
    std::string extras, customImageBase64;
    PlayerCardFigures playerCardStats;
    RECORD(AvatarSyncPacket, version, revision, avatarType, baseAvatarId, plusLayers, photoUrl, photoImageBase64,
           gender, fanZone, clothing, glasses, headwear, headwearList, extras, customImageBase64, playerCardStats)

    bool DrawsAs(const AvatarSyncPacket& other) const;
    // Strangers send what they like: thousands of layers would bring another player's game to a stand.
    void KeepWhatCanBeWorn();
};

// Of a computer opponent, or of somebody who has told none: the same on every device and in every list.
AvatarSyncPacket FaceForName(const std::string& name);

inline constexpr size_t LongestAvatar = 96'000;                      // in units of UTF-16
inline constexpr std::string_view PhotoAddress = "/uploads/photos/"; // and the digest of the file
