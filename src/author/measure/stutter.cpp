/*
 * Times frames, picks out the late ones, and records them as CSV rows during play and as a summary
 * at the end. Update adds each frame to the session's numbers, and to the gameplay's only in a
 * gameplay scene outside the grace time. Late frames, log messages, scene changes and focus
 * changes become rows, which pass through a queue to a writer thread, so that disk work stays off
 * the thread being measured. Counters belong to the main thread; the queue and the writing flag
 * are shared under guard. Awake starts the writer before the first row, and FinishSession stops
 * and joins it.
 */
#include "author/measure/stutter.h"

#include "author/measure/report_text.h"
#include "engine/core/frame.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/data/clock.h"
#include "engine/data/log.h"
#include "engine/engine.h"
#include "engine/graphics/screen.h"
#include "engine/platform/services.h"
#include "engine/storage/files.h"

#include <fstream>

using engine::Time;
using report::Format;
using stutter::Spike;

namespace {

// The grace time is also written out as "2.5" in the SCENE rows and in the summary, so a change
// here has to be made there too.
constexpr double WarmupSeconds = 2, SceneTransitionGraceSeconds = 2.5;
constexpr size_t MaxQueuedLines = 20000, LongestDetail = 500;
constexpr float MovingAverage = 0.055f;
const std::string Folder = "Vantrel_StutterLogs/";
// The order must match what QueueRow writes, value for value. LOW_1PCT_FPS, P99_FRAME_MS, the GC
// columns, MANAGED_MB and V_SYNC are fixed zeros in each row and not measurements; the low and the
// percentile are worked out for the summary.
constexpr const char* Columns =
    "TYPE,UTC,SESSION_SEC,FRAME,SCENE,FRAME_MS,EMA_MS,FPS,WINDOW_AVG_FPS,LOW_1PCT_FPS,P99_FRAME_MS,SMOOTH_60_PCT,"
    "SMOOTH_120_PCT,SMOOTH_240_PCT,CPU_MS,GPU_MS,FIXED_STEPS,GC0,GC1,GC2,GC_CHANGED,MANAGED_MB,MEMORY_USED_MB,"
    "TOTAL_ALLOC_MB,TOTAL_RESERVED_MB,FOCUS,TIMESCALE,FIXED_DELTA,V_SYNC,TARGET_FPS,WARNINGS,ERRORS,EXCEPTIONS,DETAIL";

// Makes one CSV field: a comma inside it no longer splits the row, and inner quotes are doubled,
// so say "hi" becomes "say ""hi""".
std::string Quoted(const std::string& text)
{
    std::string quoted = "\"";
    for (const char c : text) quoted += c == '"' ? std::string("\"\"") : std::string(1, c);
    return quoted + "\"";
}

std::string System()
{
    return Format("SYSTEM=%s | RAM_MB_USED=%.0f | Screen=%dx%d | TargetFPS=%d | FixedDelta=%.5f",
                  engine::platform::SystemName().c_str(), engine::platform::MemoryMegabytes(), engine::Screen::Width(),
                  engine::Screen::Height(), engine::Screen::FrameRate(), Time::FixedStep());
}

// Keeps the order of the list, which AddSpike holds slowest first, so #1 is the worst. With no
// spikes the text is the line given in none.
std::string SpikeList(const std::vector<Spike>& spikes, bool withScope, const char* none)
{
    std::string text;
    int n = 0;
    for (const Spike& s : spikes) {
        const char* scope = s.stableGameplay    ? "GAMEPLAY_STABLE"
                            : s.transitionGrace ? "TRANSITION_GRACE"
                                                : "NON_GAMEPLAY";
        text += Format("#%d frame=%lld t=%.2fs frameMs=%.2f cpuMs=%.2f gpuMs=%.2f fixedSteps=%d expectedFixed~%d "
                       "backlog=%d gc=0%s%s scene=%s hint=%s\n",
                       ++n, static_cast<long long>(s.frame), s.sessionSec, s.frameMs, s.cpuMs, s.gpuMs, s.fixedSteps,
                       s.expectedFixedSteps, s.physicsBacklog, withScope ? " scope=" : "", withScope ? scope : "",
                       s.scene.c_str(), s.hint.c_str());
    }
    return text.empty() ? std::string(none) + "\n" : text;
}

std::string FrameSection(const stutter::Frames& f, const char* countLabel, const char* worstLabel)
{
    return Format("%s%d\nAverage FPS: %.1f\nAverage frame ms: %.3f\n1%% Low FPS: %.1f\nP99 frame ms: %.3f\n%s%.3f\n"
                  "Smooth <=16.67ms (60 FPS): %.1f%%\nSmooth <=8.33ms (120 FPS): %.1f%%\nSmooth <=4.17ms (240 FPS): "
                  "%.1f%%\n",
                  countLabel, f.count, f.AverageFps(), f.AverageMs(), f.Low1PercentFps(), f.Percentile99(), worstLabel,
                  f.worstMs, f.SmoothPercent(0), f.SmoothPercent(1), f.SmoothPercent(2));
}

// Uses the same names for both sections: without a prefix "spikes" becomes "Spikes", and with
// "Gameplay" it becomes "Gameplay spikes".
std::string SpikeSection(const stutter::Frames& f, const std::string& of = {})
{
    const std::pair<const char*, int> lines[]{{"spikes", f.spikes},
                                              {"severe spikes >=50ms", f.severe},
                                              {"hard hitches >=100ms", f.hard},
                                              {"spikes with TRUE Physics Backlog", f.withBacklog},
                                              {"CPU-dominant spikes", f.cpuHeavy},
                                              {"GPU-dominant spikes", f.gpuHeavy}};
    std::string text;
    for (const auto& [name, count] : lines) {
        std::string line = of.empty() ? name : of + " " + name;
        // The cast matters because toupper is undefined for negative char values.
        line[0] = char(std::toupper(uint8_t(line[0])));
        text += line + ": " + std::to_string(count) + "\n";
    }
    return text;
}

} // namespace

