#pragma once

#include "match/core/match_types.h"
#include "table/rules/ball_on.h"

namespace rules {
struct Ruling;
}

// The state of a frame of snooker, the ball on above all, and how a ruling is carried out in it.
class Snooker {
public:
    explicit Snooker(GameRebuildBootstrap& match) : match(match) {}

    SnookerTarget snookerTarget = SnookerTarget::Red; // the ball on
    SnookerTarget snookerTargetAtShotStart = SnookerTarget::Red;
    int snookerRedsRemaining = 15;
    int snookerCurrentBreak = 0;
    bool snookerFrameFinished = false;
    bool snookerOpeningBreakPendingV114 = true;
    std::string snookerLastEvent = BreakOff;
    bool HasSeenStroke() const { return snookerLastEvent != BreakOff; } // else the score was told, not made here

    bool IsSnookerLegalFirstContact(const PrototypeBall* ball, SnookerTarget target) const;
    static std::string SnookerTargetName(SnookerTarget target);
    // Sets the ball on right after balls came or went by other ways than a shot.
    void SynchronizeSnookerTargetWithTableV166();

    void BeginSnookerStroke();
    void RegisterSnookerPocketedBall(const PrototypeBall& ball);
    void ResolveCompletedSnookerShot(const rules::Ruling& ruling);
    void NoteRemoteStroke(int given); // judged elsewhere: what this side gets from the other's stroke is a penalty

private:
    static constexpr const char* BreakOff = "BREAK OFF";
    std::string EventOf(const rules::Ruling& ruling) const;
    void Score(MatchTurn side, int points);
    void ScorePot(MatchTurn shooter, int points); // also counts for the break
    void ResolveFoul(MatchTurn shooter, const rules::Ruling& ruling);
    void RespotColours(const rules::Ruling& ruling);
    void RespotSnookerColour(const Ref<PrototypeBall>& ball);
    void FinishSnookerFrame(MatchTurn winner);

    GameRebuildBootstrap& match;
};
