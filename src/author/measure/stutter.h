#pragma once

#include "author/measure/stutter_numbers.h"
#include "engine/core/component.h"
#include "engine/core/event.h"
#include "engine/data/log.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

// Watches every frame and notes those that come late: in a CSV file while the game runs, and in a report when it is
// switched off or the game ends. Play is judged apart from loading and from the home.
class VantrelStutterDiagnostic final : public engine::Component {
public:
    static constexpr int Order = -32000;

    void Awake() override;
    void FixedUpdate() override { ++fixedSteps; }
    void Update() override;
    void OnApplicationFocus(bool focused) override;
    void OnApplicationPause(bool paused) override;
    void OnApplicationQuit() override { FinishSession(); }
    void OnDestroy() override { FinishSession(); }

private:
    void NoteLog(engine::LogLevel level, const std::string& detail);
    void QueueRow(const std::string& type, const stutter::Spike& spike, const std::string& detail);
    void QueueEvent(const char* type, const std::string& detail);
    void QueueLine(std::string line);
    void WriteLines(const std::string& file);
    stutter::Spike Snapshot(float frameMs, int steps) const;
    std::string Summary() const;
    void FinishSession();

    stutter::Frames session, gameplay;
    std::string stamp, sceneName;
    engine::Subscription sceneChanged;
    int logListener = 0;
    float averageMs = 16.67f; // moving
    double graceUntil = 0;
    int fixedSteps = 0, sceneChanges = 0, spikesInGrace = 0, spikesElsewhere = 0;
    int warnings = 0, errors = 0, exceptions = 0, droppedLines = 0;
    int multiStepFrames = 0, backlogFrames = 0, gameplayBacklogFrames = 0, maxSteps = 0;
    double startMegabytes = 0;
    bool hasFocus = true, finished = false;

    // Lines wait here for the thread that writes them.
    std::mutex guard;
    std::condition_variable news;
    std::deque<std::string> queue;
    bool writing = false;
    std::thread writer;
};
