#include "engine/core/object.h"
#include "engine/data/log.h"
#include "engine/engine.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/input/signs.h"
#include "engine/ui/painter.h"

#include <cstdio>
#include <sstream>

namespace engine {

namespace {

constexpr int FramesPerSecond = 60;

// A place from the top left, in pixels or in shares of the screen: "100 200", "50% 10%".
bool ReadPlace(std::istream& words, Vec2& at)
{
    float place[2];
    const float whole[] = {float(Screen::Width()), float(Screen::Height())};
    for (int i = 0; i < 2; ++i) {
        std::string word;
        if (!(words >> word) || std::sscanf(word.c_str(), "%f", &place[i]) != 1) return false;
        if (word.back() == '%') place[i] *= whole[i] / 100;
    }
    at = {place[0], whole[1] - place[1]};
    return true;
}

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

static bool PressSign(Engine& engine, const std::string& sign)
{
    if (sign.size() != 1 || std::string_view(Signs::Known).find(sign) == std::string_view::npos) return false;
    Signs::Feed(sign[0]);
    engine.Step(2);
    return true;
}

bool ScriptPlayer::PressKey(std::string chord, float seconds)
{
    bool shift = false, ctrl = false;
    for (size_t plus; (plus = chord.find('+')) != chord.npos; chord.erase(0, plus + 1)) {
        shift = shift || chord.substr(0, plus) == "Shift";
        ctrl = ctrl || chord.substr(0, plus) == "Ctrl";
    }
    const auto key = KeyNamed(chord);
    if (!key) return PressSign(engine, chord);
    Input::FeedShift(shift);
    Input::FeedCtrl(ctrl);
    Input::FeedHeld(*key, true);
    Input::Feed(*key);
    engine.Step(std::max(int(seconds * FramesPerSecond), 1));
    Input::FeedHeld(*key, false);
    Input::FeedShift(false);
    Input::FeedCtrl(false);
    engine.Step(1);
    return true;
}

bool ScriptPlayer::RunLine(const std::string& line)
{
    std::istringstream words(line);
    std::string command;
    if (!(words >> command) || command[0] == '#') return true;
    const size_t quote = line.find('"');
    const std::string name = quote == line.npos ? "" : line.substr(quote + 1, line.rfind('"') - quote - 1);
    float seconds = 0, notches = 0;
    int finger = 0, width = 0, height = 0;
    std::string file;
    Vec2 at{0, 0}, to{0, 0};
    const auto readAim = [&] { return name.empty() ? ReadPlace(words, at) : FindOnScreen(name, at); };
    if (command == "wait" && words >> seconds)
        engine.Step(std::max(int(seconds * FramesPerSecond), 1));
    else if (command == "tap" && readAim())
        Tap(at);
    else if (command == "drag" && ReadPlace(words, at) && ReadPlace(words, to) && words >> seconds)
        Drag(at, to, seconds);
    else if (command == "press" && words >> finger && ReadPlace(words, at)) {
        Input::Feed(finger, TouchPhase::Began, at);
        engine.Step(1);
    } else if (command == "move" && words >> finger && ReadPlace(words, at)) {
        Input::Feed(finger, TouchPhase::Moved, at);
        engine.Step(1);
    } else if (command == "release" && words >> finger) {
        const Touch* touch = Input::FindTouch(finger);
        if (!ReadPlace(words, at)) at = touch ? touch->position : Vec2(0, 0);
        Input::Feed(finger, TouchPhase::Ended, at);
        engine.Step(2);
    } else if (command == "key" && words >> file)
        return PressKey(file, 0);
    else if (command == "hold" && words >> file >> seconds)
        return PressKey(file, seconds);
    else if (command == "type" && !name.empty()) {
        Input::FeedText(name);
        engine.Step(2);
    } else if (command == "hover" && readAim()) {
        Input::FeedMouse(at);
        engine.Step(2);
    } else if (command == "wheel" && words >> notches) {
        Input::FeedWheel({0, notches});
        engine.Step(2);
    } else if (command == "rightclick" && ReadPlace(words, at)) {
        Input::FeedMouse(at);
        Input::FeedRightButton(true);
        engine.Step(2);
        Input::FeedRightButton(false);
        engine.Step(2);
    } else if (command == "shot" && words >> file)
        return engine.SaveScreenshot(file);
    else if (command == "size" && words >> file && std::sscanf(file.c_str(), "%dx%d", &width, &height) == 2) {
        engine.Resize(width, height);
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