void VantrelStutterDiagnostic::Awake()
{
    // Taken once, so that the CSV file and the summary of a session carry the same stamp.
    stamp = engine::LocalTime("%Y%m%d_%H%M%S");
    // The first 4.5 seconds after this point count as grace, so starting up is not judged as play.
    graceUntil = Time::Real() + WarmupSeconds + SceneTransitionGraceSeconds;
    sceneName = engine::Scenes::Active().name;
    startMegabytes = engine::platform::MemoryMegabytes();
    engine::Files::Write(Folder + "stutter_events_" + stamp + ".csv", std::string_view());
    // Must be set before the thread starts: WriteLines would otherwise find nothing to do and end,
    // and QueueLine would discard the header. No lock is needed while there is no second thread.
    writing = true;
    writer = std::thread(
        [this, file = engine::Files::FullPath(Folder + "stutter_events_" + stamp + ".csv")] { WriteLines(file); });
    QueueLine(Columns);
    QueueEvent("SESSION_START", System());
    sceneChanged = engine::Scenes::Loaded.Subscribe(this, [this](const engine::Scene& scene) {
        ++sceneChanges;
        // Renewed before the event is queued, so the SCENE row itself is already marked as grace.
        graceUntil = Time::Real() + SceneTransitionGraceSeconds;
        const std::string from = std::exchange(sceneName, scene.name);
        QueueEvent("SCENE", "from=" + from + " to=" + scene.name + " | V438 transitionGrace=2.5s");
    });
    // Any thread may log; the counting is done on this one.
    logListener = engine::AddLogListener([self = engine::Ref(this)](std::string_view text, engine::LogLevel level) {
        if (level == engine::LogLevel::Info) return;
        // The text is copied, cut to 500 characters and put on one line, because the view may not
        // last until the call runs and a line break would spread a CSV row over several lines. The
        // diagnostic may be gone by then as well, hence the test of self.
        engine::RunOnMainThread([self, level, detail = report::OneLine(std::string(text.substr(0, LongestDetail)))] {
            if (self) self->NoteLog(level, detail);
        });
    });
}

