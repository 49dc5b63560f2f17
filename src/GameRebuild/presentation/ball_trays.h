#pragma once

#include "GameRebuild/match/match_types.h"

#include <vector>

// The potted balls of each side, in upright glass tubes left and right of the table: a ball enters at the top, falls
// and comes to rest on those below.
class BallTrays {
public:
    explicit BallTrays(GameRebuildBootstrap& match) : match(match) {}

    void CreateTrays();
    void AddPocketedBallToTray(int number);
    void SortPocketedBallsByGroup();                                 // once the groups are known
    void SetPocketedBalls(const PerSide<std::vector<int>>& numbers); // as another device counted them
    void UpdateTrays();

    PerSide<std::vector<int>> pocketedBallNumbers; // from the bottom up, at most 8

private:
    struct TrayBall {
        int number;
        float height, speed;
        Ref<engine::MeshRenderer> sphere;
    };
    MatchTurn OwnerOf(int number) const;
    void Refresh(MatchTurn side);
    GameRebuildBootstrap& match;
    PerSide<std::vector<TrayBall>> balls;
    PerSide<Ref<Object>> tubes;
};
