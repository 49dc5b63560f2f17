/*
 * Plays a script against the running engine, one command to a line. `Run` splits the text, and
 * `RunLine` finds the command by its first word in `Commands` and hands it the rest as
 * `Arguments`. Commands feed input and then step the engine by some frames, so that the game has
 * reacted before the next line is read. The first line that fails is logged and ends the run.
 */
#include "engine/core/object.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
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
        // `sscanf` stops at the first character that is no part of the number, so "50%" reads as
        // 50.
        if (!(words >> word) || std::sscanf(word.c_str(), "%f", &place[i]) != 1) return false;
        // "50%" on a screen 1280 wide gives 640.
        if (word.back() == '%') place[i] *= whole[i] / 100;
    }
    // Scripts count from the top, the engine from the bottom: on a screen 720 high, "100 200"
    // becomes x 100, y 520.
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

// Half a second is 30 frames. At least one frame passes, even for 0 seconds, so that what was fed
// before is seen.
void Wait(Engine& engine, float seconds) { engine.Step(std::max(int(seconds * FramesPerSecond), 1)); }

// Feeds first and steps after, so that the very next frame meets the touch. Returns true so that
// commands can chain it with `&&`.
bool Touch(Engine& engine, int finger, TouchPhase phase, Vec2 at, int frames = 1)
{
    Input::Feed(finger, phase, at);
    engine.Step(frames);
    return true;
}

bool Drag(Engine& engine, Vec2 from, Vec2 to, float seconds)
{
    // Half a second gives 30 moves, a frame for each. The last has a share of 30/30 and lands
    // exactly on `to`, before the finger lifts there.
    const int steps = std::max(int(seconds * FramesPerSecond), 1);
    Touch(engine, 0, TouchPhase::Began, from);
    for (int i = 1; i <= steps; ++i)
        Touch(engine, 0, TouchPhase::Moved, from + (to - from) * (float(i) / float(steps)));
    return Touch(engine, 0, TouchPhase::Ended, to, 2);
}

// Takes what `KeyNamed` does not know: a single character, and one that `Signs::Known` contains.
bool PressSign(Engine& engine, const std::string& sign)
{
    if (sign.size() != 1 || std::string_view(Signs::Known).find(sign) == std::string_view::npos) return false;
    Signs::Feed(sign[0]);
    engine.Step(2);
    return true;
}

bool PressKey(Engine& engine, std::string chord, float seconds) // "F4", "Ctrl+S"
{
    bool shift = false, ctrl = false;
    // Cuts the chord at each plus: "Ctrl+S" sets `ctrl` and leaves "S" as the key.
    for (size_t plus; (plus = chord.find('+')) != chord.npos; chord.erase(0, plus + 1)) {
        shift = shift || chord.substr(0, plus) == "Shift";
        ctrl = ctrl || chord.substr(0, plus) == "Ctrl";
    }
    const auto key = KeyNamed(chord);
    // Leaves before shift and ctrl are fed, so nothing has to be released on this way.
    if (!key) return PressSign(engine, chord);
    Input::FeedShift(shift);
    Input::FeedCtrl(ctrl);
    Input::FeedHeld(*key, true);
    Input::Feed(*key);
    // With 0 seconds this is still one frame, in which the key is down. It must pass before the
    // release below.
    Wait(engine, seconds);
    Input::FeedHeld(*key, false);
    Input::FeedShift(false);
    Input::FeedCtrl(false);
    // Lets the game see the release before the next command.
    engine.Step(1);
    return true;
}

// What stands behind a command.
struct Arguments {
    // The command's own word is already read: commands go on from behind it.
    std::istringstream words;
    std::string name; // in quotes

    // An object by its name, or a place.
    bool ReadAim(Vec2& at) { return name.empty() ? ReadPlace(words, at) : FindOnScreen(name, at); }
};

