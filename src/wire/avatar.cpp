#include "wire/avatar.h"

#include "engine/data/text.h"
#include "wire/bot_face.h"

#include <algorithm>
#include <set>

namespace {

constexpr size_t MostLayers = 40; // there are some seventy things, and nobody has forty heads

} // namespace

bool VRXAvatarPlusLayer::IsBase() const
{
    constexpr std::string_view Base = "avatar_pic";
    return engine::EqualIgnoringCase(std::string_view(n).substr(0, Base.size()), Base);
}

bool AvatarSyncPacket::DrawsAs(const AvatarSyncPacket& other) const
{
    return version == other.version && revision == other.revision && photoUrl == other.photoUrl &&
           avatarType == other.avatarType && baseAvatarId == other.baseAvatarId &&
           photoImageBase64.size() == other.photoImageBase64.size() &&
           std::equal(plusLayers.begin(), plusLayers.end(), other.plusLayers.begin(), other.plusLayers.end(),
                      [](const auto& a, const auto& b) { return engine::ToJson(a) == engine::ToJson(b); });
}

AvatarSyncPacket FaceForName(const std::string& name)
{
    AvatarSyncPacket packet;
    packet.avatarType = "BOT";
    packet.revision = 1;
    packet.plusLayers = {{BotFace(name), {200, 250}, 1.55f, 1.55f, 1.55f, 0, false}};
    return packet;
}

void AvatarSyncPacket::KeepWhatCanBeWorn()
{
    std::set<std::string> worn; // each thing once
    std::erase_if(plusLayers, [&](const VRXAvatarPlusLayer& layer) {
        return worn.size() == MostLayers || !worn.insert(engine::ToLower(engine::Trim(layer.n))).second;
    });
}
