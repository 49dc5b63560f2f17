#pragma once

#include "match/results/trophy_rules.h"

// Tells the trophy rules what happens in this match, and what a snooker stroke looked like on the table.
class MatchTrophies {
public:
    explicit MatchTrophies(GameRebuildBootstrap& match) : match(match) {}

    VRXTrophyEngineV12 trophies;
    void BeginTrophies(); // none where both sides play on one account, or the computer plays for the player
    void BeginTrophyStroke();
    void VRXTrophyShotEndV12(MatchTurn shooter, bool successful);
    void VRXTrophyGameEndV12(MatchTurn winner, const std::string& loserReason);

    static float VRXTrophyDistanceToSegmentV12(Vec2 point, Vec2 from, Vec2 to);

private:
    std::vector<const PrototypeBall*> ObjectBallsOnTable() const;
    float VRXTrophyAverageRedDistanceV12() const; // 0 with fewer than two
    bool VRXTrophyIsSnookeredV12() const;         // no ball on can be hit directly
    VRXSnookerShotInfoV12 DescribeSnookerStroke() const;

    GameRebuildBootstrap& match;
    // Snooker: the visit that is running, and the table when the stroke began.
    int visitStartReds = 0;
    bool isNewVisit = true, snookeredAtStart = false;
    MatchTurn visitSide = MatchTurn::Player;
    float redSpreadBefore = 0;
};
