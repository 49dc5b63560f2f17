#include "device/client_build.h"

#include "engine/data/record.h"
#include "engine/storage/assets.h"

namespace {

// Written by whoever packs the game.
struct Identity {
    std::string id;
    RECORD(Identity, id)
};

} // namespace

bool VRXClientBuildV204::IsPublished(const std::string& id)
{
    return id.size() == 32 && id.find_first_not_of("0123456789abcdef") == id.npos;
}

const std::string& VRXClientBuildV204::BuildId()
{
    static const std::string id = [] {
        const auto text = engine::Assets::Text("VRXClientBuildV204");
        const auto identity = engine::FromJson<Identity>(text.value_or(""));
        return identity && IsPublished(identity->id) ? identity->id : std::string("unpublished");
    }();
    return id;
}
