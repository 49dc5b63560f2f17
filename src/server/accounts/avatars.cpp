#include "server/accounts/avatars.h"

#include "engine/data/digest.h"
#include "engine/data/text.h"
#include "wire/avatar.h"
#include "wire/brief.h"

#include <utility>

namespace server {

namespace {

bool IsPicture(std::string_view file) { return file.starts_with("\x89PNG\r\n") || file.starts_with("\xff\xd8\xff"); }

} // namespace

std::optional<Avatar> ReadAvatar(const std::string& told)
{
    if (engine::Utf16Length(told) > LongestAvatar) return std::nullopt;
    auto packet = engine::FromJson<AvatarSyncPacket>(told);
    if (!packet) return std::nullopt;
    packet->KeepWhatCanBeWorn();
    Avatar avatar;
    const std::string sent = std::exchange(packet->photoImageBase64, {}),
                      older = std::exchange(packet->customImageBase64, {});
    packet->photoUrl.clear(); // every phone that shows the player would go there
    if (auto photo = engine::FromBase64(sent.empty() ? older : sent); photo && IsPicture(*photo)) {
        avatar.photo = std::move(*photo);
        avatar.photoDigest = engine::Sha256::HexOf(avatar.photo);
        packet->photoUrl = std::string(PhotoAddress) + avatar.photoDigest;
    }
    avatar.payload = ToBriefJson<VRXAvatarPlusLayer, PlayerCardFigures>(*packet);
    if (avatar.payload.size() > LongestPayload) return std::nullopt;
    return avatar;
}

} // namespace server
