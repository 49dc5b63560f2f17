/*
 * Shows where the time of a frame goes, as an overlay and as log lines. FrameBegins, Spent and
 * FixedUpdate add to running sums; Update lets Compose turn them into averages about twice a
 * second and then clears them. Boot puts the component on an object that outlives scene changes,
 * and Awake registers it as the current probe. With "perf=2" in the link, Update also drives the
 * measurement by component, which SpentBy feeds.
 */
#include "author/measure/frame_times.h"

#include "author/measure/report_text.h"
#include "device/doors.h"
#include "device/prefs.h"
#include "device/visual_settings.h"
#include "engine/audio/audio.h"
#include "engine/core/living.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/material.h"
#include "engine/graphics/screen.h"
#include "engine/gui/controls.h"
#include "engine/platform/services.h"

#include <algorithm>

using engine::Time;
using report::Format;

namespace {

constexpr int InFront = -32000;
// Sizes on a page 768 units high. OnGui scales it to the screen, so at 1536 pixels one unit is two
// pixels.
constexpr float PageHeight = 768, Width = 560, WidthWithComponents = 600, Height = 146, LineHeight = 17;

// Only the link is put into lower case, so the marker has to be given that way.
bool LinkHas(std::string_view marker) { return engine::ToLower(Launch::link).find(marker) != std::string::npos; }

} // namespace

void VRXPerfHudV1::Boot()
{
    // Switches on the record of changed keys that WriteLog reports.
    VRXPrefsV1::TrackChangedKeys = true;
    const auto object = engine::Object::Create("VRX PERF HUD V1");
    object->KeepAcrossLoads();
    object->Add<VRXPerfHudV1>();
}

void VRXPerfHudV1::Awake()
{
    isDeep = LinkHas("perf=2");
    if (isDeep) {
        deep.ScheduleAutoStart();
        sceneChanged = engine::Scenes::Loaded.Subscribe(this, [this](const engine::Scene&) {
            // A running measurement is dropped without a result, since its counts and scene name
            // belong to the scene before.
            deep.Stop(*this, false);
            deep.ScheduleAutoStart();
        });
    }
    const double now = Time::Unscaled();
    nextShow = now + 1;
    nextCount = now + 2;
    nextLog = now + 5;
    prefsSince = now;
    // The counters run on, so their rates come from the difference to the values kept here.
    savesBefore = VRXPrefsV1::RealSaves;
    skippedBefore = VRXPrefsV1::SkippedSaves;
    engine::FrameProbe::current = this;
}

// The probe pointer must not outlive this object.
void VRXPerfHudV1::OnDestroy() { engine::FrameProbe::current = nullptr; }

void VRXPerfHudV1::OnGui()
{
    gui::SetDepth(InFront);
    const float unit = float(engine::Screen::Height()) / PageHeight;
    gui::ScaleAround({unit, unit}, {0, 0});
    const int lines = deep.ResultText.empty() ? 0 : deep.ResultLines + 1;
    // A deep result of 14 lines makes the box 146 + 17 * 15 = 401 units high.
    const gui::Rect place{6, 6, lines ? WidthWithComponents : Width, Height + LineHeight * float(lines)};
    gui::KeepPointer(place);
    gui::Fill(place, {0, 0, 0, 0.62f});
    engine::TextStyle style;
    style.size = 15;
    style.row = style.column = -1;
    style.wrap = false;
    gui::Label({place.x + 8, place.y + 4, place.w - 14, place.h - 8}, shown, style);
    // The request has an effect only with "perf=2", because Update calls Tick only then.
    if (gui::Press(place)) deep.RequestStart();
}

void VRXPerfHudV1::FrameBegins()
{
    const double now = Time::Outside() * 1000, before = std::exchange(frameStart, now);
    // The first call has no frame before it and only sets the start.
    if (before < 0) return;
    sumInterval += now - before;
    worstInterval = std::max(worstInterval, now - before);
}

void VRXPerfHudV1::Spent(Phase phase, double ms)
{
    sums[size_t(phase)] += ms;
    // Frames are counted by the Whole phase, and the averages are divided by this number.
    if (phase == Phase::Whole) ++frames;
}

void VRXPerfHudV1::SpentBy(const engine::Component& component, Phase phase, double ms)
{
    deep.Add(component, phase == Phase::LateUpdates, ms);
}

