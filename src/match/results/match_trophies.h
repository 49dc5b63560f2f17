#pragma once

#include "match/results/trophy_rules.h"

#include <optional>

struct PoolOnlineTableState;

// Tells the trophy rules what happens in this match, and what a snooker stroke looked like on the table.
class MatchTrophies {
public:
    explicit MatchTrophies(GameRebuildBootstrap& match) : match(match) {}

    VRXTrophyEngineV12 trophies;
    void BeginTrophies(); // none where both sides play on one account, or the computer plays for the player
    void BeginTrophyStroke();
    void VRXTrophyShotEndV12(MatchTurn shooter, bool successful);
    void VRXTrophyGameEndV12(MatchTurn winner, const std::string& loserReason);

    // With the table: whoever opens the game again finds what was won before.
    void TellTrophies(PoolOnlineTableState& state, MatchTurn firstSeat) const;
    void HearTrophies(const PoolOnlineTableState& state, MatchTurn firstSeat);

    static float VRXTrophyDistanceToSegmentV12(Vec2 point, Vec2 from, Vec2 to);

private:
    std::vector<const PrototypeBall*> ObjectBallsOnTable() const;
    float VRXTrophyAverageRedDistanceV12() const; // 0 with fewer than two
    bool VRXTrophyIsSnookeredV12() const;         // no ball on can be hit directly
    static int ColoursInRow(const SideStats& side);
    VRXSnookerShotInfoV12 DescribeSnookerStroke(MatchTurn shooter) const;

    GameRebuildBootstrap& match;
    std::optional<std::vector<std::string>> toldByOther;
    // Snooker: the table when the stroke began.
    bool snookeredAtStart = false;
    float redSpreadBefore = 0;
};
