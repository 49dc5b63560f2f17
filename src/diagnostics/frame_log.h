#pragma once

#include "engine/core/component.h"
#include "engine/core/event.h"
#include "engine/graphics/card_clock.h"

#include <optional>

// Tells in the log how smoothly the game runs on this device: the frame rate every five seconds for two minutes after
// each scene and each change of quality, and all the time the longest frame of every minute.
class VRXAndroidFrameDiagnosticsV182 final : public engine::Component {
public:
    static void Boot();
    static inline bool isHomeOpen = false; // told by the home

    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

private:
    void BeginReports();
    void WriteReport();

    engine::Subscription loaded;
    double lastFrame = -1, reportSince = 0, minuteSince = 0, longestMs = 0; // real time
    double logicMs = 0, drawingMs = 0, cardMs = 0;
    std::optional<engine::CardClock> card; // while it reports
    int frames = 0, reports = 0, quality = -1, framesOfMinute = 0;
};