void VRXPerfHudV1::CountObjects()
{
    int textures = 0, sprites = 0, targets = 0, clips = 0, materials = 0, meshes = 0, objects = 0;
    // Visits everything alive, which is why Compose calls this at most every three seconds and
    // repeats the last text in between. Each test adds 0 or 1.
    engine::ForEachLiving([&](engine::Managed& thing) {
        textures += dynamic_cast<engine::Texture*>(&thing) != nullptr;
        sprites += dynamic_cast<engine::Sprite*>(&thing) != nullptr;
        targets += dynamic_cast<engine::RenderTarget*>(&thing) != nullptr;
        clips += dynamic_cast<engine::AudioClip*>(&thing) != nullptr;
        materials += dynamic_cast<engine::Material*>(&thing) != nullptr;
        meshes += dynamic_cast<engine::Mesh*>(&thing) != nullptr;
        objects += dynamic_cast<engine::Object*>(&thing) != nullptr;
    });
    countsText = Format("tex %d  sprites %d  rt %d  audio %d  mats %d  meshes %d  objects %d", textures, sprites,
                        targets, clips, materials, meshes, objects);
}

// Besides making the text, this begins a new window for the save rates, so a second call right
// after would measure a window of almost no time.
std::string VRXPerfHudV1::Compose()
{
    const double n = std::max(frames, 1), interval = sumInterval / n;
    const auto spent = [&](Phase phase) { return sums[size_t(phase)] / n; };
    const double busy = spent(Phase::Whole), now = Time::Unscaled(), window = std::max(now - prefsSince, 0.1);
    // Wait is what the interval has beyond the work: 16.7 ms between frames with 6 ms of work
    // leave 10.7 and give 60 FPS. The lower bounds prevent a division by zero and a negative wait.
    std::string text =
        Format("FPS %.0f   frame %.1fms  (cpu %.1f + wait %.1f)  worst %.0f\n", 1000 / std::max(interval, 0.1),
               interval, busy, std::max(interval - busy, 0.0), worstInterval);
    // "post" is the rest of the whole frame: 10 ms less phases of 1, 3, 1 and 4 leave 1.
    text += Format("physics %.1f x%.1f  scripts %.1f  late %.1f  draw %.1f  post %.1f\n", spent(Phase::FixedSteps),
                   fixedSteps / n, spent(Phase::Updates), spent(Phase::LateUpdates), spent(Phase::Drawing),
                   std::max(busy - spent(Phase::FixedSteps) - spent(Phase::Updates) - spent(Phase::LateUpdates) -
                                spent(Phase::Drawing),
                            0.0));
    text += Format("vsync 0  target %d  choice %d  screen %dx%d\n", engine::Screen::FrameRate(),
                   PoolRuntimeVisualSettingsV1044::GetTargetFps(), engine::Screen::Width(), engine::Screen::Height());
    text += Format("prefs saves %.1f/s  skipped %.0f/s  refused %d\n", (VRXPrefsV1::RealSaves - savesBefore) / window,
                   (VRXPrefsV1::SkippedSaves - skippedBefore) / window, VRXPrefsV1::StoreFailures);
    text +=
        Format("MEM used %.0fMB  [%s]\n", engine::platform::MemoryMegabytes(), engine::Scenes::Active().name.c_str());
    savesBefore = VRXPrefsV1::RealSaves;
    skippedBefore = VRXPrefsV1::SkippedSaves;
    prefsSince = now;
    if (now >= nextCount) {
        nextCount = now + 3;
        CountObjects();
    }
    return text + countsText;
}

void VRXPerfHudV1::WriteLog(std::string text)
{
    // Keeps the whole report in one log line.
    std::ranges::replace(text, '\n', '|');
    engine::LogInfo("VRX_PERF_V1 " + text);
    auto& changed = VRXPrefsV1::ChangedKeys;
    if (changed.empty()) return;
    std::vector<std::pair<std::string, int>> most(changed.begin(), changed.end());
    std::ranges::stable_sort(most, std::greater{}, &std::pair<std::string, int>::second);
    std::string line = "VRX_PREFS_V1 changed keys (last 5s): ";
    for (size_t i = 0; i < most.size() && i < 8; ++i)
        line += most[i].first + "x" + std::to_string(most[i].second) + "  ";
    engine::LogInfo(line);
    // The next line then counts only changes made after this one.
    changed.clear();
}

void VRXPerfHudV1::Update()
{
    // Has to come before the early return below, or the measurement would miss most frames.
    if (isDeep) deep.Tick(*this);
    const double now = Time::Unscaled();
    // With fewer than two frames the sums are kept and go on growing.
    if (now < nextShow || frames < 2) return;
    nextShow = now + 0.5;
    const std::string text = Compose();
    shown = deep.ResultText.empty() ? text : text + "\n" + deep.ResultText;
    if (now >= nextLog) {
        nextLog = now + 5;
        WriteLog(text);
    }
    // frameStart is left alone, so the interval that spans two windows is still counted.
    sums = {};
    sumInterval = worstInterval = 0;
    frames = fixedSteps = 0;
}
