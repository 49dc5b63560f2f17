#pragma once

#include "engine/core/event.h"

#include <string>
#include <string_view>
#include <vector>

// The player's cues: which are owned, in the order they came, which one is in the hand, and how many shots each has
// left before its battery wants coins. The game server knows best what is owned and chosen; batteries are this
// device's own.
class VantrelGlobalCueInventory {
public:
    static bool IsOwned(std::string_view cueId);
    static const std::vector<std::string>& OwnedCueIdsInPurchaseOrderV3493();
    static void GrantOwned(std::string_view cueId);
    static std::string SelectedCue(); // its id; the starter cue when nothing was chosen
    static void Equip(std::string_view cueId);
    static void DropUnseenCue(); // a chosen cue without any picture gives way to the starter cue
    // The player's own choice holds while the server hears of it: what it says meanwhile may be older.
    static void ApplyServerInventory(std::string_view csv, std::string_view selectedCueId);
    static inline bool IsServerHearing = false;

    static bool HasBatterySystemV8(std::string_view cueId); // without one a cue plays for ever
    static int GetBatteryTotalV8(std::string_view cueId);
    static int GetBatteryRemainingV8(std::string_view cueId);
    static bool CanUseCueV8(std::string_view cueId);
    static bool ConsumeShotV8(std::string_view cueId); // false: empty
    static int GetChargePriceV8(std::string_view cueId);
    static int GetRechargePackPriceV484(std::string_view cueId, int energyPack);
    struct Recharge {
        int shots = 0, price = 0;
        std::string refusal;
    };
    static Recharge OfferRecharge(std::string_view cueId, int energyPack); // what a pack would add now
    static void AddCharge(std::string_view cueId, int shots);              // that was paid for
    // Pays from the device's wallet: for whoever has no account, whose balance nobody else knows.
    static bool TryRechargePackV484(std::string_view cueId, int energyPack, int& energyAdded, int& pricePaid,
                                    std::string& reason);

    static engine::Event<const std::string&> Equipped; // by the player; the server and an opponent want to know
    static engine::Event<> Changed;                    // another cue in the hand, whoever chose it
};
