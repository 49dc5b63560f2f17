#include "server/accounts/avatars.h"

#include "engine/data/json_document.h"
#include "engine/data/text.h"
#include "wire/bot_face.h"
#include "wire/packet.h"

#include <boost/json/serialize.hpp>

namespace server {

namespace {

constexpr size_t LongestPortrait = 1600; // without a photo; three hundred of them go into one message

} // namespace

std::string AvatarForLists(const std::string& payload, size_t& room)
{
    if (payload.size() <= room) {
        room -= payload.size();
        return payload;
    }
    engine::JsonError error;
    boost::json::value avatar = engine::ReadDocument(payload, error);
    if (!avatar.is_object()) return "";
    for (const char* photo : {"photoImageBase64", "customImageBase64"}) avatar.get_object().erase(photo);
    const std::string portrait = boost::json::serialize(avatar);
    return portrait.size() <= LongestPortrait ? portrait : "";
}

std::string SafeAvatar(const std::string& payload)
{
    if (engine::Utf16Length(payload) > LongestAvatar) return "";
    engine::JsonError error;
    boost::json::value avatar = engine::ReadDocument(payload, error);
    if (!avatar.is_object()) return "";
    if (const auto photo = avatar.get_object().find("photoUrl"); photo != avatar.get_object().end())
        photo->value() = "";
    return boost::json::serialize(avatar);
}

std::string BotAvatar(const std::string& name)
{
    return R"({"version":700,"revision":1,"avatarType":"BOT","plusLayers":[{"n":")" + BotFace(name) +
           R"(","pos":[200,250],"s":1.55,"sX":1.55,"sY":1.55,"a":0,"fX":false}]})";
}

} // namespace server
