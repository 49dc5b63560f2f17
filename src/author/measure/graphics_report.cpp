/*
 * Measures the real frame rate of a game level and writes it to a text file, together with lists
 * of cameras, render targets and sprites. Enabling the component and each scene load lead to
 * TryStartForCurrentScene, which starts the routine afresh if the scene's name fits.
 * MeasureAndWrite waits, keeps measuring set for four seconds and passes the rate to WriteReport.
 * That gathers the lists only then, so they show the state after the measurement.
 */
#include "author/measure/graphics_report.h"

#include "author/measure/report_text.h"
#include "engine/core/living.h"
#include "engine/core/time.h"
#include "engine/data/clock.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/renderer.h"
#include "engine/graphics/screen.h"
#include "engine/storage/files.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <map>

using engine::Camera;
using engine::Screen;
using report::Flag;
using report::Format;

namespace {

// The name carries no time, so each report goes to the same path.
constexpr const char* ReportFile = "Vantrel_RuntimeGpuDiagnostics/LAST_RUNTIME_GPU_DEEP_DIAGNOSTIC_V434.txt";
constexpr float MeasureSeconds = 4, LargeCoverage = 0.12f;

std::string RectText(const engine::Rect& r) { return Format("(%.3f,%.3f,%.3f,%.3f)", r.x, r.y, r.w, r.h); }
std::string CardText(GLenum what)
{
    const auto* text = reinterpret_cast<const char*>(glGetString(what));
    // glGetString gives null on an error, and a string must not be made from null.
    return text ? text : "<unknown>";
}

std::string Cameras()
{
    auto cameras = engine::FindAll<Camera>(true);
    // Sorted without regard to case; cameras of the same name keep the order in which they were
    // found.
    std::ranges::stable_sort(cameras, {}, [](const auto& c) { return engine::ToLower(c->Owner().Name()); });
    std::string text = Format("[ALL CAMERAS]\nCount=%zu\n", cameras.size());
    int i = 0;
    for (const auto& c : cameras) {
        const std::string target =
            c->target ? Format("%dx%d", c->target->Width(), c->target->Height()) : std::string("SCREEN");
        text +=
            Format("%d. name=%s | scene=%s | enabled=%s | active=%s | depth=%.1f | rect=%s | pixel=%s | target=%s | "
                   "clear=%s | mask=0x%08X\n",
                   ++i, c->Owner().Name().c_str(), c->Owner().InScene().name.c_str(), Flag(c->Enabled()),
                   Flag(c->Owner().IsActiveInHierarchy()), double(c->depth), RectText(c->viewport).c_str(),
                   RectText(c->PixelRect()).c_str(), target.c_str(), c->clears ? "Color" : "Nothing", c->layers);
    }
    return text + "\n";
}

std::string RenderTextures()
{
    std::vector<const engine::RenderTarget*> targets;
    // Searches everything alive and not the scene, so targets that no camera uses are listed too.
    engine::ForEachLiving([&](engine::Managed& thing) {
        if (const auto* target = dynamic_cast<engine::RenderTarget*>(&thing)) targets.push_back(target);
    });
    const auto pixelsOf = [](const engine::RenderTarget* t) {
        // Widened before the multiplication, so that large sizes do not overflow an int. Sides
        // below 1 count as 1.
        return int64_t(std::max(t->Width(), 1)) * std::max(t->Height(), 1);
    };
    std::ranges::stable_sort(targets, std::greater{}, pixelsOf);
    std::string text = Format("[ALL RENDER TEXTURES]\nCount=%zu\n", targets.size());
    int64_t pixels = 0;
    double bytes = 0;
    // A plain list keeps the order of first appearance. As the targets come sorted by size, the
    // group with the most pixels stands first.
    std::vector<std::pair<std::string, int>> groups;
    int i = 0;
    for (const auto* t : targets) {
        const std::string size = Format("%dx%d", t->Width(), t->Height());
        const std::string& name = t->Picture()->name;
        text += Format("%d. name=%s | size=%s | AA=%d\n", ++i, name.empty() ? "<unnamed>" : name.c_str(), size.c_str(),
                       t->Samples());
        pixels += pixelsOf(t);
        // Reckons four bytes for each pixel and sample: 1920x1080 with 4 samples is 33177600
        // bytes, shown as 31.6 MB.
        bytes += double(pixelsOf(t)) * 4 * std::max(t->Samples(), 1);
        const auto group = std::ranges::find(groups, size, &std::pair<std::string, int>::first);
        // The casts to void give both branches the same type, which the conditional operator
        // needs.
        group == groups.end() ? groups.emplace_back(size, 1), void() : void(++group->second);
    }
    text += Format("Total RT pixels=%lld | rough color memory MB (estimate only)=%.1f\nResolution groups:\n",
                   static_cast<long long>(pixels), bytes / 1048576);
    for (const auto& [size, count] : groups) text += Format("  %s x %d\n", size.c_str(), count);
    return text + "\n";
}

std::string SpriteRenderers()
{
    struct SpriteInfo {
        const engine::SpriteRenderer* renderer;
        float coverage;
    };
    const auto all = engine::FindAll<engine::SpriteRenderer>(true);
    const auto camera = Camera::Main();
    std::map<std::string, int> shaders;
    std::vector<SpriteInfo> large;
    for (const auto& r : all) {
        // Counted before the checks below, so the shader counts also cover sprites that are
        // switched off or that no camera can place.
        ++shaders[r->material ? r->material->Shader() : "<null>"];
        if (!camera || !r->IsActiveAndEnabled()) continue;
        const engine::Bounds b = r->Bounds();
        const engine::Vec3 low = camera->WorldToScreen(b.Min()), high = camera->WorldToScreen(b.Max());
        // Leaves out a sprite only if both corners have no depth in front of the camera.
        if (low.z <= 0 && high.z <= 0) continue;
        // The share of the screen that the projected box takes: 960x540 on 1920x1080 is 0.25. The
        // box is not clipped to the screen, so parts outside count and the value can exceed 1. The
        // lower bound of 1 prevents a division by zero.
        const float coverage =
            std::abs((high.x - low.x) * (high.y - low.y)) / std::max(float(Screen::Width() * Screen::Height()), 1.0f);
        if (coverage >= LargeCoverage) large.push_back({r.Get(), coverage});
    }
    std::ranges::stable_sort(large, std::greater{}, &SpriteInfo::coverage);
    std::string text = Format("[SPRITE RENDERERS / SHADERS]\nCount=%zu\nShader counts:\n", all.size());
    for (const auto& [shader, count] : shaders) text += Format("  %s = %d\n", shader.c_str(), count);
    text += "Large sprites (at least 12% of the screen, as the main camera sees them):\n";
    int i = 0;
    for (const auto& [r, coverage] : large)
        text += Format("%d. %s | coverage~%.1f%% | alpha=%.2f | shader=%s | sort=%d | layer=%d\n", ++i,
                       report::FullPath(&r->Owner()).c_str(), coverage * 100, r->color.a,
                       r->material ? r->material->Shader().c_str() : "<null>", r->SortingOrder(), r->Owner().Layer());
    return text + "\n";
}

} // namespace

