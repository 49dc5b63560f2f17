#pragma once

#include <string>

// Tells for a moment that something isn't there yet. It takes no touches.
struct VRXTopBarComingSoonV11 {
    static void Show(const std::string& title);
};
