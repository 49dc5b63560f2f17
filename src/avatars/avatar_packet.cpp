#include "avatars/avatar_packet.h"

#include "avatars/avatar_art.h"
#include "device/pref_keys.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"
#include "wire/bot_face.h"

#include <algorithm>

using engine::Preferences;

namespace {

constexpr int LastVersionWithoutLayers = 501;
std::optional<AvatarSyncPacket> opponent;

AvatarSyncPacket FaceForName(const std::string& name)
{
    AvatarSyncPacket packet;
    packet.avatarType = "BOT";
    packet.revision = 1;
    packet.plusLayers = {{BotFace(name), {200, 250}, 1.55f, 1.55f, 1.55f, 0, false}};
    return packet;
}

} // namespace

bool AvatarSyncPacket::DrawsAs(const AvatarSyncPacket& other) const
{
    return version == other.version && revision == other.revision && photoUrl == other.photoUrl &&
           avatarType == other.avatarType && baseAvatarId == other.baseAvatarId &&
           photoImageBase64.size() == other.photoImageBase64.size() &&
           std::equal(plusLayers.begin(), plusLayers.end(), other.plusLayers.begin(), other.plusLayers.end(),
                      [](const auto& a, const auto& b) { return engine::ToJson(a) == engine::ToJson(b); });
}

std::string PoolAvatarSyncBridge::BuildLocalPayload()
{
    AvatarSyncPacket packet;
    packet.revision = Preferences::GetInt(prefs::AvatarRevision);
    packet.plusLayers = VRXAvatarPlusData::Shown();
    packet.photoUrl = VRXAvatarPlusData::LocalPhotoUrl();
    packet.photoImageBase64 = VRXAvatarPlusData::LocalPhotoBase64();
    packet.playerCardStats = PoolPlayerCardStatsV1::BuildLocal();
    return engine::ToJson(packet);
}

std::optional<AvatarSyncPacket> PoolAvatarSyncBridge::Parse(std::string_view payload)
{
    auto packet = engine::FromJson<AvatarSyncPacket>(payload);
    if (!packet || packet->version <= LastVersionWithoutLayers) return std::nullopt;
    return std::move(packet.record);
}

void PoolAvatarSyncBridge::SetOpponentPayload(std::string_view payload, const PlainFace& otherwise)
{
    opponent = Parse(payload);
    if (opponent || (otherwise.pictureId.empty() && otherwise.photoUrl.empty())) return;
    opponent.emplace();
    opponent->avatarType = engine::IsBlank(otherwise.type) ? "CARTOON" : otherwise.type;
    opponent->baseAvatarId = otherwise.pictureId;
    opponent->photoUrl = otherwise.photoUrl;
}

bool PoolAvatarSyncBridge::IsOpponentPhotoComing()
{
    return opponent && opponent->photoImageBase64.empty() && VRXAvatarPlusArt::IsComing(opponent->photoUrl);
}

AvatarSyncPacket PoolAvatarSyncBridge::OpponentPacket()
{
    return opponent ? *opponent : FaceForName(Preferences::GetString(prefs::OpponentName, "8-Bot"));
}
