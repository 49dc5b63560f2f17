/*
 * Logs how one scroll view behaves around wheel and pointer input, without changing its position.
 * Every Update looks the view up again and, if it is a different one, rebinds: a probe component
 * goes onto the view's object and a subscription onto its value changes. After that Update notes
 * wheel input and any movement of the content. The probe hands pointer events back to
 * RecordPointerEvent, and a routine samples the view again after a wheel step. All of these end in
 * Write, which appends one stamped line to a single file. The observed view, the probe and the
 * subscription are set and dropped together.
 */
#include "author/measure/home_scroll.h"

#include "author/measure/report_text.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/data/clock.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/storage/files.h"
#include "engine/ui/painter.h"

#include <chrono>

using engine::Ref;
using engine::Time;
using report::Flag;
using report::Format;
using report::FullPath;
using Diagnostic = PoolHomeScrollDiagnosticV58;

namespace {

std::string V(engine::Vec2 v) { return Format("(%.3f,%.3f)", v.x, v.y); }

// Hears what the scroll view's object hears.
class PoolHomeScrollDiagnosticProbeV58 final : public engine::Component, public ui::PointerTarget {
public:
    explicit PoolHomeScrollDiagnosticProbeV58(Diagnostic& owner) : owner(&owner) {}
    bool TakesPress() const override { return false; }
    void PointerDown(const ui::PointerEvent& e) override { Tell("PointerDown", e); }
    void PointerUp(const ui::PointerEvent& e) override { Tell("PointerUp", e); }
    void PointerEnter(const ui::PointerEvent& e) override { Tell("PointerEnter", e); }
    void PointerExit(const ui::PointerEvent& e) override { Tell("PointerExit", e); }
    void BeginDrag(const ui::PointerEvent& e) override { Tell("BeginDrag", e); }
    void Drag(const ui::PointerEvent& e) override { Tell("Drag", e); }
    void EndDrag(const ui::PointerEvent& e) override { Tell("EndDrag", e); }

private:
    void Tell(const char* name, const ui::PointerEvent& e) const
    {
        // The probe lives on the scroll view's object and not on the diagnostic's, so the
        // reference is tested before each call.
        if (owner) owner->RecordPointerEvent(name, e);
    }
    Ref<Diagnostic> owner;
};

// Returns at once when a view matches by its own name or by its content's; a view whose content is
// only named like "play tour" is kept as second choice and used when the loop ends without a
// better one. Names are lowered first, so patterns added here must be in lower case. The result is
// empty when nothing matches.
Ref<ui::ScrollView> FindHomeScroll()
{
    Ref<ui::ScrollView> second;
    for (const auto& scroll : engine::FindAll<ui::ScrollView>(true)) {
        const std::string own = engine::ToLower(scroll->Owner().Name()),
                          content = scroll->content ? engine::ToLower(scroll->content->Name()) : "";
        if (own.find("tour vertical scroll") != own.npos || own == "desk scroll" ||
            content.find("tour scroll content") != content.npos)
            return scroll;
        // Testing second first keeps the earliest of several fallbacks.
        if (!second && content.find("play tour") != content.npos) second = scroll;
    }
    return second;
}

} // namespace

void Diagnostic::Write(const std::string& text)
{
    using namespace std::chrono;
    // Only the part below a second is kept, as the time text ends at seconds: a remainder of 7 is
    // written as ".007".
    const auto ms = duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count() % 1000;
    const std::string line = engine::LocalTime("%H:%M:%S") + Format(".%03d | ", int(ms)) + text + "\n";
    if (!engine::Files::Append(LogFileName, line)) engine::LogWarning("VANTREL V58 diagnostic write failed.");
}

void Diagnostic::Awake()
{
    const std::string line(60, '=');
    for (const std::string& text :
         {line, std::string("V58 RUNTIME DIAGNOSTIC START"),
          Format("platform=desktop playing=True screen=%dx%d scene=%s", engine::Screen::Width(),
                 engine::Screen::Height(), engine::Scenes::Active().name.c_str()),
          "LogPath=" + engine::Files::FullPath(LogFileName),
          std::string("IMPORTANT: diagnostic only; no scrolling code is changed by V58."), line})
        Write(text);
    engine::LogWarning("VANTREL V58 Home scroll diagnostic is recording to: " + engine::Files::FullPath(LogFileName));
}

void Diagnostic::OnDestroy() { UnbindScroll(); }

// The subscription ends before the view is dropped, because its callback reads
// observedScroll->content. It also runs before the first binding, when there is no probe yet.
void Diagnostic::UnbindScroll()
{
    changed.End();
    if (probe) engine::Destroy(probe);
    observedScroll = {};
}

