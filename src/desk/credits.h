#pragma once

// Who made the game: eight portraits over everything. A press anywhere closes them, and so does Escape.
struct VRXOriginalCreditsOverlayV11 {
    static void Show();
    static bool IsOpen();
};
