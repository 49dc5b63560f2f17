#include "shop/cue_database.h"

#include "shop/shop_catalog.h"

CueStats VantrelGlobalCueDatabase::GetOrDefault(std::string_view cueId)
{
    const ShopProduct* cue = VantrelGlobalShopCatalog::FindCue(cueId);
    if (!cue) cue = VantrelGlobalShopCatalog::FindCue(StarterCue);
    return cue ? CueStats{cue->power, cue->spin, cue->aim} : CueStats{};
}