// Each is false when its arguments make no sense, or it can't be carried out.
constexpr struct {
    std::string_view word;
    // The lambdas capture nothing, so they turn into plain function pointers, and the table can be
    // constant.
    bool (*run)(Engine& engine, Arguments& with);
} Commands[] = {
    {"wait",
     [](Engine& engine, Arguments& with) {
         float seconds = 0;
         if (!(with.words >> seconds)) return false;
         Wait(engine, seconds);
         return true;
     }},
    {"tap",
     [](Engine& engine, Arguments& with) {
         Vec2 at;
         // The chain stops at an aim that fails, before a finger goes down.
         return with.ReadAim(at) && Touch(engine, 0, TouchPhase::Began, at, 3) &&
                Touch(engine, 0, TouchPhase::Ended, at, 3);
     }},
    {"drag",
     [](Engine& engine, Arguments& with) {
         Vec2 from, to;
         float seconds = 0;
         return ReadPlace(with.words, from) && ReadPlace(with.words, to) && with.words >> seconds &&
                Drag(engine, from, to, seconds);
     }},
    {"press",
     [](Engine& engine, Arguments& with) {
         int finger = 0;
         Vec2 at;
         // The finger stays down after this line. `move` and `release` find it by its number, so
         // several fingers can be down at once, with other commands in between.
         return with.words >> finger && ReadPlace(with.words, at) && Touch(engine, finger, TouchPhase::Began, at);
     }},
    {"move",
     [](Engine& engine, Arguments& with) {
         int finger = 0;
         Vec2 at;
         return with.words >> finger && ReadPlace(with.words, at) && Touch(engine, finger, TouchPhase::Moved, at);
     }},
    {"release",
     [](Engine& engine, Arguments& with) {
         int finger = 0;
         Vec2 at;
         if (!(with.words >> finger)) return false;
         if (!ReadPlace(with.words, at)) { // where it is
             // Spelled out with its namespace, because `Touch` alone is the function above.
             const engine::Touch* touch = Input::FindTouch(finger);
             at = touch ? touch->position : Vec2(0, 0);
         }
         return Touch(engine, finger, TouchPhase::Ended, at, 2);
     }},
    {"key",
     [](Engine& engine, Arguments& with) {
         std::string chord;
         return with.words >> chord && PressKey(engine, chord, 0);
     }},
    {"hold",
     [](Engine& engine, Arguments& with) {
         std::string chord;
         float seconds = 0;
         return with.words >> chord >> seconds && PressKey(engine, chord, seconds);
     }},
    {"type",
     [](Engine& engine, Arguments& with) {
         if (with.name.empty()) return false;
         Input::FeedText(with.name);
         engine.Step(2);
         return true;
     }},
    {"hover",
     [](Engine& engine, Arguments& with) {
         Vec2 at;
         if (!with.ReadAim(at)) return false;
         Input::FeedMouse(at);
         engine.Step(2);
         return true;
     }},
    {"wheel",
     [](Engine& engine, Arguments& with) {
         float notches = 0;
         if (!(with.words >> notches)) return false;
         Input::FeedWheel({0, notches});
         engine.Step(2);
         return true;
     }},
    {"rightclick",
     [](Engine& engine, Arguments& with) {
         Vec2 at;
         if (!ReadPlace(with.words, at)) return false;
         Input::FeedMouse(at);
         // Two frames down, then two frames up, at the place the mouse has just been given.
         for (const bool held : {true, false}) {
             Input::FeedRightButton(held);
             engine.Step(2);
         }
         return true;
     }},
    {"shot",
     [](Engine& engine, Arguments& with) {
         std::string file; // in a folder that may have blanks in its name
         return std::getline(with.words >> std::ws, file) && engine.SaveScreenshot(std::string(Trim(file)));
     }},
    {"size",
     [](Engine& engine, Arguments& with) {
         std::string size;
         int width = 0, height = 0;
         if (!(with.words >> size) || std::sscanf(size.c_str(), "%dx%d", &width, &height) != 2) return false;
         engine.Resize(width, height);
         engine.Step(2);
         return true;
     }},
    {"expect", [](Engine&, Arguments& with) { return !with.name.empty() && FindObject(with.name); }},
};

bool RunLine(Engine& engine, const std::string& line)
{
    // The whole line goes into `words`, quotes included; a quoted name is taken from the line
    // itself below.
    Arguments with{std::istringstream(line), {}};
    std::string word;
    // Blank lines and remarks succeed without a step of the engine.
    if (!(with.words >> word) || word[0] == '#') return true;
    // From the first quote to the last, blanks included: in `tap "Play"` they stand at 4 and 9,
    // which leaves 4 letters from 5 on. With a single quote the length wraps round to `npos`, and
    // the name runs to the end of the line.
    if (const size_t quote = line.find('"'); quote != line.npos)
        with.name = line.substr(quote + 1, line.rfind('"') - quote - 1);
    for (const auto& command : Commands)
        if (command.word == word) return command.run(engine, with);
    return false;
}

} // namespace

ScriptPlayer::ScriptPlayer(Engine& engine, std::string script) : engine(engine), script(std::move(script)) {}

bool ScriptPlayer::Run()
{
    std::istringstream lines(script);
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        // Blank lines and remarks count too, so the number in the log is the one an editor shows.
        ++number;
        // An `expect` whose object is not found is such a failure as well, which makes it the
        // script's way to check the game.
        if (RunLine(engine, line)) continue;
        LogError("Script, line " + std::to_string(number) + ": " + line);
        return false;
    }
    return true;
}

} // namespace engine
