#include "shop/cue_database.h"

#include "engine/data/log.h"
#include "engine/data/record.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "shop/shop_catalog.h"

#include <algorithm>
#include <map>

namespace {

struct CueProfile {
    std::string id;
    int power = 0, spin = 0, aim = 0;
    RECORD(CueProfile, id, power, spin, aim)
};
struct CueProfileCollection {
    std::vector<CueProfile> profiles;
    RECORD(CueProfileCollection, profiles)
};

// Cues that are in no shop any more, or not yet: opponents may hold one.
std::map<std::string, CueStats> ReadProfiles()
{
    std::map<std::string, CueStats> known;
    const auto text = engine::Assets::Text("vantrelglobal/Data/CueProfiles");
    const auto read = engine::FromJson<CueProfileCollection>(text.value_or("{}"));
    if (!read) engine::LogWarning("CueProfiles cannot be read: " + read.error.message);
    for (const CueProfile& cue : read ? read->profiles : std::vector<CueProfile>{})
        known[engine::ToLower(VantrelGlobalShopCatalog::Canonical(cue.id))] = {
            std::clamp(cue.power, 0, 8), std::clamp(cue.spin, 0, 8), std::clamp(cue.aim, 0, 8)};
    return known;
}

std::optional<CueStats> Find(std::string_view cueId)
{
    static const std::map<std::string, CueStats> Profiles = ReadProfiles();
    if (const ShopProduct* cue = VantrelGlobalShopCatalog::FindCue(cueId))
        return CueStats{cue->power, cue->spin, cue->aim};
    const auto profile = Profiles.find(engine::ToLower(VantrelGlobalShopCatalog::Canonical(cueId)));
    return profile == Profiles.end() ? std::nullopt : std::optional(profile->second);
}

} // namespace

CueStats VantrelGlobalCueDatabase::GetOrDefault(std::string_view cueId)
{
    const auto known = Find(cueId);
    return known ? *known : Find(StarterCue).value_or(CueStats{});
}
