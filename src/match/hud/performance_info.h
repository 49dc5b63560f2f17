#pragma once

#include "engine/core/component.h"
#include "engine/graphics/card_clock.h"
#include "match/core/match_types.h"

#include <array>
#include <optional>
#include <string>

// How the match runs on this device, in a strip below the table: for players who ask for it in the settings. It has an
// object of its own.
class RuntimePerformanceSettings final : public engine::Component {
public:
    explicit RuntimePerformanceSettings(GameRebuildBootstrap& match) : match(match) {}

    bool IsShown() const { return showPerformance; }
    void SetPerformanceVisible(bool visible);
    void Awake() override;
    void Update() override;
    void OnGui() override;

private:
    void RefreshMetrics();

    GameRebuildBootstrap& match;
    bool showPerformance = false;
    float seconds = 0, nextMetricsRefreshTime = 0; // since the last refresh
    int frames = 0;
    std::array<std::string, 5> lines;
    std::optional<engine::CardClock> card; // while it is shown
};
