#pragma once

#include "table/rules/ball_on.h"
#include "table/rules/levels.h"
#include "table/rules/shot_record.h"

#include <optional>
#include <string_view>
#include <vector>

namespace rules {

// The table as the shooter found it.
struct TableView {
    Game game = Game::EightBall;
    bool isBreak = false;

    // 8-ball.
    BlackPocket blackPocket = BlackPocket::Any;
    Level12ColorGroup group = Level12ColorGroup::Open; // the shooter's
    int ownLeft = 0;                                   // balls of that group
    int namedPocket = -1;                              // where the black must go; -1: not named
    uint32_t luck = 1; // the match's own: what each ball is worth in it, wherever it is counted

    // Rotation.
    int lowestBall = 1;
    int foulsInARow = 0; // the shooter's

    // Snooker.
    SnookerTarget on = SnookerTarget::Red;
    int redsLeft = 15;
    int shooterScore = 0, otherScore = 0;

    int targetScore = 10; // carom, beside the shooter's score
};

// Fills in what follows from the balls that lie there. The shooter's group is known before.
void CountBalls(TableView& table, const std::vector<int>& numbers);
int CountLevel12GroupBallsOnTable(const std::vector<int>& numbers, Level12ColorGroup group);
int GetNineBallLowestNumberOnTable(const std::vector<int>& numbers, int last); // or the last one, which may lie there

bool IsOn(int ball, const TableView& table); // the shooter may hit it first

enum class Side { Shooter, Other };

// What follows from a shot. Whoever carries it out decides nothing more.
struct Ruling {
    bool foul = false;
    Side next = Side::Other;                           // the shooter goes on after a pot that counts, the last one too
    bool ballInHand = false;                           // for the other side
    std::vector<int> respot;                           // in this order
    std::optional<Side> winner;                        // none: the match goes on
    std::string_view loserReason;                      // empty: beaten
    Level12ColorGroup group = Level12ColorGroup::Open; // 8-ball: the shooter's from now on, also when the black falls
    // 8-ball: for what has fallen, before the run of pots multiplies it. Snooker: to the shooter, or for a foul to the
    // other side and off the shooter's own.
    int points = 0;
    SnookerTarget on = SnookerTarget::Red;
    int redsLeft = 0;
};

// A new game adds what it must know to the two records above, and a source file beside the others.
Ruling Judge(const ShotRecord& shot, const TableView& table);
// Nobody has struck in time: a stroke that touches nothing, but no match is lost by it.
Ruling JudgeTimeout(TableView table);

Level12ColorGroup FirstPottedGroup(const ShotRecord& shot);
bool HasPotted(const ShotRecord& shot, int ball);
int CountPottedReds(const ShotRecord& shot);

Ruling JudgeEightBall(const ShotRecord& shot, const TableView& table);
Ruling JudgeNineBall(const ShotRecord& shot, const TableView& table);
Ruling JudgeSnooker(const ShotRecord& shot, const TableView& table);
Ruling JudgeCarom(const ShotRecord& shot, const TableView& table);
int CaromPoints(size_t ballsTouched); // by one stroke, all in all

} // namespace rules
