#include "engine/engine.h"

#include "engine/audio/audio.h"
#include "engine/core/clocks.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/data/log.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/gpu.h"
#include "engine/graphics/screen.h"
#include "engine/gui/gui.h"
#include "engine/input/input.h"
#include "engine/storage/assets.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "engine/ui/canvas.h"

#include <SDL.h>

#include <chrono>
#include <fstream>
#include <thread>

namespace engine {

namespace {

bool running = false, quitting = false;
Engine::Cost lastCost;

double NowMs()
{
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

} // namespace

struct Engine::Inside {
    Options options;
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    int width = 0, height = 0;
    double simulatedNow = 0, nextFrameMs = 0;

    void OpenWindow();
    void TakeEvents();
    void Pace();
    double Now() { return options.fixedDelta > 0 ? simulatedNow += options.fixedDelta : Time::Real(); }
    Vec2 ToSurface(float x, float y) const // window coordinates, y down, to the surface's pixels, y up
    {
        return {x * float(Screen::Width()) / float(width),
                (float(height) - y) * float(Screen::Height()) / float(height)};
    }
};

void Engine::Inside::OpenWindow()
{
    if (options.headless) {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        setenv("LIBGL_ALWAYS_SOFTWARE", "1", 0);
        setenv("ALSOFT_DRIVERS", "null", 0); // plays in silence, and in time
    }
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "LandscapeLeft LandscapeRight");
    if (SDL_Init(SDL_INIT_VIDEO) != 0) throw std::runtime_error(std::string("There is no display: ") + SDL_GetError());
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    const Uint32 flags = SDL_WINDOW_OPENGL | (options.headless ? 0u : SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width,
                              options.height, flags);
    context = window ? SDL_GL_CreateContext(window) : nullptr;
    if (!context) throw std::runtime_error(std::string("No picture can be drawn: ") + SDL_GetError());
    SDL_GL_SetSwapInterval(0);
    width = options.width;
    height = options.height;
}

Engine::Engine(Options options) : inside(std::make_unique<Inside>())
{
    Inside& in = *inside;
    in.options = std::move(options);
    clocks = {};
    clocks.simulated = in.options.fixedDelta > 0;
    quitting = false;
    running = true;

    std::string folder = in.options.dataFolder;
    if (folder.empty()) {
        char* home = SDL_GetPrefPath("", "vantrel");
        folder = home ? home : "data";
        SDL_free(home);
    }
    Files::Open(folder);
    Preferences::Open(folder + "/preferences");
    Assets::Open(in.options.assets);
    World::RunStage(in.options.hooks, Stage::Registration);
    in.OpenWindow();
    Screen::FitTo(in.width, in.height);
    Gpu::Open();
    Mixer::Open();
    Scenes::SetKnown(in.options.scenes);
    ui::EventSystem::Current();
    World::RunStage(in.options.hooks, Stage::BeforeFirstScene);
    if (!in.options.firstScene.empty() && !Scenes::Load(in.options.firstScene))
        LogError("There is no scene " + in.options.firstScene);
}

Engine::~Engine()
{
    World::TellQuit();
    World::Reset();
    Preferences::Save();
    Mixer::Close();
    Gpu::Close();
    SDL_GL_DeleteContext(inside->context);
    SDL_DestroyWindow(inside->window);
    SDL_Quit();
    running = false;
}

void Engine::Inside::TakeEvents()
{
    SDL_Event e;
    while (SDL_PollEvent(&e)) {
        switch (e.type) {
        case SDL_QUIT:
            quitting = true;
            break;
        case SDL_WINDOWEVENT:
            if (e.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
                SDL_GetWindowSize(window, &width, &height);
                Screen::FitTo(width, height);
            }
            if (e.window.event == SDL_WINDOWEVENT_FOCUS_LOST || e.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) {
                const bool focused = e.window.event == SDL_WINDOWEVENT_FOCUS_GAINED;
                if (!focused) Input::CancelAll();
                World::TellFocus(focused);
            }
            break;
        case SDL_APP_WILLENTERBACKGROUND:
            World::TellPause(true);
            break;
        case SDL_APP_DIDENTERFOREGROUND:
            World::TellPause(false);
            break;
        case SDL_MOUSEBUTTONDOWN:
            if (e.button.button == SDL_BUTTON_LEFT)
                Input::Feed(0, TouchPhase::Began, ToSurface(float(e.button.x), float(e.button.y)));
            break;
        case SDL_MOUSEMOTION:
            Input::FeedMouse(ToSurface(float(e.motion.x), float(e.motion.y)));
            if (e.motion.state & SDL_BUTTON_LMASK)
                Input::Feed(0, TouchPhase::Moved, ToSurface(float(e.motion.x), float(e.motion.y)));
            break;
        case SDL_MOUSEBUTTONUP:
            if (e.button.button == SDL_BUTTON_LEFT)
                Input::Feed(0, TouchPhase::Ended, ToSurface(float(e.button.x), float(e.button.y)));
            break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP: {
            const TouchPhase phase = e.type == SDL_FINGERDOWN     ? TouchPhase::Began
                                     : e.type == SDL_FINGERMOTION ? TouchPhase::Moved
                                                                  : TouchPhase::Ended;
            Input::Feed(int(e.tfinger.fingerId) + 1, phase,
                        ToSurface(e.tfinger.x * float(width), e.tfinger.y * float(height)));
            break;
        }
        case SDL_TEXTINPUT:
            Input::FeedText(e.text.text);
            break;
        case SDL_KEYUP:
            Input::FeedShift(e.key.keysym.mod & KMOD_SHIFT);
            break;
        case SDL_KEYDOWN:
            Input::FeedShift(e.key.keysym.mod & KMOD_SHIFT);
            switch (e.key.keysym.sym) {
            case SDLK_ESCAPE:
            case SDLK_AC_BACK:
                Input::Feed(Key::Escape);
                break;
            case SDLK_RETURN:
                Input::Feed(Key::Enter);
                break;
            case SDLK_BACKSPACE:
                Input::Feed(Key::Backspace);
                break;
            case SDLK_LEFT:
                Input::Feed(Key::Left);
                break;
            case SDLK_RIGHT:
                Input::Feed(Key::Right);
                break;
            case SDLK_UP:
                Input::Feed(Key::Up);
                break;
            case SDLK_DOWN:
                Input::Feed(Key::Down);
                break;
            case SDLK_TAB:
                Input::Feed(Key::Tab);
                break;
            case SDLK_v:
                if (e.key.keysym.mod & KMOD_CTRL)
                    if (char* text = SDL_GetClipboardText()) {
                        Input::FeedText(text);
                        SDL_free(text);
                    }
                break;
            default:
                break;
            }
            break;
        default:
            break;
        }
    }
}

// Sleeps until shortly before the next frame is due and watches the clock for the rest, so that frames are steady
// without a busy core.
void Engine::Inside::Pace()
{
    if (options.headless || Screen::FrameRate() <= 0) return;
    const double length = 1000.0 / Screen::FrameRate();
    nextFrameMs = std::max(nextFrameMs + length, NowMs() - length);
    const double spare = nextFrameMs - NowMs() - 1;
    if (spare > 0) std::this_thread::sleep_for(std::chrono::duration<double, std::milli>(spare));
    while (NowMs() < nextFrameMs) std::this_thread::yield();
}

// One frame. What must come before what:
// touches are read before anybody asks for them; updates may show what late updates hide again, so nothing is drawn
// between the two; texts are translated after all code has written them; the GUI lies over everything and hears
// touches after the canvases have seen them.
bool Engine::Step()
{
    Inside& in = *inside;
    const double start = NowMs();
    in.TakeEvents();
    const int rate = Screen::FrameRate();
    World::BeginFrame(in.Now(), rate > 0 ? 1.0 / rate : 0);
    if (clocks.frame == 1) World::RunStage(in.options.hooks, Stage::AfterFirstScene);
    Input::BeginFrame();
    World::FirstCallbacks();
    World::FixedSteps();
    World::FirstCallbacks();
    World::Updates();
    World::RoutinesStep();
    World::LateUpdates();
    World::RemoveDestroyed();
    Mixer::Update();
    const double logic = NowMs();

    FrameEvents::BeforeRender.Raise();
    FrameEvents::BeforeCanvases.Raise();
    ui::Canvas::LayOutAll();
    Camera::RenderAll();
    ui::Canvas::DrawAll();
    gui::RunAll();
    World::EndOfFrame();
    if (!in.options.headless) {
        Gpu::ShowOnWindow(*Surface(), in.width, in.height);
        SDL_GL_SwapWindow(in.window);
    }
    const double end = NowMs();
    lastCost = {logic - start, end - logic, end - start};
    in.Pace();
    return !quitting;
}

void Engine::Step(int frames)
{
    for (int i = 0; i < frames; ++i) Step();
}

void Engine::Run()
{
    while (Step()) {}
}

std::vector<Color32> Engine::ScreenPixels(int& width, int& height)
{
    const auto surface = Surface();
    width = surface->Width();
    height = surface->Height();
    auto pixels = surface->Read();
    for (Color32& p : pixels) p.a = 255;
    return pixels;
}

void Engine::SaveScreenshot(const std::string& file)
{
    int width = 0, height = 0;
    const auto pixels = ScreenPixels(width, height);
    const auto png = EncodePng(width, height, pixels);
    std::ofstream(file, std::ios::binary).write(reinterpret_cast<const char*>(png.data()), std::streamsize(png.size()));
}

void Engine::Resize(int width, int height)
{
    inside->width = width;
    inside->height = height;
    Screen::FitTo(width, height);
}

bool Engine::IsRunning() { return running; }
void Engine::Quit() { quitting = true; }
Engine::Cost Engine::LastCost() { return lastCost; }

} // namespace engine
