#pragma once

#include "match/core/match_types.h"

#include <memory>

namespace rules {
struct ShotRecord;
struct TableView;
struct Ruling;
} // namespace rules

// Writes down what a stroke does, has it judged by the rules once the balls rest, and sees that the ruling is carried
// out.
class Referee {
public:
    explicit Referee(GameRebuildBootstrap& match);
    ~Referee();

    // What may be hit first now, under the rules of the level's game.
    bool IsCurrentRuleLegalFirstContactForSide(const PrototypeBall& ball, MatchTurn side) const;

    rules::TableView Describe() const; // as the side to play finds it
    rules::TableView Describe(MatchTurn side) const;
    void BeginStroke();
    void NoteBallContact(const PrototypeBall& first, const PrototypeBall& second);
    void NoteCushion(const PrototypeBall& ball);
    void NotePot(const PrototypeBall& ball, int pocket);
    const rules::ShotRecord& Shot() const { return *shot; } // the running or the last one
    bool IsBlackDown() const;                               // by this shot, which decides an 8-ball match

    rules::Ruling Judge() const; // as it stands now
    void ResolveCompletedShot();
    // Somebody has left while the balls roll: what has fallen so far tells whether this was a good stroke or a foul.
    void CountUnfinishedShot();

private:
    GameRebuildBootstrap& match;
    std::unique_ptr<rules::ShotRecord> shot;
    std::unique_ptr<rules::TableView> table;
};
