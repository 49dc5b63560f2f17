#pragma once

#include <algorithm>

// What is played on each level: one row for game, server and simulation alike.
namespace rules {

enum class Game { EightBall, NineBall, Snooker, Carom };

// What everybody asks about a kind of game.
struct Kind {
    const char* name;
    int winningBall = 0;     // 0: no single one
    bool isRotation = false; // its balls run from 1 to the one that wins, and the lowest must be hit first
};
// No `switch` over games has a default: so the compiler names each one in which a new game was forgotten.
constexpr Kind KindOf(Game game)
{
    switch (game) {
    case Game::EightBall:
        return {"POOL", 8};
    case Game::NineBall:
        return {"9-BALL", 9, true};
    case Game::Snooker:
        return {"SNOOKER"};
    case Game::Carom:
        break;
    }
    return {"POOL"};
}

// Where the black wins: anywhere, where the player says, or opposite the pocket that took the last ball of the group.
enum class BlackPocket { Any, Called, Opposite };
// Loose balls lie a little apart, tight ones touch. The black or the rack's apex stands on the spot. Carom's four balls
// stand in a line.
enum class Rack { LooseAroundBlack, TightAroundBlack, TightFromApex, Diamond, Triangle, Line };
// By the number of the venue whose cushions and pockets it has, or one of its own.
enum class Table {
    Venue1 = 1,
    Venue3 = 3,
    Venue5 = 5,
    Venue7 = 7,
    Venue9 = 9,
    Venue11 = 11,
    Venue13 = 13,
    Royal,
    Mini,
    Carom
};

struct Level {
    Game game;
    BlackPocket blackPocket;
    int turnSeconds;
    Rack rack;
    Table table;
    bool plainBalls = false; // reds against yellows, without numbers
};

// The venues are levels 1 to 16.
inline constexpr int VenueCount = 16;
constexpr bool IsVenue(int level) { return level >= 1 && level <= VenueCount; }
constexpr int NearestVenue(int level) { return std::clamp(level, 1, VenueCount); }
// Two neighbours share a room, counted from 0: its picture, its music, its balls.
inline constexpr int RoomCount = VenueCount / 2;
constexpr int RoomOf(int level) { return (NearestVenue(level) - 1) / 2; }

// The small snooker table of the cups, wherever a table is chosen by its level.
inline constexpr int MiniSnookerLevel = 17;
inline constexpr int CaromLevel = 18; // likewise: no pockets

const Level& OfLevel(int level); // of no venue and no cup: the nearest venue's

} // namespace rules
