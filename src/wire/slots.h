#pragma once

#include "engine/data/record.h"

#include <array>
#include <optional>
#include <string>
#include <vector>

// The three slot machines, in the order of `SGWSlotVariantV1`.
struct SlotGame {
    const char* key;
    bool usesGold;
    const char* name; // among the transactions
    const char* Currency() const { return usesGold ? "GOLD" : "COINS"; }
};
inline constexpr std::array<SlotGame, 3> SlotGames{
    {{"slots", false, "Slots"}, {"slots_golden", true, "Golden Slots"}, {"slots_super", false, "Super Slots"}}};

struct RemoteSlotsBet {
    int64_t min = 0, max = 0, usual = 0, step = 0;

    // The usual bet is called "default" on the wire, as no field can be called.
    using RecordSelf = RemoteSlotsBet;
    static std::span<const engine::Field> RecordFields()
    {
        static constexpr engine::Field Fields[] = {
            RECORD_FIELD(min)
                RECORD_FIELD(max){"default", &engine::TypeOf<int64_t>,
                                  [](void* record) -> void* { return &static_cast<RecordSelf*>(record)->usual; }},
            RECORD_FIELD(step)};
        return Fields;
    }
};

struct RemoteSlotsSymbol {
    int weight = 0;
    float multiplier = 0;
    RECORD(RemoteSlotsSymbol, weight, multiplier)
};

// What a machine takes and pays. The server draws by it, the phone offers bets by it.
struct RemoteSlotsConfig {
    static constexpr int SymbolCount = 9;

    bool enabled = true;
    RemoteSlotsBet bet;
    double maxWin = 0;
    float winRate = 0, bigWinRate = 0;
    std::vector<RemoteSlotsSymbol> symbols; // by their ids
    RECORD(RemoteSlotsConfig, enabled, bet, maxWin, winRate, bigWinRate, symbols)

    static const RemoteSlotsConfig& BuiltIn();
    bool IsSound() const; // all of it, or none of it is used
};

struct RemoteSlotsAnswer {
    bool ok = false;
    std::optional<RemoteSlotsConfig> config;
    RECORD(RemoteSlotsAnswer, ok, config)
};

// What lies in the window: reel by reel from the left, three symbols each from the top.
using SlotGrid = std::vector<int>;
using SlotLine = std::array<int, 3>; // places in the grid
// Rows, reels, then the diagonals. No more than three lines count.
std::vector<SlotLine> WinningLines(const SlotGrid& grid);
int64_t SlotPayout(const RemoteSlotsConfig& rules, int64_t bet, const SlotGrid& grid);

struct SlotSpinRequest {
    int64_t bet = 0;
    std::string game, requestId;
    RECORD(SlotSpinRequest, bet, game, requestId)
};
struct ServerSpinAnswer {
    bool ok = false;
    std::string spinId, game, currency;
    int64_t bet = 0, payout = 0, balanceBefore = 0;
    int64_t balance = -1; // after the bet: the win is not in it yet
    SlotGrid grid;
    std::optional<RemoteSlotsConfig> config;
    std::string error;
    RECORD(ServerSpinAnswer, ok, spinId, game, currency, bet, payout, balanceBefore, balance, grid, config, error)

    // Whether it answers this request, in every field. A spin that cannot be shown must not be begun.
    bool Answers(const SlotSpinRequest& request) const;
};

struct SlotClaimRequest {
    std::string spinId;
    RECORD(SlotClaimRequest, spinId)
};
struct ServerClaimAnswer {
    bool ok = false;
    std::string spinId, game, currency;
    int64_t payout = 0, credited = 0, balance = -1;
    std::string error;
    RECORD(ServerClaimAnswer, ok, spinId, game, currency, payout, credited, balance, error)
};