// Takes any level but Info, which the listener filters out; that is why the first slot of Types is
// empty. The level is used as an index, so Types must follow the order of the enum.
void VantrelStutterDiagnostic::NoteLog(engine::LogLevel level, const std::string& detail)
{
    ++(level == engine::LogLevel::Warning ? warnings : level == engine::LogLevel::Error ? errors : exceptions);
    constexpr const char* Types[] = {"", "LOG_WARNING", "LOG_ERROR", "LOG_EXCEPTION"};
    QueueEvent(Types[int(level)], detail);
}

// The order of the steps matters: the backlog needs the expected steps, stable gameplay needs the
// grace flag, and the hint comes last because it is derived from the fields filled in before it.
Spike VantrelStutterDiagnostic::Snapshot(float frameMs, int steps) const
{
    // What drawing takes is mostly the card's: the game waits for it there.
    const engine::Engine::Cost cost = engine::Engine::LastCost();
    Spike s{float(Time::Real()), Time::Frame(), frameMs, float(cost.logic), float(cost.drawing), steps};
    s.expectedFixedSteps = stutter::ExpectedFixedSteps(frameMs, Time::FixedStep() * 1000);
    s.physicsBacklog = stutter::IsBacklog(steps, s.expectedFixedSteps);
    s.transitionGrace = Time::Real() < graceUntil;
    s.stableGameplay = !s.transitionGrace && stutter::IsGameplayScene(sceneName);
    s.scene = sceneName;
    s.hint = stutter::CauseHint(s);
    return s;
}

void VantrelStutterDiagnostic::Update()
{
    // Taken and reset before the early return, so that the steps of a skipped frame are not
    // charged to the next one.
    const int steps = std::exchange(fixedSteps, 0);
    const float frameMs = Time::UnscaledDelta() * 1000;
    if (Time::Real() < WarmupSeconds || frameMs <= 1e-4f) return;
    const Spike frame = Snapshot(frameMs, steps);
    session.Add(frameMs);
    if (frame.stableGameplay) gameplay.Add(frameMs);
    maxSteps = std::max(maxSteps, steps);
    multiStepFrames += steps > 1;
    backlogFrames += frame.physicsBacklog;
    gameplayBacklogFrames += frame.physicsBacklog && frame.stableGameplay;
    // Each frame pulls the average 5.5 % of the way towards itself: from 16.67, a frame of 116.67
    // ms moves it to 22.17. This happens before the threshold is worked out, so a spike slightly
    // raises its own.
    averageMs += (frameMs - averageMs) * MovingAverage;

    // The higher limit counts. The absolute one keeps small wobbles at high frame rates from being
    // noted, and the relative one keeps a steadily slow game from reporting each frame.
    const float threshold = std::max(stutter::AbsoluteSpikeMs, stutter::RelativeSpikeMultiplier * averageMs);
    if (frameMs < threshold) return;
    session.AddSpike(frame);
    // Every spike goes to the session and to exactly one of three places: stable gameplay, grace,
    // or elsewhere. One in a gameplay scene during grace counts as grace.
    if (frame.stableGameplay)
        gameplay.AddSpike(frame);
    else
        ++(frame.transitionGrace ? spikesInGrace : spikesElsewhere);
    // The highest limit is tested first, so a frame that passes several gets the gravest name.
    QueueRow(frameMs >= stutter::HardHitchMs     ? "HARD_HITCH"
             : frameMs >= stutter::SevereSpikeMs ? "SEVERE_SPIKE"
                                                 : "SPIKE",
             frame, Format("threshold=%.2fms", threshold));
}

void VantrelStutterDiagnostic::QueueEvent(const char* type, const std::string& detail)
{
    // Passes 0 steps instead of fixedSteps, since those steps belong to the next Update, which
    // counts them.
    QueueRow(type, Snapshot(Time::UnscaledDelta() * 1000, 0), detail);
}

