#include "server/accounts/avatars.h"

#include "Online/wire/bot_face.h"
#include "engine/data/json_document.h"

#include <boost/json/serialize.hpp>

namespace server {

std::string AvatarForLists(const std::string& payload)
{
    engine::JsonError error;
    boost::json::value avatar = engine::ReadDocument(payload, error);
    if (!avatar.is_object()) return "";
    for (const char* photo : {"photoImageBase64", "customImageBase64"}) avatar.get_object().erase(photo);
    return boost::json::serialize(avatar);
}

std::string BotAvatar(const std::string& name)
{
    return R"({"version":700,"revision":1,"avatarType":"BOT","plusLayers":[{"n":")" + BotFace(name) +
           R"(","pos":[200,250],"s":1.55,"sX":1.55,"sY":1.55,"a":0,"fX":false}]})";
}

} // namespace server
