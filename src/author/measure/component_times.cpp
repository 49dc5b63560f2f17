/*
 * Adds up the time that each type of component takes over a span of frames and turns it into text
 * for the overlay and the log. Tick has to run once a frame: it begins a planned measurement when
 * its time has come and ends it when the span is over. In between, Add sorts the reported times by
 * type. The measuring flag and the probe's hearsComponents are set and cleared together.
 */
#include "author/measure/frame_times.h"

#include "author/measure/report_text.h"
#include "engine/core/frame.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/data/log.h"
#include "engine/graphics/batch.h"

#include <algorithm>

using engine::Time;
using report::Format;

void VRXPerfDeepV1::ScheduleAutoStart() { autoStartAt = Time::Unscaled() + AutoStartDelaySeconds; }

void VRXPerfDeepV1::RequestStart()
{
    // Replaces a start that is already planned; during a measurement the request is dropped.
    if (!measuring) autoStartAt = Time::Unscaled() + 0.2;
}

void VRXPerfDeepV1::Tick(engine::FrameProbe& probe)
{
    if (measuring) {
        ++framesMeasured;
        draws += engine::Batch::Shared().Calls();
        if (Time::Unscaled() >= measureEndsAt) Stop(probe, true);
    } else if (autoStartAt > 0 && Time::Unscaled() >= autoStartAt) {
        // Tick takes only times above zero for a plan, so this keeps one plan from starting twice.
        autoStartAt = -1;
        BeginMeasure(probe);
    }
}

void VRXPerfDeepV1::BeginMeasure(engine::FrameProbe& probe)
{
    stats.clear();
    for (const engine::Component* component : report::AllComponents(false)) {
        // typeid of the dereferenced pointer gives the actual type, not the base. Instances are
        // counted only here, so a type that first appears in Add keeps the count 0.
        TypeStat& stat = stats[typeid(*component)];
        if (stat.Name.empty()) stat.Name = report::TypeName(*component);
        ++stat.Instances;
    }
    guiMembers = 0;
    engine::World::ForEachGui([this](engine::Component&) { ++guiMembers; });
    framesMeasured = 0;
    draws = 0;
    sceneName = engine::Scenes::Active().name;
    measuring = probe.hearsComponents = true;
    measureEndsAt = Time::Unscaled() + MeasureSeconds;
    ResultText = Format("PERF DEEP: measuring %.0fs in %s ...", MeasureSeconds, sceneName.c_str());
    ResultLines = 1;
}

void VRXPerfDeepV1::Add(const engine::Component& component, bool late, double ms)
{
    TypeStat& stat = stats[typeid(component)];
    if (stat.Name.empty()) stat.Name = report::TypeName(component);
    (late ? stat.LateMs : stat.UpdateMs) += ms;
}

void VRXPerfDeepV1::Stop(engine::FrameProbe& probe, bool publish)
{
    // Leaving early keeps the last published result on the screen when nothing is being measured.
    if (!measuring) return;
    measuring = probe.hearsComponents = false;
    ResultText.clear();
    ResultLines = 0;
    if (publish) Publish();
}

void VRXPerfDeepV1::Publish()
{
    constexpr size_t Shown = 12, Logged = 60;
    const double n = std::max(framesMeasured, 1);
    std::vector<const TypeStat*> worst;
    double total = 0;
    for (const auto& [type, stat] : stats)
        if (stat.UpdateMs + stat.LateMs > 0) {
            // The pointers stay valid because the map is not changed until the next measurement.
            worst.push_back(&stat);
            total += stat.UpdateMs + stat.LateMs;
        }
    std::ranges::sort(worst, std::greater{}, [](const TypeStat* s) { return s->UpdateMs + s->LateMs; });

    const long long drawn = std::llround(double(draws) / n);
    ResultText = Format("DEEP %s  frames %d  all scripts %.1fms/frame  draws %lld\nOnGui active %d\n",
                        sceneName.c_str(), framesMeasured, total / n, drawn, guiMembers);
    std::string log = Format("VRX_PERF_DEEP_V1 scene=%s frames=%d scripts_ms_per_frame=%.2f draws=%lld ongui=%d\n",
                             sceneName.c_str(), framesMeasured, total / n, drawn, guiMembers);
    for (size_t i = 0; i < worst.size() && i < Logged; ++i) {
        const TypeStat& s = *worst[i];
        const double update = s.UpdateMs / n, late = s.LateMs / n;
        log += Format("%.3f U=%.3f L=%.3f x%d %s\n", update + late, update, late, s.Instances, s.Name.c_str());
        // The log goes on to 60 types after the overlay has its 12.
        if (i >= Shown) continue;
        const std::string count = s.Instances > 1 ? " x" + std::to_string(s.Instances) : "";
        ResultText +=
            Format("%.2f  %s%s  (U %.2f L %.2f)\n", update + late, s.Name.c_str(), count.c_str(), update, late);
    }
    // Two heading lines and one for each type shown: 20 types give 2 + 12 = 14.
    ResultLines = 2 + int(std::min(worst.size(), Shown));
    engine::LogInfo(log);
}
