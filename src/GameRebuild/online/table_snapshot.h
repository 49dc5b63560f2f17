#pragma once

#include "engine/data/record.h"

#include <string>
#include <vector>

class GameRebuildBootstrap;

// How one ball lies, as it travels to the other device.
struct PoolOnlineBallState {
    int number = 0;
    float x = 0, y = 0, vx = 0, vy = 0, angularVelocity = 0;
    bool hasMotorStateV115C = false;
    float screwV115C = 0, englishV115C = 0, ySpinV115C = 0, gripV115C = 1;
    bool simulated = false, active = false;
    RECORD(PoolOnlineBallState, number, x, y, vx, vy, angularVelocity, hasMotorStateV115C, screwV115C, englishV115C,
           ySpinV115C, gripV115C, simulated, active)
};

// The whole table with its rules and scores. "player" is seat 0 and "opponent" seat 1, whoever writes it.
struct PoolOnlineTableState {
    int turnSeat = 0;
    int playerScore = 0, opponentScore = 0, playerShots = 0, opponentShots = 0, playerPottedBalls = 0,
        opponentPottedBalls = 0, playerFouls = 0, opponentFouls = 0, playerSuccessfulShots = 0,
        opponentSuccessfulShots = 0, playerCurrentRun = 0, opponentCurrentRun = 0, playerLongestRun = 0,
        opponentLongestRun = 0;
    float playerElapsedSeconds = 0, opponentElapsedSeconds = 0;
    bool cueBallInHandV1165 = false;
    int cueBallInHandOwnerSeatV1165 = -1;
    std::vector<int> seat0PocketedBallNumbersV1164, seat1PocketedBallNumbersV1164;
    bool hasEightBallRulesStateV121 = false;
    int seat0EightBallGroupV121 = 0, seat1EightBallGroupV121 = 0;
    bool eightBallBreakPendingV121 = false;
    int eightBallRedLastPocketV121 = -1, eightBallYellowLastPocketV121 = -1;
    bool hasSnookerRulesStateV166 = false;
    int snookerTargetV166 = 0, snookerRedsRemainingV166 = 0, snookerCurrentBreakV166 = 0;
    bool snookerOpeningBreakPendingV166 = false, snookerFrameFinishedV166 = false;
    std::vector<PoolOnlineBallState> balls;

    RECORD(PoolOnlineTableState, turnSeat, playerScore, opponentScore, playerShots, opponentShots, playerPottedBalls,
           opponentPottedBalls, playerFouls, opponentFouls, playerSuccessfulShots, opponentSuccessfulShots,
           playerCurrentRun, opponentCurrentRun, playerLongestRun, opponentLongestRun, playerElapsedSeconds,
           opponentElapsedSeconds, cueBallInHandV1165, cueBallInHandOwnerSeatV1165, seat0PocketedBallNumbersV1164,
           seat1PocketedBallNumbersV1164, hasEightBallRulesStateV121, seat0EightBallGroupV121, seat1EightBallGroupV121,
           eightBallBreakPendingV121, eightBallRedLastPocketV121, eightBallYellowLastPocketV121,
           hasSnookerRulesStateV166, snookerTargetV166, snookerRedsRemainingV166, snookerCurrentBreakV166,
           snookerOpeningBreakPendingV166, snookerFrameFinishedV166, balls)
};

std::string OnlineBuildTableStateV1(const GameRebuildBootstrap& match, int localSeat, int turnSeat);
// A text that is no table changes nothing.
void OnlineApplyTableStateV1(GameRebuildBootstrap& match, int localSeat, const std::string& json);
