#pragma once

#include "server/accounts/sign_ins.h"
#include "server/economy/economy.h"
#include "server/matchmaking/queue.h"
#include "server/net/request.h"
#include "server/rankings/rankings.h"
#include "server/reports/reports.h"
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
              Sales& sales, Reports& playerReports, const Economy& economy, const Queue& queue, Clock& clock,
              std::string assets, std::string updates, std::string deviceReports)
        : signIns(signIns), claims(claims), slots(slots), wheel(wheel), pass(pass), rankings(rankings), sales(sales),
          playerReports(playerReports), economy(economy), queue(queue), clock(clock), assets(std::move(assets)),
          updates(std::move(updates)), deviceReports(std::move(deviceReports))
    {
    }
    Reply Answer(const Request& request);

    std::string allowedBuild; // a test switch: phones with another one must be updated. Empty: all may play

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
    Reply LobbyWaiting(const Request& request, const Identity&);
    Reply Policy(const Request& request, const Identity&);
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
    Reply ReportPlayer(const Request& request, const Identity&);
    Reply Avatars(const Request& request, const Identity& identity);
    Reply Celebration(const Request& request, const Identity& identity);
    Reply WeeklyRewards(const Request& request, const Identity&);
    Reply ReportDevice(const Request& request, const Identity&);
    Reply Front(const Request& request, const Identity&);
    Reply Picture(const std::string& path) const;
    Reply Update(const std::string& path) const;

    SignIns& signIns;
    Claims& claims;
    Slots& slots;
    GoldenWheel& wheel;
    RoyalPass& pass;
    Rankings& rankings;
    Sales& sales;
    Reports& playerReports;
    const Economy& economy;
    const Queue& queue;
    Clock& clock;
    std::string assets, updates; // folders
    std::string deviceReports;   // a file
};

} // namespace server
