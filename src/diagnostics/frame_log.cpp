/*
 * Adds up the cost of each frame in Update and writes averages to the log through WriteReport.
 * BeginReports empties the sums, and a loaded scene or another quality starts the count of reports
 * again. The longest frame of the minute is tallied apart from that and goes on after the last
 * report.
 */
#include "diagnostics/frame_log.h"

#include "device/doors.h"
#include "device/visual_settings.h"
#include "engine/core/object.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/data/log.h"
#include "engine/engine.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"

#include <algorithm>
#include <cstdio>

using engine::Screen;
using engine::Time;

namespace {

constexpr double ReportSeconds = 5, MinuteSeconds = 60;
constexpr int MostReports = 24;

// The arguments go straight to snprintf, so text must come as a C string. A line longer than 299
// characters is cut.
template <class... Args>
void Write(const char* format, Args... args)
{
    char line[300];
    std::snprintf(line, sizeof line, format, args...);
    engine::LogInfo(line);
}

// The scene's name is asked first, so a game counts as GAME even while isHomeOpen is set.
const char* View()
{
    if (engine::Scenes::Active().name.starts_with("Game")) return "GAME";
    return VRXAndroidFrameDiagnosticsV182::isHomeOpen ? "HOME" : "LOGIN_OR_LOADING";
}

} // namespace

void VRXAndroidFrameDiagnosticsV182::Boot()
{
    static engine::Ref<VRXAndroidFrameDiagnosticsV182> instance;
    if (instance) return;
    const auto object = engine::Object::Create("VRX Android Frame Diagnostics V182");
    object->KeepAcrossLoads();
    instance = object->Add<VRXAndroidFrameDiagnosticsV182>();
}

void VRXAndroidFrameDiagnosticsV182::OnEnable()
{
    loaded = engine::Scenes::Loaded.Subscribe(this, [this](const engine::Scene&) {
        lastFrame = -1; // loading isn't play
        BeginReports();
    });
    minuteSince = Time::Real();
    BeginReports();
}

void VRXAndroidFrameDiagnosticsV182::OnDisable() { loaded.End(); }

void VRXAndroidFrameDiagnosticsV182::BeginReports()
{
    reports = frames = 0;
    logicMs = drawingMs = cardMs = 0;
    // Update lets the clock go after the last report, so a new series may need another.
    if (!card) card.emplace();
    reportSince = Time::Real();
}

void VRXAndroidFrameDiagnosticsV182::Update()
{
    const double now = Time::Real();
    // In milliseconds: from 10.000 s to 10.025 s is 25. After a load lastFrame is -1, and that
    // frame is passed over.
    if (lastFrame >= 0) longestMs = std::max(longestMs, (now - lastFrame) * 1000);
    lastFrame = now;
    ++framesOfMinute;
    if (now - minuteSince >= MinuteSeconds) {
        Write("Longest frame of the last minute: %.1f ms of %d frames", longestMs, framesOfMinute);
        minuteSince = now;
        longestMs = 0;
        framesOfMinute = 0;
    }

    // Stands before the check for the last report, or a change of quality after it would never
    // start a new series. The initial -1 is no preset.
    if (const int preset = PoolRuntimeVisualSettingsV1044::GetQualityPreset(); preset != quality) {
        quality = preset;
        BeginReports();
    }
    if (reports >= MostReports) return card.reset();
    const engine::Engine::Cost cost = engine::Engine::LastCost();
    logicMs += cost.logic;
    drawingMs += cost.drawing;
    cardMs += engine::CardClock::Milliseconds();
    ++frames;
    // Comes after the frame is counted, so WriteReport never divides by zero frames.
    if (now - reportSince >= ReportSeconds) WriteReport();
}

void VRXAndroidFrameDiagnosticsV182::WriteReport()
{
    const double now = Time::Real();
    const auto surface = engine::Surface();
    // The drawn width as a part of the screen's: 1440 on 1920 gives 0.75. Without a surface it is
    // 1.
    const double share = surface ? double(surface->Width()) / Screen::Width() : 1;
    const int samples = surface ? surface->Samples() : 0;
    Write("VRX_ANDROID_FRAME_V182 scene=%s fps=%.1f buffer=%dx%d target=%d quality=%d scale=%.2f msaa=%d "
          "mobileUI=%s",
          engine::Scenes::Active().name.c_str(), frames / (now - reportSince), Screen::Width(), Screen::Height(),
          Screen::FrameRate(), quality, share, samples, IsPhone() ? "True" : "False");
    // What is left of the span: 5000 ms less 1200 of logic and 800 of drawing is 3000, or 10 ms
    // for each of 300 frames. The card's time isn't taken off.
    const double waitMs = (now - reportSince) * 1000 - logicMs - drawingMs;
    Write("VRX_ANDROID_TIMING_V194 view=%s samples=%d mainMs=%.2f renderMs=%.2f gpuMs=%.2f waitMs=%.2f", View(), frames,
          logicMs / frames, drawingMs / frames, cardMs / frames, std::max(waitMs, 0.0) / frames);
    // BeginReports sets the count to 0. Without carrying it over, the reports would never come to
    // an end.
    const int written = reports + 1;
    BeginReports();
    reports = written;
}
