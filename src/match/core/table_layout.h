#pragma once

#include "engine/data/record.h"

#include <algorithm>
#include <array>
#include <optional>
#include <string>
#include <vector>

struct PhysicsElementState {
    std::string name;
    float localX = 0, localY = 0, localZ = 0, rotationZ = 0;
    float scaleX = 1, scaleY = 1, scaleZ = 1;
    float boxSizeX = 0, boxSizeY = 0, circleRadius = 0;
    RECORD(PhysicsElementState, name, localX, localY, localZ, rotationZ, scaleX, scaleY, scaleZ, boxSizeX, boxSizeY,
           circleRadius)
};

struct SnookerPocketNetState {
    float offsetX = 0, offsetY = 0, scaleX = 1, scaleY = 1, rotation = 0;
    float edgeLeft = 0, edgeRight = 0, edgeTop = 0, edgeBottom = 0;
    int sortingOrder = 12;
    bool sortingOrderSet = false;
    RECORD(SnookerPocketNetState, offsetX, offsetY, scaleX, scaleY, rotation, edgeLeft, edgeRight, edgeTop, edgeBottom,
           sortingOrder, sortingOrderSet)
};

// What authors have arranged on one table: where balls start, and in snooker how they drop into the pockets. Pool
// tables keep their start points as pixels of the table's picture (the second set counts only where the first is
// missing), snooker tables as elements. Lists have an entry for each pocket.
struct PhysicsLayoutFile {
    std::string version = "269";
    std::vector<PhysicsElementState> elements;
    bool allPoolBreakPixelsSetV152 = false;
    float allPoolCueXv152 = 0, allPoolCueYv152 = 0, allPoolRackXv152 = 0, allPoolRackYv152 = 0;
    bool royal1314BreakSourcePixelsSet = false;
    float royal1314CueSourceX = 0, royal1314CueSourceY = 0, royal1314RackSourceX = 0, royal1314RackSourceY = 0;
    float level1To2BallScale = 0, level3To4BallScale = 0, level5To6BallScale = 0, level7To8BallScale = 0,
          level9To10BallScale = 0, nineBallBallScale = 0, snookerBallScale = 0;
    std::vector<SnookerPocketNetState> snookerPocketNetVisuals;
    bool snookerPocketDropAnimationSet = false;
    float snookerPocketEntryDistance = 0, snookerPocketEntryDuration = 0, snookerPocketHoldDuration = 0,
          snookerPocketDropDuration = 0, snookerPocketDropCarryDistance = 0, snookerPocketFinalScale = 0,
          snookerPocketFadeStart = 0, snookerPocketSpinMultiplier = 0, snookerPocketFinalDarkness = 0;
    std::vector<float> snookerPocketDropLineOffsets, snookerPocketDropLineLengths, snookerPocketDropLineAngles,
        snookerPocketDropCircleOffsetX, snookerPocketDropCircleOffsetY, snookerPocketDropCircleRadii,
        snookerPocketCaptureOffsetX, snookerPocketCaptureOffsetY, snookerPocketCaptureRadii;
    RECORD(PhysicsLayoutFile, version, elements, allPoolBreakPixelsSetV152, allPoolCueXv152, allPoolCueYv152,
           allPoolRackXv152, allPoolRackYv152, royal1314BreakSourcePixelsSet, royal1314CueSourceX, royal1314CueSourceY,
           royal1314RackSourceX, royal1314RackSourceY, level1To2BallScale, level3To4BallScale, level5To6BallScale,
           level7To8BallScale, level9To10BallScale, nineBallBallScale, snookerBallScale, snookerPocketNetVisuals,
           snookerPocketDropAnimationSet, snookerPocketEntryDistance, snookerPocketEntryDuration,
           snookerPocketHoldDuration, snookerPocketDropDuration, snookerPocketDropCarryDistance,
           snookerPocketFinalScale, snookerPocketFadeStart, snookerPocketSpinMultiplier, snookerPocketFinalDarkness,
           snookerPocketDropLineOffsets, snookerPocketDropLineLengths, snookerPocketDropLineAngles,
           snookerPocketDropCircleOffsetX, snookerPocketDropCircleOffsetY, snookerPocketDropCircleRadii,
           snookerPocketCaptureOffsetX, snookerPocketCaptureOffsetY, snookerPocketCaptureRadii)

    // What an author saved for the level, else snooker's from the game's package, else the one that all levels once
    // shared. Two devices that play each other must agree on snooker's places: theirs are always the packaged ones.
    static std::optional<PhysicsLayoutFile> Read(int level, bool isShared = false);
    static std::string PathOf(int level);
    void FitSnookerSettings(); // six entries in each list, all values within their limits

    struct Limits {
        float usual, least, most;
        float Fit(float value) const { return std::clamp(value, least, most); }
    };
    struct DropSetting { // of all pockets
        float PhysicsLayoutFile::*value;
        Limits limits;
    };
    struct PocketSetting {
        std::vector<float> PhysicsLayoutFile::*values;
        Limits limits;
    };
    static const std::array<DropSetting, 9> DropSettings;
    static const std::array<PocketSetting, 9> PocketSettings;
    static constexpr Limits NetPlace{0, -1.5f, 1.5f}, NetScale{1, 0.2f, 3}, NetTurn{0, -180, 180},
        NetOrder{12, -50, 100};
};
