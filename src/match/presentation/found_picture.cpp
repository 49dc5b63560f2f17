#include "match/presentation/found_picture.h"

#include "engine/data/text.h"
#include "engine/storage/assets.h"

#include <utility>

using engine::Assets;
using engine::Ref;
using engine::Sprite;

namespace {

constexpr const char* SpareFolder = "GameRebuildUI/Recovery/";
constexpr std::pair<std::string_view, const char*> Spares[] = {{"avatar8ball_blue", "avatar8ball_yellow"},
                                                               {"avatar8ball_yellow", "avatar8ball_yellow"},
                                                               {"avatar8bot", "avatar8bot"},
                                                               {"red dot", "spinnHitPoint"},
                                                               {"spin", "spinnBallWhite"},
                                                               {"aimdashedline", "aimDashedLine"},
                                                               {"shadow", "ballShadow"}};

std::string NameOf(const std::string& path) { return engine::ToLower(path.substr(path.rfind('/') + 1)); }

} // namespace

Ref<Sprite> FoundPicture(const std::string& path)
{
    if (const auto exact = Assets::Sprite(path)) return exact;
    const std::string name = NameOf(path);
    for (const std::string& other : Assets::List(path.substr(0, path.rfind('/')))) {
        const std::string like = NameOf(other);
        const bool isNumbered = like.size() > name.size() + 1 && like.starts_with(name + "_") &&
                                like.find_first_not_of("0123456789", name.size() + 1) == like.npos;
        if (like == name || isNumbered) return Assets::Sprite(other);
    }
    return {};
}

Ref<Sprite> PictureOrSpare(const std::string& path)
{
    if (const auto found = FoundPicture(path)) return found;
    const std::string name = NameOf(path);
    for (const auto& [missing, spare] : Spares)
        if (name == missing) return Assets::Sprite(std::string(SpareFolder) + spare);
    return {};
}
