#pragma once

#include "GameRebuild/match/match_types.h"

#include <optional>
#include <vector>

// A frame of snooker: red and colour by turns while reds remain, then the colours in order. Fouls give points to the
// other side, and the higher score wins.
class Snooker {
public:
    explicit Snooker(GameRebuildBootstrap& match) : match(match) {}

    SnookerTarget snookerTarget = SnookerTarget::Red; // the ball on
    SnookerTarget snookerTargetAtShotStart = SnookerTarget::Red;
    bool PottedRedThisShot() const { return SortPotted().reds > 0; }
    int snookerRedsRemaining = 15;
    int snookerCurrentBreak = 0;
    bool snookerFrameFinished = false;
    bool snookerOpeningBreakPendingV114 = true;
    std::string snookerLastEvent = "BREAK OFF";

    bool IsSnookerLegalFirstContact(const PrototypeBall* ball, SnookerTarget target) const;
    static std::string SnookerTargetName(SnookerTarget target);
    // Sets the ball on right after balls came or went by other ways than a shot.
    void SynchronizeSnookerTargetWithTableV166();

    void BeginSnookerStroke();
    void RegisterSnookerPocketedBall(PrototypeBall& ball);
    void ResolveCompletedSnookerShot();

    std::optional<MatchTurn> WinnerByFinalBlack() const; // by the shot just played; a tie is the shooter's

private:
    struct Potted {
        int reds = 0, highestColour = 0;
        std::vector<Ref<PrototypeBall>> colours;
    };
    Potted SortPotted() const;
    bool IsFoul(const Potted& potted) const;
    SnookerTarget AfterColour() const;
    void Score(MatchTurn side, int points);
    void ScorePot(MatchTurn shooter, int points); // also counts for the break
    void GoOn(MatchTurn shooter, int points, SnookerTarget next, std::string event);
    void Pass(MatchTurn shooter, SnookerTarget next, std::string event);
    void ResolveFoul(MatchTurn shooter, const Potted& potted);
    void RespotSnookerColour(const Ref<PrototypeBall>& ball);
    void FinishSnookerFrame();

    GameRebuildBootstrap& match;
    std::vector<Ref<PrototypeBall>> pottedThisShot;
};
