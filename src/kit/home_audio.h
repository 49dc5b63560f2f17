#pragma once

#include <string>

namespace engine {
class Object;
}

// What is heard outside of a match: clicks, rewards, and the theme that greets the player.
struct HomeAudio {
    static void PlayHomeSfxV1043(const std::string& key, float volume = 1);
    static void PlayHomeUiClickV1043() { PlayHomeSfxV1043("MouseClick"); }
    // Once for each object, and no longer than it lives.
    static void PlayHomeOpeningThemeOnceV1043(engine::Object& home);
};
