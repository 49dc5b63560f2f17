#pragma once

#include "GameRebuild/online/table_snapshot.h"

// How the pictures of one stroke came through the network. Two lines in the log tell afterwards why the balls
// stuttered.
struct MotionReport {
    int received = 0, accepted = 0;
    int drops = 0, soundDrops = 0, shownDrops = 0; // balls in a pocket
    int wrongFlags = 0, notFinite = 0, outOfRange = 0, offPocket = 0;
    double beganAt = 0, lastReceivedAt = 0; // real seconds
    double longestGap = 0, longestSourceGap = 0, mostLate = 0, longestFrame = 0, starved = 0, lowLead = 0;

    void NotePicture(double now);
    void NoteDrop(const PoolOnlineBallState& ball, bool isSound);
    void Write(double startLead) const;
};
