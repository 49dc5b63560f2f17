/*
 * Takes what players buy, sell, equip and recharge to `sales`. Related addresses share one
 * handler, and the last word of the path tells `sales` which operation is meant, so these words
 * are part of the agreement between both. The user comes from the Identity, and the result's `ok`
 * decides the status.
 */
#include "server/addresses/groups.h"
#include "server/addresses/replies.h"
#include "server/matches/matches.h"
#include "server/shop/sales.h"
#include "wire/addresses.h"

namespace server {

void OpenShop(Addresses& addresses, Sales& sales, Matches& matches)
{
    const auto on = [&](std::initializer_list<std::string> paths, Addresses::Handler handler) {
        // Each path gets its own copy of the handler, so it must not be moved. The ending of the
        // path alone chooses the method.
        for (const std::string& path : paths)
            addresses.On(path.ends_with("/inventory") ? "GET" : "POST", path, Addresses::For::Players, handler);
    };
    on({address::BuyCue, address::SellCue, address::EquipCue}, [&](const Request& request, const Identity& by) {
        const CueResult result = sales.Cue(by.userId, Operation(request), Body<CueRequest>(request).cueId);
        // Only a change that went through is shown to matches; a refused one has changed nothing
        // there.
        if (result.ok) matches.ShowCues(by.userId);
        return Json(result);
    });
    on({address::RechargeCue}, [&](const Request& request, const Identity& by) {
        return Json(sales.Recharge(by.userId, Body<RechargeRequest>(request)));
    });
    on({address::OwnPrints, address::BuyPrint, address::SellPrint, address::EquipPrint},
       [&](const Request& request, const Identity& by) {
           return Json(sales.Print(by.userId, Operation(request), Body<PrintRequest>(request).printId));
       });
    on({address::OwnAvatars, address::BuyAvatars, address::EquipAvatar},
       [&](const Request& request, const Identity& by) {
           const std::string_view operation = Operation(request);
           // Equipping brings a single id, which is wrapped so that `sales` gets a list in all
           // cases. For an address without a body the list is the record's default.
           const auto ids = operation == "equip" ? std::vector{Body<AvatarRequest>(request).avatarId}
                                                 : Body<AvatarPurchaseRequest>(request).avatarIds;
           return Json(sales.Avatars(by.userId, operation, ids));
       });
    on({address::BuyCelebration, address::UseCelebration}, [&](const Request& request, const Identity& by) {
        return Json(sales.Celebration(by.userId, Operation(request), Body<CelebrationRequest>(request).celebrationId));
    });
}

} // namespace server
