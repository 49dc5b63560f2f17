#include "server/addresses/groups.h"
#include "server/addresses/replies.h"
#include "server/matches/matches.h"
#include "server/shop/sales.h"

namespace server {

void OpenShop(Addresses& addresses, Sales& sales, Matches& matches)
{
    const auto on = [&](const char* shelf, std::initializer_list<const char*> operations, Addresses::Handler handler) {
        for (const std::string operation : operations)
            addresses.On(operation == "inventory" ? "GET" : "POST", "/api/game/" + std::string(shelf) + "/" + operation,
                         Addresses::For::Players, handler);
    };
    on("cues", {"purchase", "sell", "equip"}, [&](const Request& request, const Identity& by) {
        const CueResult result = sales.Cue(by.userId, Operation(request), Body<CueRequest>(request).cueId);
        if (result.ok) matches.ShowCues(by.userId);
        return Settled(result);
    });
    on("cues", {"recharge"}, [&](const Request& request, const Identity& by) {
        return Settled(sales.Recharge(by.userId, Body<RechargeRequest>(request)));
    });
    on("prints", {"inventory", "purchase", "sell", "equip"}, [&](const Request& request, const Identity& by) {
        return Settled(sales.Print(by.userId, Operation(request), Body<PrintRequest>(request).printId));
    });
    on("avatars", {"inventory", "purchase", "equip"}, [&](const Request& request, const Identity& by) {
        const std::string_view operation = Operation(request);
        const auto ids = operation == "equip" ? std::vector{Body<AvatarRequest>(request).avatarId}
                                              : Body<AvatarPurchaseRequest>(request).avatarIds;
        return Settled(sales.Avatars(by.userId, operation, ids));
    });
    on("celebrations", {"purchase", "use"}, [&](const Request& request, const Identity& by) {
        return Settled(
            sales.Celebration(by.userId, Operation(request), Body<CelebrationRequest>(request).celebrationId));
    });
}

} // namespace server