void VantrelRuntimeGpuDeepDiagnosticV434::OnEnable()
{
    loaded = engine::Scenes::Loaded.Subscribe(this, [this](const engine::Scene&) { TryStartForCurrentScene(); });
    // The subscription reports only later loads; this call covers the scene that is open already.
    TryStartForCurrentScene();
}

void VantrelRuntimeGpuDeepDiagnosticV434::TryStartForCurrentScene()
{
    // The name is put into lower case first, so the prefix fits in any spelling of capitals.
    if (!engine::ToLower(engine::Scenes::Active().name).starts_with("game_level_")) return;
    // Ends an earlier routine, since two at once would share measuredFrames and measuring.
    StopRoutines();
    StartRoutine(MeasureAndWrite());
}

engine::Routine VantrelRuntimeGpuDeepDiagnosticV434::MeasureAndWrite()
{
    // Keeps the first two seconds after the start out of the measurement.
    co_await engine::Seconds(2);
    // Reset before measuring is set, so that nothing from an earlier run is included.
    measuredFrames = 0;
    measuring = true;
    const double began = engine::Time::Real();
    co_await engine::Seconds(MeasureSeconds);
    measuring = false;
    // The time is taken from the clock because a routine goes on with a frame and not exactly
    // after four seconds: 240 frames in 4.02 s are 59.7 FPS. The lower bound prevents a division
    // by zero.
    const double elapsed = std::max(engine::Time::Real() - began, 0.001);
    WriteReport(measuredFrames / elapsed, elapsed);
}

void VantrelRuntimeGpuDeepDiagnosticV434::WriteReport(double realFps, double elapsed) const
{
    // The first three bytes are the UTF-8 byte order mark, by which text editors recognize the
    // encoding.
    std::string text = "\xef\xbb\xbfVANTREL GLOBAL - RUNTIME GPU DEEP DIAGNOSTIC V434\n" + std::string(52, '=') + "\n";
    text += "Date: " + engine::LocalTime("%Y-%m-%d %H:%M:%S") + "\nScene: " + engine::Scenes::Active().name +
            "\nPlayMode: True\n";
    text += Format("Screen: %dx%d\nTargetFPS: %d | VSync=0\n", Screen::Width(), Screen::Height(), Screen::FrameRate());
    text += Format("Measured real FPS: %.1f over %.2fs (%d frames)\n", realFps, elapsed, measuredFrames);
    // glGetString needs a current graphics context on the calling thread.
    text += "GPU: " + CardText(GL_RENDERER) + " | API=" + CardText(GL_VERSION) + "\n\n";
    text += Cameras() + RenderTextures() + SpriteRenderers();
    if (engine::Files::Write(ReportFile, text))
        engine::LogInfo("VANTREL V434: GPU deep report ready: " + engine::Files::FullPath(ReportFile));
    else
        engine::LogError("VANTREL V434 diagnostic failed: the report could not be written.");
}
