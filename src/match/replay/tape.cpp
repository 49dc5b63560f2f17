#include "match/replay/tape.h"

#include "match/replay/cutter.h"

namespace {

constexpr float ClosestFrames = 0.0001f;

VRXReplayFrameV30 Between(const VRXReplayFrameV30& before, const VRXReplayFrameV30& after, float time)
{
    VRXReplayFrameV30 frame;
    frame.time = time;
    frame.shotActive = before.shotActive || after.shotActive;
    frame.localTurn = before.localTurn;
    frame.score = before.score;
    const float fraction = (time - before.time) / (after.time - before.time);
    for (size_t i = 0; i < before.samples.size(); ++i)
        frame.samples.push_back(before.samples[i].Toward(after.samples[i], fraction));
    return frame;
}

} // namespace

VRXReplaySampleV30 VRXReplaySampleV30::Toward(const VRXReplaySampleV30& next, float fraction) const
{
    VRXReplaySampleV30 result = *this;
    if (!next.visible || fraction <= 0) return result;
    result.position = engine::Lerp(position, next.position, fraction);
    result.rotation = glm::slerp(rotation, next.rotation, fraction);
    result.scale = engine::Lerp(scale, next.scale, fraction);
    result.color = ToBytes(engine::Lerp(FromBytes(color), FromBytes(next.color), fraction));
    return result;
}

// Between two frames a fast ball would cut the corner that it takes at a cushion or another ball. So there is a frame
// for each contact, with the ball where it touched.
void VRXReplayTapeV30::RestoreContactsV42()
{
    std::vector<VRXReplayFrameV30> made;
    for (const Contact& contact : contacts) {
        const auto after = std::partition_point(frames.begin(), frames.end(),
                                                [&](const auto& frame) { return frame.time <= contact.time; });
        if (after == frames.begin() || after == frames.end()) continue;
        const VRXReplayFrameV30& before = *(after - 1);
        if (after->time - before.time < 3 * ClosestFrames) continue;
        const float time = std::clamp(contact.time, before.time + ClosestFrames, after->time - ClosestFrames);
        if (made.empty() || made.back().time != time) made.push_back(Between(before, *after, time));

        auto& samples = made.back().samples;
        Vec2 shift{0, 0}; // of the ball, and of its shadows with it
        for (size_t i = 0; i < samples.size(); ++i)
            if (tracks[i].ball == contact.ball && tracks[i].mesh) shift = contact.center - Vec2(samples[i].position);
        for (size_t i = 0; i < samples.size(); ++i)
            if (tracks[i].ball == contact.ball) samples[i].position += Vec3(shift, 0);
    }
    contacts = {};
    const auto recorded = std::ptrdiff_t(frames.size());
    std::move(made.begin(), made.end(), std::back_inserter(frames));
    std::inplace_merge(frames.begin(), frames.begin() + recorded, frames.end(),
                       [](const auto& a, const auto& b) { return a.time < b.time; });
}

void VRXReplayTapeV30::Finish()
{
    if (duration > 0) return;
    RestoreContactsV42();
    ReplayCutter(*this).Cut();
    duration = frames.empty() ? 0 : frames.back().time;
}

VRXReplayTapeV30::Moment VRXReplayTapeV30::At(float time) const
{
    const auto after =
        std::partition_point(frames.begin(), frames.end(), [&](const auto& frame) { return frame.time <= time; });
    const auto& frame = after == frames.begin() ? *after : *(after - 1);
    if (after == frames.end() || after == frames.begin() || after->cutBefore) return {frame, frame, 0};
    return {frame, *after, (time - frame.time) / (after->time - frame.time)};
}
