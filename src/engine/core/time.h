#pragma once

#include <cstdint>

namespace engine {

// The clocks of the current frame. Scaled time stands still at scale 0; frames, routines on real time and the
// unscaled clocks go on.
class Time {
public:
    static float Now();           // scaled seconds since the start
    static float Delta();         // scaled length of the frame
    static float Unscaled();      // seconds since the start at the frame's beginning
    static float UnscaledDelta(); // what nearly all of the interface moves by
    static double Real();         // this very moment, goes on in the background and during a blocking load
    static double Outside();      // the same where time is simulated: for dealing with other programs
    static int64_t Frame();
    static float FixedStep();
    // How much of the last fixed step the picture should show: below 1 where frames are shorter than steps.
    static float StepShown();

    static float Scale();
    static void SetScale(float scale);
};

} // namespace engine
