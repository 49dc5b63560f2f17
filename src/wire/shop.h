#pragma once

#include "engine/data/record.h"
#include "engine/data/text.h"

#include <cmath>
#include <optional>
#include <string>
#include <vector>

inline constexpr const char* StarterCue = "cue_cornerPub"; // everybody has it, and nobody can sell it

// Catalogues have several words for gold. Everything else is priced in coins.
inline bool IsGold(std::string_view currency)
{
    const std::string word = engine::ToUpper(engine::Trim(currency));
    return word == "GOLD" || word == "GCASH" || word == "G";
}

struct CueRequest {
    std::string cueId;
    RECORD(CueRequest, cueId)
};

// A pack of shots for a cue's battery, and how many of them it takes.
struct RechargeWish {
    std::string cueId;
    int pack = 0, shots = 0;
    RECORD(RechargeWish, cueId, pack, shots)
};

// The same from a phone of an earlier version, which minds its ids itself.
struct RechargeRequest {
    std::string cueId;
    int pack = 0, shots = 0;
    std::string requestId; // asked again under the same one, it costs nothing more
    // Only to hear what became of an earlier one. Where that never came, it is void, also if it comes yet.
    bool settles = false;
    RECORD(RechargeRequest, cueId, pack, shots, requestId, settles)
};

constexpr int LargestRechargePack = 100;

// A pack costs its share of a full charge, and of a pack only what the battery takes is paid.
inline int RechargePrice(int fullPrice, int pack, int shots)
{
    const int whole = int(std::ceil(float(pack) / LargestRechargePack * float(fullPrice)));
    return int(std::ceil(float(shots) / float(pack) * float(whole)));
}

struct PrintRequest {
    std::string printId;
    RECORD(PrintRequest, printId)
};

struct AvatarRequest {
    std::string avatarId;
    RECORD(AvatarRequest, avatarId)
};

struct AvatarPurchaseRequest {
    std::vector<std::string> avatarIds;
    RECORD(AvatarPurchaseRequest, avatarIds)
};

// What the server did, and what the account has afterwards: lists are whole. What an answer leaves out stays as it is.
struct CueResult {
    bool ok = false;
    std::string error;
    std::optional<int64_t> coins, gold, winner;
    std::optional<std::vector<std::string>> ownedCueIds;
    std::string selectedCueId;
    int price = 0, refund = 0;
    std::string currency;
    int shots = 0; // that were paid for by a recharge
    RECORD(CueResult, ok, error, coins, gold, winner, ownedCueIds, selectedCueId, price, refund, currency, shots)
};

struct PrintResult {
    bool ok = false;
    std::string error;
    std::optional<int64_t> coins, gold, winner;
    std::optional<std::vector<std::string>> ownedPrintIds;
    std::string selectedPrintId;
    int price = 0, refund = 0;
    std::string currency;
    RECORD(PrintResult, ok, error, coins, gold, winner, ownedPrintIds, selectedPrintId, price, refund, currency)
};

struct AvatarResult {
    bool ok = false;
    std::string error;
    std::optional<int64_t> coins, gold, winner;
    std::optional<std::vector<std::string>> ownedAvatarIds;
    std::string selectedAvatarId;
    int price = 0, refund = 0;
    std::string currency;
    RECORD(AvatarResult, ok, error, coins, gold, winner, ownedAvatarIds, selectedAvatarId, price, refund, currency)
};
