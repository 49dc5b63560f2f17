#pragma once

#include "engine/core/event.h"
#include "engine/ui/widgets.h"

// Notes everything that happens around the scrolling of the home for players at a desk: the wheel, fingers, and where
// the page is then.
class PoolHomeScrollDiagnosticV58 final : public engine::Component {
public:
    static constexpr int Order = -32000;
    static constexpr const char* LogFileName = "POOL_HOME_SCROLL_DIAGNOSTIC_V58.txt";

    void Awake() override;
    void Update() override;
    void OnDestroy() override;
    void RecordPointerEvent(const char* name, const ui::PointerEvent& event) const;
    static void Write(const std::string& text);

private:
    void EnsureObservedScroll();
    void UnbindScroll();
    void WriteCompactScrollState(const std::string& tag) const;
    engine::Routine CaptureAfterWheel(int64_t sourceFrame);

    engine::Ref<ui::ScrollView> observedScroll;
    engine::Ref<engine::Component> probe;
    engine::Subscription changed;
    engine::RoutineHandle capture;
    engine::Vec2 lastPosition{0, 0};
    int64_t lastWheelFrame = -1000;
    double nextHeartbeat = 0;
};