// Does nothing while the search gives the same view, or still none. Otherwise the old binding goes
// first, so that two probes or two subscriptions don't report the same event twice.
void Diagnostic::EnsureObservedScroll()
{
    const auto found = FindHomeScroll();
    if (found == observedScroll) return;
    UnbindScroll();
    // A view without content counts as not found: observedScroll stays empty and the next Update
    // tries again.
    if (!found || !found->content) return;
    observedScroll = found;
    // Taken at binding, so that Update doesn't report the distance between the old view's position
    // and the new one's as movement.
    lastPosition = found->content->transform.AnchoredPosition();
    changed = found->Changed.Subscribe(this, [this](engine::Vec2 value) {
        Write(Format("SCROLL VALUE CHANGED frame=%lld value=", static_cast<long long>(Time::Frame())) + V(value) +
              " contentPos=" + V(observedScroll->content->transform.AnchoredPosition()));
    });
    probe = found->Owner().Add<PoolHomeScrollDiagnosticProbeV58>(*this);
    Write("FOUND HOME SCROLL " + FullPath(&found->Owner()) + " content=" + FullPath(found->content.Get()));
    WriteCompactScrollState("BIND STATE");
}

// Checks the view itself, because CaptureAfterWheel calls it frames later, when the view may be
// gone. The raw scrollable height is content minus viewport: 2400 in a viewport of 900 gives 1500,
// and content that is shorter than the viewport gives a negative number.
void Diagnostic::WriteCompactScrollState(const std::string& tag) const
{
    if (!observedScroll || !observedScroll->content) return Write(tag + ": the scroll view is gone");
    const ui::ScrollView& s = *observedScroll;
    const engine::Transform& content = s.content->transform;
    const engine::Vec2 room = s.Pose().LocalRect().Size(), size = content.LocalRect().Size();
    Write(tag + ": active=" + Flag(s.Owner().IsActiveInHierarchy()) + " enabled=" + Flag(s.Enabled()) +
          " vertical=" + Flag(s.vertical) + " horizontal=" + Flag(s.horizontal) + " inertia=" + Flag(s.inertia) +
          Format(" normalizedY=%.5f", s.Normalized().y) + " viewportSize=" + V(room) + " contentSize=" + V(size) +
          " contentPos=" + V(content.AnchoredPosition()) + Format(" rawScrollableHeight=%.3f", size.y - room.y));
}

// Samples at the end of the wheel's frame and in the two frames after it, which shows whether
// something moves the page back later. The wheel's frame number is on each line, so that late
// samples can be matched to their step.
engine::Routine Diagnostic::CaptureAfterWheel(int64_t sourceFrame)
{
    const std::string tail = " sourceWheelFrame=" + std::to_string(sourceFrame);
    co_await engine::EndOfFrame();
    WriteCompactScrollState("END OF FRAME" + tail);
    co_await engine::NextFrame();
    WriteCompactScrollState("NEXT FRAME" + tail);
    co_await engine::NextFrame();
    WriteCompactScrollState("NEXT+1 FRAME" + tail);
}

void Diagnostic::Update()
{
    // Comes first, so that the wheel and movement notes below refer to the view of this frame.
    EnsureObservedScroll();
    const int64_t frame = Time::Frame();
    if (const engine::Vec2 wheel = engine::Input::Wheel(); wheel != engine::Vec2(0, 0)) {
        lastWheelFrame = frame;
        Write("---------------- RUNTIME UPDATE WHEEL ----------------");
        Write(Format("frame=%lld time=%.3f scene=%s mouseScrollDeltaY=%.4f mouse=", static_cast<long long>(frame),
                     Time::Unscaled(), engine::Scenes::Active().name.c_str(), wheel.y) +
              V(engine::Input::MousePosition()));
        WriteCompactScrollState("SCROLL STATE");
        const auto hits = ui::HitsAt(engine::Input::MousePosition());
        Write("RAYCAST count=" + std::to_string(hits.size()));
        // Lists at most 20 hits, though the count above is the full one.
        for (size_t i = 0; i < hits.size() && i < 20; ++i)
            Write(Format("  RAY[%zu] path=", i) + FullPath(hits[i].Get()));
        // Only one capture runs at a time, so a wheel that keeps turning can cut off the later
        // samples of the step before.
        capture.Stop();
        capture = StartRoutine(CaptureAfterWheel(frame));
    }
    if (observedScroll && observedScroll->content) {
        const engine::Vec2 now = observedScroll->content->transform.AnchoredPosition(), from = lastPosition;
        lastPosition = now;
        // Compares the squared distance, so the limit is 0.01 units: a move of 0.005 gives
        // 0.000025 and is not noted. A wheelAge of 0 means the wheel turned in this same frame;
        // before the first turn it is above 1000.
        if (glm::dot(now - from, now - from) > 1e-4f)
            Write(Format("CONTENT POSITION CHANGED in Update frame=%lld from=", static_cast<long long>(frame)) +
                  V(from) + " to=" + V(now) + " wheelAge=" + std::to_string(frame - lastWheelFrame));
    } else if (Time::Unscaled() >= nextHeartbeat) {
        // Without a view this is noted at most every two seconds, or each frame would add a line.
        nextHeartbeat = Time::Unscaled() + 2;
        Write("HOME SCROLL NOT FOUND scene=" + engine::Scenes::Active().name);
    }
}

void Diagnostic::RecordPointerEvent(const char* name, const ui::PointerEvent& e) const
{
    Write(std::string("POINTER ") + name + " frame=" + std::to_string(Time::Frame()) +
          " pointerId=" + std::to_string(e.finger) + " pos=" + V(e.position) + " delta=" + V(e.delta) +
          " dragging=" + Flag(e.dragging) + " press=" + (e.pressed ? e.pressed->Name() : "NULL"));
}