// Builds the row in two numeric parts between quoted texts. The scope and the hint are joined to
// the detail before quoting, so they share the last column.
void VantrelStutterDiagnostic::QueueRow(const std::string& type, const Spike& s, const std::string& detail)
{
    const char* scope = s.transitionGrace ? "TRANSITION_GRACE" : s.stableGameplay ? "GAMEPLAY_STABLE" : "NON_GAMEPLAY";
    const double megabytes = engine::platform::MemoryMegabytes();
    std::string line = Quoted(type) + "," + Quoted(engine::UtcText(engine::UnixMilliseconds()));
    // The FPS column is 0 for a frame of almost no length, which avoids dividing by zero. The
    // three memory columns all receive the same figure.
    line +=
        Format(",%.3f,%lld,%s,%.3f,%.3f,%.1f,%.1f,0.0,0.000,%.1f,%.1f,%.1f,%.3f,%.3f,%d,0,0,0,0,0.00,%.2f,%.2f,%.2f",
               s.sessionSec, static_cast<long long>(s.frame), Quoted(s.scene).c_str(), s.frameMs, averageMs,
               s.frameMs > 1e-4f ? 1000 / s.frameMs : 0, session.AverageFps(), session.SmoothPercent(0),
               session.SmoothPercent(1), session.SmoothPercent(2), s.cpuMs, s.gpuMs, s.fixedSteps, megabytes, megabytes,
               megabytes);
    line += Format(",%d,%.3f,%.5f,0,%d,%d,%d,%d,", hasFocus, Time::Scale(), Time::FixedStep(),
                   engine::Screen::FrameRate(), warnings, errors, exceptions);
    line += Quoted(detail + Format(" | scope=%s | expectedFixed~%d | physicsBacklog=%d | CAUSE_HINT=%s", scope,
                                   s.expectedFixedSteps, s.physicsBacklog, s.hint.c_str()));
    QueueLine(std::move(line));
}

// Once writing has stopped, lines are discarded without being counted; droppedLines counts only
// those refused because the queue is full, which happens when the writer falls far behind. The
// notice is given after the lock is released, so the woken writer need not wait for it.
void VantrelStutterDiagnostic::QueueLine(std::string line)
{
    {
        const std::lock_guard lock(guard);
        if (!writing) return;
        if (queue.size() >= MaxQueuedLines) {
            ++droppedLines;
            return;
        }
        queue.push_back(std::move(line));
    }
    news.notify_one();
}

// Runs on the writer thread. It takes the whole queue under the lock and writes with the lock
// released, so the game waits for no disk. The loop goes on after writing turns false until the
// queue is empty, which gets the last rows into the file.
void VantrelStutterDiagnostic::WriteLines(const std::string& file)
{
    std::ofstream stream(file, std::ios::binary | std::ios::trunc);
    std::unique_lock lock(guard);
    while (writing || !queue.empty()) {
        // The condition is checked before sleeping and after each waking, so neither an early
        // notice nor a false waking does harm.
        news.wait(lock, [this] { return !writing || !queue.empty(); });
        const auto lines = std::exchange(queue, {});
        lock.unlock();
        for (const std::string& line : lines) stream << line << '\n';
        // Hands each batch to the system at once, so little is lost if the game ends abruptly.
        stream.flush();
        lock.lock();
    }
}

void VantrelStutterDiagnostic::OnApplicationFocus(bool focused)
{
    // Set first, so that the FOCUS row already shows the new state.
    hasFocus = focused;
    QueueEvent("FOCUS", focused ? "FOCUS_GAINED" : "FOCUS_LOST");
}

void VantrelStutterDiagnostic::OnApplicationPause(bool paused) { QueueEvent("PAUSE", paused ? "PAUSED" : "RESUMED"); }

