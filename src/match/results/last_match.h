#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

class VRXReplayTapeV30;

// A finished match, on its way from the table to the home.
struct NormalMatchSnapshotV181 {
    std::string matchId, opponentName, opponentCountry;
    bool isSamePlayer = false; // both sides were played on this device
    bool hasWinner = true;     // not when it ended before it began
    bool localWon = false;
    bool showRewards = false;                 // an entry fee was paid
    int64_t coinPayout = 0, winnerPayout = 0; // to whoever won
    int64_t localWinnerBefore = 0, opponentWinnerBefore = 0;
    int opponentRankBefore = 1;
    bool canRematch = false, friendly = false; // friendly: it was a free rematch itself
    std::shared_ptr<VRXReplayTapeV30> replay;  // none when nothing was played
    std::string opponentAvatar{};              // empty: the one who sat opposite last
};

// The match leaves it there, and the next home takes it.
struct LastMatch {
    static void Leave(NormalMatchSnapshotV181 match);
    static std::optional<NormalMatchSnapshotV181> Take();
};
