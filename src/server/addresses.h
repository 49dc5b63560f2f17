#pragma once

#include "server/accounts/sign_ins.h"
#include "server/net/request.h"
#include "server/rankings/rankings.h"
#include "server/rewards/claims.h"
#include "server/rewards/golden_wheel.h"
#include "server/rewards/royal_pass.h"
#include "server/rewards/slots.h"
#include "server/shop/sales.h"

#include <string>

namespace server {

// Everything that answers plain HTTP, by method and path.
class Addresses {
public:
    Addresses(SignIns& signIns, Claims& claims, Slots& slots, GoldenWheel& wheel, RoyalPass& pass, Rankings& rankings,
              Sales& sales, std::string assets)
        : signIns(signIns), claims(claims), slots(slots), wheel(wheel), pass(pass), rankings(rankings), sales(sales),
          assets(std::move(assets))
    {
    }
    Reply Answer(const Request& request);

private:
    using Call = Reply (Addresses::*)(const Request&, const Identity&);
    struct Address {
        const char *method, *path;
        bool signedIn; // only with a valid ID token
        Call call;
    };
    static const Address List[];

    Reply Exchange(const Request& request, const Identity&);
    Reply Refresh(const Request& request, const Identity&);
    Reply Logout(const Request& request, const Identity&);
    Reply Ticket(const Request& request, const Identity& identity);
    Reply LevelEconomy(const Request& request, const Identity&);
    Reply ClientPolicy(const Request& request, const Identity&);
    Reply FreeCoins(const Request& request, const Identity& identity);
    Reply ClaimFreeCoins(const Request& request, const Identity& identity);
    Reply DailySpin(const Request& request, const Identity& identity);
    Reply Spin(const Request& request, const Identity& identity);
    Reply SlotRules(const Request& request, const Identity&);
    Reply SlotSpin(const Request& request, const Identity& identity);
    Reply SlotClaim(const Request& request, const Identity& identity);
    Reply WheelState(const Request&, const Identity& identity);
    Reply WheelSpin(const Request&, const Identity& identity);
    Reply WheelClaim(const Request&, const Identity& identity);
    Reply WheelCue(const Request&, const Identity& identity);
    Reply PassStatus(const Request&, const Identity& identity);
    Reply PassClaim(const Request& request, const Identity& identity);
    Reply Cue(const Request& request, const Identity& identity);
    Reply Print(const Request& request, const Identity& identity);
    Reply Avatars(const Request& request, const Identity& identity);
    Reply Celebration(const Request& request, const Identity& identity);
    Reply WeeklyRewards(const Request& request, const Identity&);
    Reply Front(const Request& request, const Identity&);
    Reply Picture(const std::string& path) const;

    SignIns& signIns;
    Claims& claims;
    Slots& slots;
    GoldenWheel& wheel;
    RoyalPass& pass;
    Rankings& rankings;
    Sales& sales;
    std::string assets;
};

} // namespace server
