/*
 * Builds the menu rows that switch measuring components on and off, and can start one of them from
 * the launch link. Each row's setter creates or destroys an object that carries the component, so
 * the object's existence is the only record here of whether it runs.
 */
#include "author/measure/measure.h"

#include "author/measure/controls_list.h"
#include "author/measure/frame_times.h"
#include "author/measure/graphics_report.h"
#include "author/measure/home_scroll.h"
#include "author/measure/stutter.h"
#include "author/measure/top_row.h"
#include "device/doors.h"
#include "editing/choices.h"
#include "editing/keys.h"
#include "engine/core/object.h"
#include "engine/data/text.h"

namespace {

// A measurement is a component that works while it exists.
template <class T>
Choice Measurement(const char* text, const char* arabic)
{
    Choice row{text, arabic};
    // A running instance is destroyed even when switching on, so a second "on" starts afresh
    // instead of adding another. The pointer text is captured, not its characters, so callers must
    // pass strings that last, as the literals below do.
    row.set = [text](int on) {
        if (const auto running = engine::FindFirst<T>(true))
            engine::Destroy(engine::Ref<engine::Object>(&running->Owner()));
        if (!on) return;
        const auto object = engine::Object::Create(text);
        object->KeepAcrossLoads();
        object->Add<T>();
    };
    return row;
}

} // namespace

void AddMeasurements()
{
    Choices& measure = Choices::Measure();
    measure.Add(Measurement<VRXPerfHudV1>("Frame times", "أزمنة الإطارات"));
    measure.Add(Measurement<VantrelStutterDiagnostic>("Stutters", "التقطيع"));
    measure.Add(Measurement<VantrelRuntimeGpuDeepDiagnosticV434>("Graphics report", "تقرير الرسوم"));
    measure.Add(Measurement<VRXAllUiControlsDiagnosticV1>("Controls list", "قائمة الأزرار"));
    Choice topRow = Measurement<VRXTopTurnHudRuntimeDiagV1>("Top row", "الصف العلوي");
    topRow.isHere = IsAtMatch;
    measure.Add(topRow);
    Choice scroll = Measurement<PoolHomeScrollDiagnosticV58>("Home scroll", "تمرير الصفحة");
    scroll.isHere = IsAtHome;
    if (IsPhone()) scroll.needs = "--desk";
    measure.Add(scroll);
}

void MeasureByLink()
{
    // Lowered first, so "PERF=1" is found too. Boot is only queued here, to run at its stage.
    const std::string link = engine::ToLower(Launch::link);
    if (link.find("perf=1") != link.npos || link.find("perf=2") != link.npos)
        Doors::hooks.push_back({engine::Stage::AfterFirstScene, VRXPerfHudV1::Boot});
}
