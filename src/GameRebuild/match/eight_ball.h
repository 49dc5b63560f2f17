#pragma once

#include "GameRebuild/match/match_types.h"

#include <optional>
#include <vector>

// 8-ball: the first group ball that drops cleanly decides who plays which colour, and the black ends the match.
// A shot that touches no ball is no foul here.
class EightBall {
public:
    explicit EightBall(GameRebuildBootstrap& match) : match(match) {}

    PerSide<Level12ColorGroup> level12Group;
    bool level12BreakPending = true;
    bool level12MatchFinished = false;

    static Level12ColorGroup GetLevel12BallGroup(int number);
    int CountLevel12GroupBallsOnTable(Level12ColorGroup group) const;
    // What may be hit first now, under the rules of the level's game.
    bool IsCurrentRuleLegalFirstContactForSide(const PrototypeBall& ball, MatchTurn side) const;

    void BeginLevel12Stroke();
    void RegisterLevel12PocketedBall(const PrototypeBall& ball, int pocket);
    Level12ColorGroup FirstPottedGroup() const; // in this shot
    void ResolveCompletedLevel12Shot();
    void FinishLevel12Match(MatchTurn winner, const std::string& loserReason);

    std::optional<MatchTurn> WinnerByBlack(MatchTurn shooter, bool groupWasOpen) const; // by the shot just played

private:
    struct Potted {
        int number, pocket;
    };
    bool WasFirstContactLegal(MatchTurn shooter) const;
    bool IsLegalFirstContact(int number, Level12ColorGroup group, int ownLeft) const;
    void AssignLevel12Groups(MatchTurn shooter, Level12ColorGroup group);
    bool ResolveBlack(MatchTurn shooter, bool groupWasOpen);
    void ApplyLevel12LegacySourceScore(MatchTurn shooter, bool foul, int potted);

    GameRebuildBootstrap& match;
    std::vector<Potted> pottedThisShot; // in the order in which they fell
    int ownLeftAtShotStart = 0;
    int blackTargetAtShotStart = -1;
    bool blackArmedAtShotStart = false, breakAtShotStart = false;
};
