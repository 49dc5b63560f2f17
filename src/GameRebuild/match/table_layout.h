#pragma once

#include "engine/data/record.h"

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

// Where authors have put the cue ball and the rack of one pool table; a file for each level in the player's folder.
// Points are pixels of the table's picture. The second set of points counts only where the first is missing.
struct PhysicsLayoutFile {
    std::string version = "269";
    std::vector<PhysicsElementState> elements;
    bool allPoolBreakPixelsSetV152 = false;
    float allPoolCueXv152 = 0, allPoolCueYv152 = 0, allPoolRackXv152 = 0, allPoolRackYv152 = 0;
    bool royal1314BreakSourcePixelsSet = false;
    float royal1314CueSourceX = 0, royal1314CueSourceY = 0, royal1314RackSourceX = 0, royal1314RackSourceY = 0;
    float level1To2BallScale = 0, level3To4BallScale = 0, level5To6BallScale = 0, level7To8BallScale = 0,
          level9To10BallScale = 0, nineBallBallScale = 0, snookerBallScale = 0;
    RECORD(PhysicsLayoutFile, version, elements, allPoolBreakPixelsSetV152, allPoolCueXv152, allPoolCueYv152,
           allPoolRackXv152, allPoolRackYv152, royal1314BreakSourcePixelsSet, royal1314CueSourceX, royal1314CueSourceY,
           royal1314RackSourceX, royal1314RackSourceY, level1To2BallScale, level3To4BallScale, level5To6BallScale,
           level7To8BallScale, level9To10BallScale, nineBallBallScale, snookerBallScale)

    // The level's own file, else the one that all levels once shared. None when there is neither or it is damaged.
    static std::optional<PhysicsLayoutFile> Read(int level);
    static std::string PathOf(int level);
};