std::string VantrelStutterDiagnostic::Summary() const
{
    // Read once, so that the end figure and the difference below agree.
    const double memory = engine::platform::MemoryMegabytes();
    std::string text = "VANTREL GLOBAL - PERFORMANCE / STUTTER DIAGNOSTIC V438\n" + std::string(56, '=') +
                       "\nDate: " + engine::LocalTime("%Y-%m-%d %H:%M:%S") + "\nScene: " + sceneName + "\n";
    text += "\n[FRAME PERFORMANCE - WHOLE SESSION]\n" + FrameSection(session, "Measured frames: ", "Worst frame ms: ");
    text += "\n[GAMEPLAY PERFORMANCE - STABLE GAMEPLAY ONLY]\n" +
            FrameSection(gameplay, "Stable gameplay frames: ", "Worst stable gameplay frame ms: ");
    text += "\n[STUTTER - WHOLE SESSION]\n" + SpikeSection(session);
    text += "\n[STUTTER - STABLE GAMEPLAY ONLY]\n" + SpikeSection(gameplay, "Gameplay");
    text +=
        Format("\n[EXCLUDED FROM GAMEPLAY VERDICT]\nScene changes observed: %d\nSpikes during scene-transition grace: "
               "%d\nSpikes while outside gameplay scenes: %d\nScene transition grace seconds: 2.5\n",
               sceneChanges, spikesInGrace, spikesElsewhere);
    text += Format("\n[PHYSICS]\nFrames with more than one fixed step (often normal): %d\nTRUE Physics backlog frames: "
                   "%d\nTRUE Physics backlog frames during stable gameplay: %d\nMost fixed steps in one frame: "
                   "%d\nFixed step seconds: %.5f\n",
                   multiStepFrames, backlogFrames, gameplayBacklogFrames, maxSteps, Time::FixedStep());
    text += Format("\n[MEMORY / CONSOLE]\nMemory start MB: %.2f\nMemory end MB: %.2f\nMemory delta MB: %.2f\nWarnings: "
                   "%d\nErrors/Asserts: %d\nExceptions: %d\nDropped diagnostic CSV lines: %d\nDropped frame samples "
                   "after cap: %d\n",
                   startMegabytes, memory, memory - startMegabytes, warnings, errors, exceptions, droppedLines,
                   session.dropped);
    text += "\n[LIKELY CAUSE]\n" + stutter::LikelyCause(gameplay, warnings, errors + exceptions) + "\n";
    // This list leaves out the scope, as every spike in it is from stable gameplay; the session's
    // list below needs it.
    text += "\n[TOP WORST STABLE GAMEPLAY SPIKES]\n" +
            SpikeList(gameplay.top, false, "No stable-gameplay spikes captured.");
    text += "\n[TOP WORST WHOLE-SESSION SPIKES - includes loading/home]\n" +
            SpikeList(session.top, true, "No spikes captured.");
    text += "\n[SYSTEM]\n" + System() +
            "\n\nCSV detail file: " + engine::Files::FullPath(Folder + "stutter_events_" + stamp + ".csv") +
            "\nSummary file: " + engine::Files::FullPath(Folder + "stutter_summary_" + stamp + ".txt") + "\n";
    return text;
}

// Both quitting and destruction lead here, and the flag lets only the first call through: a second
// join would throw. The sources of new rows are shut off first, and SESSION_END is queued while
// lines are still accepted.
void VantrelStutterDiagnostic::FinishSession()
{
    if (std::exchange(finished, true)) return;
    sceneChanged.End();
    engine::RemoveLogListener(logListener);
    const std::string summary = Summary();
    QueueEvent("SESSION_END", "Session finished");
    engine::Files::Write(Folder + "stutter_summary_" + stamp + ".txt", summary);
    engine::Files::Write(Folder + "LAST_STUTTER_REPORT.txt", summary);
    {
        // Changed under the lock, or the writer could miss it between testing its condition and
        // falling asleep, and the join would wait forever.
        const std::lock_guard lock(guard);
        writing = false;
    }
    news.notify_one();
    // Waits until the remaining rows are written. The thread uses this object's members, so it has
    // to end before they are destroyed.
    writer.join();
}
