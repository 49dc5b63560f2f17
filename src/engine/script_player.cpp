#include "engine/core/object.h"
#include "engine/data/log.h"
#include "engine/engine.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/ui/painter.h"

#include <cstdio>
#include <sstream>

namespace engine {

namespace {

constexpr int FramesPerSecond = 60;

Vec2 FromTopLeft(float x, float y) { return {x, float(Screen::Height()) - y}; }

// Where to touch an object: the middle of its rectangle, or where the camera sees it.
bool FindOnScreen(const std::string& name, Vec2& at)
{
    const Ref<Object> object = FindObject(name);
    if (!object) return false;
    if (object->transform.IsRect())
        at = ui::ScreenBox(*object).Center();
    else if (const auto camera = Camera::Main())
        at = Vec2(camera->WorldToScreen(object->transform.Position()));
    return true;
}

} // namespace

ScriptPlayer::ScriptPlayer(Engine& engine, std::string script) : engine(engine), script(std::move(script)) {}

void ScriptPlayer::Tap(Vec2 at)
{
    Input::Feed(0, TouchPhase::Began, at);
    engine.Step(3);
    Input::Feed(0, TouchPhase::Ended, at);
    engine.Step(3);
}

void ScriptPlayer::Drag(Vec2 from, Vec2 to, float seconds)
{
    const int steps = std::max(int(seconds * FramesPerSecond), 1);
    Input::Feed(0, TouchPhase::Began, from);
    engine.Step(1);
    for (int i = 1; i <= steps; ++i) {
        Input::Feed(0, TouchPhase::Moved, from + (to - from) * (float(i) / float(steps)));
        engine.Step(1);
    }
    Input::Feed(0, TouchPhase::Ended, to);
    engine.Step(2);
}

bool ScriptPlayer::RunLine(const std::string& line)
{
    std::istringstream words(line);
    std::string command;
    if (!(words >> command) || command[0] == '#') return true;
    const size_t quote = line.find('"');
    const std::string name = quote == line.npos ? "" : line.substr(quote + 1, line.rfind('"') - quote - 1);
    float x = 0, y = 0, x2 = 0, y2 = 0, seconds = 0;
    int finger = 0;
    std::string file;
    Vec2 at{0, 0};
    if (command == "wait" && words >> seconds)
        engine.Step(std::max(int(seconds * FramesPerSecond), 1));
    else if (command == "tap" && !name.empty()) {
        if (!FindOnScreen(name, at)) return false;
        Tap(at);
    } else if (command == "tap" && words >> x >> y)
        Tap(FromTopLeft(x, y));
    else if (command == "drag" && words >> x >> y >> x2 >> y2 >> seconds)
        Drag(FromTopLeft(x, y), FromTopLeft(x2, y2), seconds);
    else if (command == "press" && words >> finger >> x >> y) {
        Input::Feed(finger, TouchPhase::Began, FromTopLeft(x, y));
        engine.Step(1);
    } else if (command == "move" && words >> finger >> x >> y) {
        Input::Feed(finger, TouchPhase::Moved, FromTopLeft(x, y));
        engine.Step(1);
    } else if (command == "release" && words >> finger) {
        const Touch* touch = Input::FindTouch(finger);
        at = words >> x >> y ? FromTopLeft(x, y) : touch ? touch->position : Vec2(0, 0);
        Input::Feed(finger, TouchPhase::Ended, at);
        engine.Step(2);
    } else if (command == "shot" && words >> file)
        engine.SaveScreenshot(file);
    else if (command == "size" && words >> file && std::sscanf(file.c_str(), "%fx%f", &x, &y) == 2) {
        engine.Resize(int(x), int(y));
        engine.Step(2);
    } else if (command == "expect" && !name.empty())
        return bool(FindObject(name));
    else
        return false;
    return true;
}

bool ScriptPlayer::Run()
{
    std::istringstream lines(script);
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        if (RunLine(line)) continue;
        LogError("Script, line " + std::to_string(number) + ": " + line);
        return false;
    }
    return true;
}

} // namespace engine
