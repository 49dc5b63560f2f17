#pragma once

#include "engine/core/frame.h"
#include "engine/core/math.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct Options {
    int width = 1280, height = 720;
    bool headless = false; // draws for real, but into memory
    std::string assets = "assets";
    std::string dataFolder; // preferences and files; empty: the system's place for them
    std::string corner;     // when given: a folder of its own in there
    std::string title = "Vantrel";
    double fixedDelta = 0;     // a frame's length in tests and scripts; 0: the real clock
    bool countsPixels = false; // for measurements: asks for a computer's card, which can tell them
    std::vector<StartupHook> hooks;
    std::vector<std::string> scenes;
    std::string firstScene;
};

// The running program: window, drawing, sound and the world. There is one at a time.
class Engine {
public:
    explicit Engine(Options options);
    ~Engine();

    // One frame. The list of its phases stands in engine.cpp. False when the player closed the window.
    bool Step();
    void Step(int frames);
    void Run(); // until the window closes

    bool SaveScreenshot(const std::string& file); // of the last frame; false when it cannot be written
    std::vector<struct Color32> ScreenPixels(int& width, int& height);
    void Resize(int width, int height);

    // Time spent in the last frame, in milliseconds: game logic without drawing, and the whole.
    struct Cost {
        double logic = 0, drawing = 0, whole = 0;
    };
    static Cost LastCost();

private:
    struct Inside;
    std::unique_ptr<Inside> inside;
};

// Plays a text of touches and waits, a command a line; see ./play --help. For looking at the game without a screen
// and for tests that play it.
class ScriptPlayer {
public:
    ScriptPlayer(Engine& engine, std::string script);
    bool Run(); // false: a line could not be carried out; the log says which

private:
    Engine& engine;
    std::string script;
};

} // namespace engine
