#pragma once

#include "match/core/match_types.h"

// Makes the balls of the level's game and puts single ones back on the table.
class BallObjects {
public:
    explicit BallObjects(GameRebuildBootstrap& match) : match(match) {}

    void CreateBalls();
    void RestoreBallToTable(const Ref<PrototypeBall>& ball, Vec2 position);
    Ref<PrototypeBall> FindBall(int number) const;
    std::vector<int> NumbersOnTable() const;

private:
    void CreateBall(int number, Vec2 position);
    GameRebuildBootstrap& match;
};
