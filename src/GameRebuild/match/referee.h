#pragma once

#include "GameRebuild/match/match_types.h"
#include "GameRebuild/rules/judge.h"

// Writes down what a stroke does, has it judged by the rules once the balls rest, and sees that the ruling is carried
// out.
class Referee {
public:
    explicit Referee(GameRebuildBootstrap& match) : match(match) {}

    // What may be hit first now, under the rules of the level's game.
    bool IsCurrentRuleLegalFirstContactForSide(const PrototypeBall& ball, MatchTurn side) const;

    void BeginStroke();
    void NoteBallContact(const PrototypeBall& first, const PrototypeBall& second);
    void NoteCushion(const PrototypeBall& ball);
    void NotePot(const PrototypeBall& ball, int pocket);
    const rules::ShotRecord& Shot() const { return shot; } // the running or the last one

    rules::Ruling Judge() const { return rules::Judge(shot, table); } // as it stands now
    void ResolveCompletedShot();

private:
    GameRebuildBootstrap& match;
    rules::ShotRecord shot;
    rules::TableView table;
};

constexpr MatchTurn TurnOf(rules::Side side, MatchTurn shooter)
{
    return side == rules::Side::Shooter ? shooter : OtherSide(shooter);
}
