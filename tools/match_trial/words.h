#pragma once

#include "engine/data/record.h"

#include <cstdlib>
#include <string>
#include <unistd.h>

// What the trial and its two games say to each other, a line each.

// How a game is opened.
struct Order {
    std::string name, folder, cup; // cup: none is a match for money
    int level = 1, port = 0;
    bool isReopened = false;
    std::string tricks; // of a changed phone; none: it is a real game
    RECORD(Order, name, folder, cup, level, port, isReopened, tricks)
};

// What a game tells. Each `what` fills the fields that it needs.
struct Word {
    std::string what, text;
    int strokes = 0, fouls = 0; // of the match, both sides together
    int seat = -1;
    int64_t coins = 0, prize = -1; // less than 0: none is shown
    RECORD(Word, what, text, strokes, fouls, seat, coins, prize)
};
namespace word {
inline constexpr const char* Seat = "seat";       // at the match of that id
inline constexpr const char* Moment = "moment";   // has come: he waits for a `Wish`
inline constexpr const char* Asleep = "asleep";   // what runs no more may be stopped
inline constexpr const char* Struck = "struck";   // by his own finger
inline constexpr const char* Decided = "decided"; // the last stroke, as seen here; `seat` has won by it
inline constexpr const char* Table = "table";     // how it lies after that many strokes
inline constexpr const char* Unsure = "unsure";   // the server may know another one
inline constexpr const char* Result = "result";   // is shown: `seat` has won, and why
inline constexpr const char* Reads = "reads";     // for seconds, and it says that the match can't go on
// Is seen, and nothing is waited for there; the match's row in `text` and, if its result is shown, 0 in `seat`: he has
// won, or 1.
inline constexpr const char* Home = "home";
inline constexpr const char* Trouble = "trouble"; // what the player can't do, or reads
} // namespace word

// What it is told: to sleep, to wake up, or else to play on after so many seconds.
struct Wish {
    bool sleeps = false, wakes = false;
    double ponders = 0;
    bool asksAgain = false; // for a rematch
    RECORD(Wish, sleeps, wakes, ponders, asksAgain)
};

inline constexpr const char* PlayOption = "--play"; // how the trial starts a game: with an order
inline constexpr int TrialSocket = 3;               // the game's end
inline void Tell(const Word& word)
{
    const std::string line = engine::ToJson(word) + "\n";
    if (write(TrialSocket, line.data(), line.size()) < 0) std::exit(1);
}
