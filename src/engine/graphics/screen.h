#pragma once

#include "engine/core/math.h"

namespace engine {

// The surface that everything is measured on: touches, canvases, the immediate-mode GUI and "screen size" all
// use its pixels. It has 720, 900 or 1080 lines by quality, and its width follows the display.
class Screen {
public:
    static int Width();
    static int Height();
    static Rect SafeArea(); // pixels from the lower left
    // 0: as many as the window has. Of each line and column only the given share is drawn, and then spread.
    static void SetLines(int lines, float share = 1);
    static void DrawAsAsked(); // the window's own lines for good: the places that a script names stay where they are
    static void SetSmoothing(int samples);   // a pixel's, for its edges: 1, 2 or 4
    static void SetFrameRate(int perSecond); // -1: the display's own
    static int FrameRate();
    static void KeepAwake(bool on);
    static void ToggleFull(); // the window fills the display, or is a window again

private:
    friend class Engine;
    static void FitTo(int windowWidth, int windowHeight);
};

} // namespace engine
