#include "match/replay/cutter.h"

#include "match/presentation/ball_visual.h"

#include <algorithm>

namespace {

constexpr float IdleTurnSeconds = 1.4f;
constexpr float CueTouchesAfter = 0.15f, BallMovesAfter = 0.2f;
constexpr float SlowBall = 0.8f, SlowTailRate = 1.5f; // diameters a second
constexpr float LongestGap = 1; // while the server's word on the last stroke is awaited, nothing is recorded
constexpr float SameTime = 0.0001f;

} // namespace

void ReplayCutter::Cut()
{
    bool inStroke = false;
    for (size_t i = 0; i < tape.frames.size();) {
        Frame& frame = tape.frames[i];
        if (!inStroke && !frame.shotActive) {
            i = PassWaiting(i);
            continue;
        }
        const float recordedAt = frame.time;
        if (!inStroke || frame.startsShot)
            BeginStroke(frame);
        else
            ContinueStroke(frame);
        HideCue(frame);
        lastRecordedAt = recordedAt;
        inStroke = frame.shotActive;
        kept.push_back(std::move(frame));
        ++i;
    }
    tape.frames = std::move(kept);
    RemapSoundsV40();
}

// Up to the next stroke or turn. A turn that ends where a stroke was played before is that stroke's end.
size_t ReplayCutter::PassWaiting(size_t from)
{
    const Frame& first = tape.frames[from];
    const auto next = std::find_if(tape.frames.begin() + std::ptrdiff_t(from), tape.frames.end(),
                                   [&](const Frame& f) { return f.shotActive || f.localTurn != first.localTurn; });
    if (next != tape.frames.end() && next->localTurn != first.localTurn && lastShooterIsLocal != first.localTurn)
        AddIdleTurn(first);
    return size_t(next - tape.frames.begin());
}

void ReplayCutter::AddIdleTurn(const Frame& frame)
{
    Frame notice = frame;
    HideCue(notice);
    notice.idleTurnEnded = true;
    notice.cutBefore = !kept.empty();
    notice.time = End();
    tape.idleTurns.push_back({notice.time, notice.time + IdleTurnSeconds, frame.localTurn});
    kept.push_back(notice);
    notice.cutBefore = false;
    notice.time += IdleTurnSeconds;
    kept.push_back(std::move(notice));
    lastShooterIsLocal.reset();
}

// The cue at rest, the cue at the ball, and then the ball on its way.
void ReplayCutter::BeginStroke(Frame& frame)
{
    const float recordedAt = frame.time, start = End();
    const bool hasCue = std::any_of(tape.tracks.begin(), tape.tracks.end(), [&](const VRXReplayTrackV30& track) {
        return track.isCue && frame.samples[size_t(&track - tape.tracks.data())].sprite;
    });
    lastShooterIsLocal = frame.localTurn;
    tape.strokes.push_back({start, frame.localTurn});
    frame.time = start;
    frame.cutBefore = !kept.empty();
    if (hasCue) {
        kept.push_back(CueStrokeFrameV36(frame, start, false));
        kept.push_back(CueStrokeFrameV36(frame, start + CueTouchesAfter, true));
        frame.cutBefore = false;
        frame.time += BallMovesAfter;
    }
    spans.push_back({recordedAt, recordedAt, frame.time, frame.time});
}

void ReplayCutter::ContinueStroke(Frame& frame)
{
    const Frame& before = kept.back();
    const float recordedAt = frame.time, seconds = std::clamp(recordedAt - lastRecordedAt, 0.0f, LongestGap);
    const float rate = SlowTailRateV38(before, frame, seconds) * VRXReplayTapeV30::ReplaySpeedV36;
    frame.time = before.time + seconds / rate;
    spans.push_back({lastRecordedAt, recordedAt, before.time, frame.time});
}

ReplayCutter::Frame ReplayCutter::CueStrokeFrameV36(const Frame& source, float time, bool touches) const
{
    Frame frame = source;
    frame.time = time;
    frame.cutBefore = source.cutBefore && !touches;
    for (size_t i = 0; i < frame.samples.size(); ++i) {
        if (!tape.tracks[i].isCue) continue;
        frame.samples[i].visible = bool(frame.samples[i].sprite);
        if (touches) frame.samples[i].position += Vec3(source.cueToBall, 0);
    }
    return frame;
}

void ReplayCutter::HideCue(Frame& frame) const
{
    for (size_t i = 0; i < frame.samples.size(); ++i)
        if (tape.tracks[i].isCue) frame.samples[i].visible = false;
}

// Balls that only just roll are hurried along, unless one is dropping.
float ReplayCutter::SlowTailRateV38(const Frame& before, const Frame& after, float seconds) const
{
    float fastest = -1;
    for (size_t i = 0; i < tape.tracks.size(); ++i) {
        const auto &a = before.samples[i], &b = after.samples[i];
        if (!tape.tracks[i].mesh) continue;
        const auto drops = [](const auto& sample) {
            return sample.visible && sample.sortingOrder == BallVisual::UnderClothOrder;
        };
        if (drops(a) || drops(b)) return 1;
        if (!a.visible || !b.visible || seconds <= 0) continue;
        fastest = std::max(fastest, glm::length(Vec2(b.position - a.position)) / (a.scale.x * seconds));
    }
    return fastest >= 0 && fastest < SlowBall ? SlowTailRate : 1;
}

// Sounds follow the pictures that they belong to; those from time that was cut away go with it.
void ReplayCutter::RemapSoundsV40()
{
    size_t at = 0;
    std::erase_if(tape.sounds, [&](VRXReplaySoundV40& sound) {
        while (at < spans.size() && sound.time > spans[at].to + SameTime) ++at;
        if (at == spans.size() || sound.time < spans[at].from - SameTime) return true;
        const Span& span = spans[at];
        sound.time = engine::Lerp(span.replayFrom, span.replayTo, engine::InverseLerp(span.from, span.to, sound.time));
        return false;
    });
}
