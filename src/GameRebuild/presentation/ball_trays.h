#pragma once

#include "GameRebuild/match/match_types.h"

#include <optional>
#include <vector>

// The potted balls of each side, in upright glass tubes left and right of the table: a ball enters at the top, falls
// and comes to rest on those below. It counts for its side from the moment it is potted, and shows once it has dropped.
class BallTrays {
public:
    explicit BallTrays(GameRebuildBootstrap& match) : match(match) {}

    void CreateTrays();
    std::optional<MatchTurn> TrayOf(int number) const; // none for a ball without a place in one
    void AddPocketedBallToTray(int number);
    void ShowDroppedBalls();
    void SortPocketedBallsByGroup();                                 // once the groups are known
    void SetPocketedBalls(const PerSide<std::vector<int>>& numbers); // as another device counted them
    void UpdateTrays();

    PerSide<std::vector<int>> pocketedBallNumbers; // from the bottom up, at most 8

private:
    struct TrayBall {
        int number;
        float height, speed, wait; // seconds until it enters; below 0: since
        Ref<engine::MeshRenderer> sphere;
    };
    MatchTurn OwnerOf(int number) const;
    void Refresh(MatchTurn side);
    GameRebuildBootstrap& match;
    PerSide<std::vector<TrayBall>> balls;
    std::vector<int> heldBack; // potted while it was open whose they are
    PerSide<Ref<Object>> tubes;
};
