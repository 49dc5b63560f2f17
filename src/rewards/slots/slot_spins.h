#pragma once

#include "wire/slots.h"

#include <functional>
#include <optional>

// Spins at the game server, which alone draws and pays; balances follow its answers. The id of a spin is on the disk
// before the spin leaves: a win whose end the player did not see, because the game was closed or an answer got lost, is
// fetched at the next chance.
class SlotSpins {
public:
    static void FetchRules(const SlotGame& game, std::function<void(std::optional<RemoteSlotsConfig>)> done);
    // The answer is none when there is no spin that could be shown. Whoever got one claims it, at the latest when it
    // goes away. An earlier one that is unsettled comes first, and without its answer no new bet is made.
    static void Spin(const SlotGame& game, int64_t bet, std::function<void(const ServerSpinAnswer*)> done);
    static void Claim(const ServerSpinAnswer& spin, std::function<void(const ServerClaimAnswer*)> done = {});
    static void ClaimForgotten();
    static bool IsAnyUnsettled(); // the server may have taken a bet, and can't be reached
};
