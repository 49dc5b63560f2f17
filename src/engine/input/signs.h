#pragma once

namespace engine {

// Keys that only the authors' tools ask for: signs, and Alt.
struct Signs {
    static bool WentDown(char sign); // one of Known
    static bool AltIsHeld();
    static constexpr char Known[] = "[]-=";

    // For the platform, scripts and tests.
    static void Feed(char sign);
    static void FeedAlt(bool held);
    static void BeginFrame();
};

} // namespace engine
