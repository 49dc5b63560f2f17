#include "app/launch.h"

#include "Diagnostics/frame_log.h"
#include "Diagnostics/touch_trace.h"
#include "GameRebuild/bot/bot_turn.h"

#include "app/level_scenes.h"
#include "app/prefs.h"
#include "app/startup.h"
#include "engine/data/log.h"
#include "engine/engine.h"
#include "engine/graphics/screen.h"

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <fstream>
#include <iterator>

namespace {

constexpr const char* Help = R"(Usage: ./play [options]

  --level N        open the table of level N (1 to 16) directly
  --bot            there: play against the computer, not with a friend on this device
  --watch          there: the computer plays both sides
  --size WxH       size of the window, such as 2400x1080
  --data DIR       keep settings and files there
  --seconds N      end after so long

Without a screen:
  --headless       draw for real, but into memory
  --shot FILE      save a picture at the end
  --script FILE    play the commands of the file ("-": standard input), one a line:
      wait SECONDS                     tap X Y | tap "OBJECT NAME"
      press F X Y / move F X Y / release F [X Y]      with finger F
      drag X1 Y1 X2 Y2 SECONDS         shot FILE
      size WxH                         expect "OBJECT NAME"
    X and Y are pixels from the top left.
)";

struct Wishes {
    engine::Options engine;
    int level = 0;
    bool bot = false;
    double seconds = 0;
    std::string script, shot;
};

bool ReadSize(const std::string& text, int& width, int& height)
{
    return std::sscanf(text.c_str(), "%dx%d", &width, &height) == 2 && width >= 64 && height >= 64 && width <= 8192 &&
           height <= 8192;
}

// False, with a word on the reason, when an argument makes no sense.
bool Read(const std::vector<std::string>& arguments, Wishes& wishes)
{
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string& name = arguments[i];
        if (name == "--headless")
            wishes.engine.headless = true;
        else if (name == "--bot")
            wishes.bot = true;
        else if (name == "--watch")
            BotTurn::PlaysBothSides = true;
        else if (i + 1 == arguments.size()) {
            std::fprintf(stderr, "%s: not known, or its value is missing. See ./play --help\n", name.c_str());
            return false;
        } else {
            const std::string& value = arguments[++i];
            bool good = true;
            if (name == "--level")
                good = (wishes.level = std::atoi(value.c_str())) >= 1 && wishes.level <= 16;
            else if (name == "--size")
                good = ReadSize(value, wishes.engine.width, wishes.engine.height);
            else if (name == "--data")
                wishes.engine.dataFolder = value;
            else if (name == "--seconds")
                good = (wishes.seconds = std::atof(value.c_str())) > 0;
            else if (name == "--script")
                wishes.script = value;
            else if (name == "--shot")
                wishes.shot = value;
            else
                good = false;
            if (!good) {
                std::fprintf(stderr, "%s %s: that cannot be. See ./play --help\n", name.c_str(), value.c_str());
                return false;
            }
        }
    }
    return true;
}

std::string ReadAll(const std::string& file)
{
    std::ifstream stream(file == "-" ? "/dev/stdin" : file);
    return {std::istreambuf_iterator<char>(stream), {}};
}

} // namespace

int LaunchGame(const std::vector<std::string>& arguments)
{
    if (std::find(arguments.begin(), arguments.end(), "--help") != arguments.end()) {
        std::fputs(Help, stdout);
        return 0;
    }
    Wishes wishes;
    wishes.engine.hooks = StartupHooks();
    wishes.engine.scenes = PoolLevelSceneUtility::AllScenes();
    if (!Read(arguments, wishes)) return 2;
    wishes.engine.firstScene = wishes.level ? PoolLevelSceneUtility::SceneNameForLevel(wishes.level) : HomeScene;
    if (wishes.engine.headless) { // quick, and the same each time
        wishes.engine.fixedDelta = 1.0 / 60;
        BotTurn::ThinksOnAnotherThread = false;
    } else {
        wishes.engine.hooks.push_back({engine::Stage::BeforeFirstScene, VRXNativeUiTraceV188::Boot});
        wishes.engine.hooks.push_back({engine::Stage::AfterFirstScene, VRXAndroidFrameDiagnosticsV182::Boot});
    }
    try {
        engine::Engine engine(wishes.engine);
        if (wishes.engine.headless) engine::Screen::SetLines(0); // pictures have the size that was asked for
        if (wishes.level) {
            VRXPrefsV1::SetInt("VRX_LOCAL_FRIEND_TWO_PLAYER_V128", !wishes.bot);
            VRXPrefsV1::SetInt(LaunchKeys::Requested, 0);
        }
        bool good = true;
        if (!wishes.script.empty())
            good = engine::ScriptPlayer(engine, ReadAll(wishes.script)).Run();
        else if (wishes.engine.headless || wishes.seconds > 0)
            engine.Step(int((wishes.seconds > 0 ? wishes.seconds : 1) * 60));
        else
            engine.Run();
        if (!wishes.shot.empty()) engine.SaveScreenshot(wishes.shot);
        return good ? 0 : 1;
    } catch (const std::exception& e) {
        std::fprintf(stderr, "%s. Without a screen: ./play --headless --level 1 --shot picture.png\n", e.what());
        return 1;
    }
}
