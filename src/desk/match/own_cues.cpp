/*
 * Describes the player's own cues to whoever uses a CuesOfSide: which there are, which is in use,
 * how one is equipped and how its look is put on.
 */
#include "desk/match/own_cues.h"

#include "desk/cue_card.h"
#include "match/fan/cue_fan.h"
#include "shop/cue_database.h"
#include "shop/cue_inventory.h"
#include "shop/shop_catalog.h"

using Cues = VantrelGlobalCueInventory;

namespace {

// In the order in which they were bought; the starter cue closes the list.
std::vector<std::string> Listed()
{
    std::vector<std::string> ids;
    // The starter is skipped here and added once at the end, so the list is not empty even when
    // nothing was bought; ids that the catalog does not find are dropped.
    for (const std::string& id : Cues::OwnedCueIdsInPurchaseOrderV3493())
        if (id != VantrelGlobalCueDatabase::StarterCue && id != "cue_basic" && VantrelGlobalShopCatalog::FindCue(id))
            ids.push_back(id);
    ids.push_back(VantrelGlobalCueDatabase::StarterCue);
    return ids;
}

} // namespace

CuesOfSide OwnCues()
{
    return {.list = Listed,
            .inUse = Cues::SelectedCue,
            .choose = [](const std::string& id) { Cues::Equip(id); },
            .dress = [](Object& cue, const std::string& id) { cue.Add<ShowsCue>(id); },
            .followsMouse = true};
}
