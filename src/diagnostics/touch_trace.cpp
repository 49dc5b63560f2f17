/*
 * Logs the first touch of a frame when it begins, ends or is cancelled, with what lay under it. A
 * touch that begins on a button also gives that button a VRXNativeButtonTraceV188, which logs its
 * own events from then on and doesn't count towards the limit here.
 */
#include "diagnostics/touch_trace.h"

#include "engine/core/object.h"
#include "engine/data/log.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/ui/canvas.h"
#include "engine/ui/painter.h"
#include "engine/ui/widgets.h"

#include <cstdio>

using engine::Object;
using engine::Ref;
using engine::TouchPhase;

namespace {

// A beginning and an end count separately, so this is about eight taps.
constexpr int MostReports = 16;

std::string At(engine::Vec2 point)
{
    char text[40];
    std::snprintf(text, sizeof text, "(%.1f, %.1f)", point.x, point.y);
    return text;
}

// Climbs from the piece that was hit, since that may be a caption or picture inside the button.
// When no parent is a button, nothing is added.
void TraceButtonOf(Ref<Object> object)
{
    while (object && !object->Get<ui::Button>()) object = object->Parent();
    // A second trace on the same button would log each event twice.
    if (object && !object->Get<VRXNativeButtonTraceV188>()) object->Add<VRXNativeButtonTraceV188>();
}

} // namespace

void VRXNativeUiTraceV188::Boot()
{
    static Ref<VRXNativeUiTraceV188> instance;
    if (instance) return;
    const auto object = Object::Create("VRX Native UI Trace V188");
    object->KeepAcrossLoads();
    instance = object->Add<VRXNativeUiTraceV188>();
}

void VRXNativeUiTraceV188::Update()
{
    if (reports >= MostReports || engine::Input::Touches().empty()) return;
    const engine::Touch& touch = engine::Input::Touches().front();
    const char* phase = touch.phase == TouchPhase::Began       ? "Began"
                        : touch.phase == TouchPhase::Ended     ? "Ended"
                        : touch.phase == TouchPhase::Cancelled ? "Canceled"
                                                               : nullptr;
    // Other phases, such as a moving finger, use up no report.
    if (!phase) return;
    ++reports;
    const auto hits = ui::HitsAt(touch.position);
    if (touch.phase == TouchPhase::Began && !hits.empty()) TraceButtonOf(hits.front());
    std::string line = std::string("VRX_UI_TRACE_V188 phase=") + phase + " pos=" + At(touch.position) +
                       " ui=" + At(engine::Input::PointerPosition()) +
                       " top=" + (hits.empty() ? "none" : hits.front()->Name());
    // When hit is True but top names something else, another piece lies over this button. If the
    // button isn't found, the line goes without this part.
    if (const auto google = engine::FindObject("Continue with Google Button")) {
        const engine::Rect place = ui::ScreenBox(*google);
        line += " google=" + At({place.x, place.y}) + ".." + At({place.Right(), place.Top()}) +
                " hit=" + (place.Contains(touch.position) ? "True" : "False");
    }
    line += " screen=" + std::to_string(engine::Screen::Width()) + "x" + std::to_string(engine::Screen::Height());
    engine::LogInfo(line);
}

void VRXNativeButtonTraceV188::Tell(const char* what)
{
    engine::LogInfo(std::string("VRX_UI_BUTTON_V188 ") + what + " " + Owner().Name());
}
