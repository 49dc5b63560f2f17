#include "avatars/avatar_packet.h"

#include "avatars/avatar_art.h"
#include "avatars/avatar_layers.h"
#include "device/card_stats.h"
#include "device/pref_keys.h"
#include "engine/core/per_run.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"

using engine::Preferences;

namespace {

constexpr int LastVersionWithoutLayers = 501;
std::optional<AvatarSyncPacket> opponent;
const engine::PerRun run(opponent);

} // namespace

std::string PoolAvatarSyncBridge::BuildLocalPayload()
{
    AvatarSyncPacket packet;
    packet.revision = Preferences::GetInt(prefs::AvatarRevision);
    packet.plusLayers = VRXAvatarPlusData::Seen(VRXAvatarPlusData::Shown()); // older games would draw all
    packet.photoUrl = VRXAvatarPlusData::LocalPhotoUrl();
    packet.photoImageBase64 = VRXAvatarPlusData::LocalPhotoBase64();
    if (packet.photoImageBase64.empty()) packet.baseAvatarId = VRXAvatarPlusData::PackagedPicture(); // all have it
    packet.playerCardStats = PoolPlayerCardStatsV1::BuildLocal();
    return engine::ToJson(packet);
}

std::optional<AvatarSyncPacket> PoolAvatarSyncBridge::Parse(std::string_view payload)
{
    auto packet = engine::FromJson<AvatarSyncPacket>(payload);
    if (!packet || packet->version <= LastVersionWithoutLayers) return std::nullopt;
    packet->KeepWhatCanBeWorn();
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
