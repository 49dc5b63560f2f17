#pragma once

#include "table/physics/vector.h"

#include <string_view>

// What the computer opponent thinks in. Places are pixels of the table's art, y down; angles are radians there; power
// runs from 0 to 100; positive screw draws the cue ball back.
namespace bot {

using physics::Vec2;

struct PBall {
    int Uid = 0; // 0 is the cue ball, then 1, 2, 3 ... in the order of the table's list
    int Number = 0, SnookerValue = 0;
    // What the rules make of it. 8-ball: 1 and 2 for the groups, 8 for the black. 9-ball: its number. Snooker: 1 for a
    // red and 2 for any colour; once the reds are gone, its value.
    int Type = 0;
    Vec2 P;
};

struct Seg {
    Vec2 A, B;
    float LenSq = 0;
    bool NoAim = false; // the back of a pocket: stops a path, and is no cushion
};

struct Hole {
    Vec2 Capture; // a ball whose centre comes within a diameter has fallen
    Vec2 Aim;     // in the pocket's mouth
    int SourceIndex = 0;
};

// The ways to play a ball, by the names that logs know them by.
namespace family {
inline constexpr std::string_view Break = "breakShotV27", SnookerBreak = "snookerBreakV47", Safety = "legalSafetyV47",
                                  ClearPot = "aiGhostBallsNoBlock", NearPocket = "aiGhostBallsCloseToHoles",
                                  Combination = "aiGhostBallBallWithBall", CushionPot = "aiGhostBallsFromCushionPot",
                                  BlockedPot = "aiGhostBallsNoCueBlockGoodBallBlock",
                                  PlainHit = "aiGhostBallsNoAngleNoCueBlock", Kick = "aiCushionGhostBalls",
                                  LastResort = "checkOtherOptions", InHand = "ballInHandPosition",
                                  NoInHand = "ballInHandPosition noCueBlock", MeasuredSafety = "measuredSafetyV175",
                                  MeasuredKick = "measuredKickSafetyV175", MeasuredPot = "measuredDirectV175",
                                  VerifiedPot = "verifiedDirectV63", VerifiedContact = "verifiedContactPotV167",
                                  VerifiedEscape = "verifiedEscapeV64";
// The cue ball goes to a cushion first.
constexpr bool UsesCushion(std::string_view family) { return family == CushionPot || family == Kick; }
} // namespace family

// One shot that could be played. Several lists may hold the same one: who tags it changes it for all.
struct Ghost {
    Vec2 Position;  // where the cue ball is aimed: at its contact with a ball, or at a cushion
    Vec2 AimSpot;   // where the object ball is to go
    Vec2 BallToHit; // centre of the ball that the cue ball meets
    bool HasBallInHand = false;
    Vec2 BallInHand;
    int BallNumber = -1, BallIdx = -1, Uid = -1;
    int Uid2 = -1;     // the ball that a combination pots
    int IdPocket = -1; // in the planner's `Holes`
    std::string_view Type;
    bool Foul = false; // carries its own spin
    float Screw = 0, English = 0;
    Vec2 FirstBallPos, SecondBallPos; // of a combination
};

// The answer: how to shoot, and how long a person would take to aim so.
struct ShotPlan {
    const bot::Ghost* Ghost = nullptr; // lives until the next plan begins
    bool PhysicsVerifiedV63 = false;
    float VerifiedScoreV63 = 0;
    int VerificationTrialsV63 = 0;
    float AngleRad = 0, Power = 0;
    bool UseSpin = false;
    float English = 0, Screw = 0;
    float OvershootFactor = 0; // how far the cue swings past its goal
    float PreDelayMs = 0, RotateMs = 0, SettleMs = 0, HoldMs = 0;
    float StartAngleRad = 0, DeltaAngleRad = 0;
};

} // namespace bot
