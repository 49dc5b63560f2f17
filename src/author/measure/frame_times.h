#pragma once

#include "engine/core/event.h"
#include "engine/core/frame_probe.h"

#include <array>
#include <string>
#include <typeindex>
#include <unordered_map>

// What each kind of component costs, measured for ten seconds at a time: six seconds after each change of scene, and
// when its overlay is tapped.
class VRXPerfDeepV1 {
public:
    static constexpr double MeasureSeconds = 10, AutoStartDelaySeconds = 6;

    void ScheduleAutoStart();
    void RequestStart();
    void Tick(engine::FrameProbe& probe);
    void Stop(engine::FrameProbe& probe, bool publish);
    void Add(const engine::Component& component, bool late, double ms);

    std::string ResultText;
    int ResultLines = 0;

private:
    struct TypeStat {
        std::string Name;
        double UpdateMs = 0, LateMs = 0;
        int Instances = 0;
    };
    void BeginMeasure(engine::FrameProbe& probe);
    void Publish();

    std::unordered_map<std::type_index, TypeStat> stats;
    bool measuring = false;
    double autoStartAt = -1, measureEndsAt = -1;
    int framesMeasured = 0, guiMembers = 0;
    int64_t draws = 0;
    std::string sceneName;
};

// Upper left on the screen: how long frames take and what they wait for, twice a second, and every five seconds in the
// log. Asked for by the address that the game is started by: "perf=1", with the components "perf=2".
class VRXPerfHudV1 final : public engine::Component, public engine::FrameProbe {
public:
    static void Boot();
    void Awake() override;
    void FixedUpdate() override { ++fixedSteps; }
    void Update() override;
    void OnGui() override; // over the match's controls, which lie over all canvases
    void OnDestroy() override;

    void FrameBegins() override;
    void Spent(Phase phase, double ms) override;
    void SpentBy(const engine::Component& component, Phase phase, double ms) override;

private:
    std::string Compose();
    void CountObjects();
    void WriteLog(std::string text);

    VRXPerfDeepV1 deep;
    bool isDeep = false;
    engine::Subscription sceneChanged;
    std::string shown = "PERF HUD V1 ...", countsText = "objects: counting...";

    std::array<double, size_t(Phase::Count)> sums{};
    double frameStart = -1, sumInterval = 0, worstInterval = 0;
    int frames = 0, fixedSteps = 0;
    double nextShow = 0, nextLog = 0, nextCount = 0, prefsSince = 0;
    int savesBefore = 0, skippedBefore = 0;
};
