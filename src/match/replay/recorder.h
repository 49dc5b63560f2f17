#pragma once

#include "match/replay/tape.h"

// Watches a match for its replay: what stands on the table, every sound of the balls, and where balls touch.
class VRXReplayTvV23Recorder final : public engine::Component {
public:
    static constexpr int Order = 31001;         // the balls look as they are about to be drawn
    static constexpr size_t MostFrames = 18000; // and those of the running stroke

    explicit VRXReplayTvV23Recorder(GameRebuildBootstrap& match) : match(match) {}
    void Start() override;
    void LateUpdate() override;

    void CaptureShotStartV34(); // when the cue is let go, before the ball moves
    void CapturePocketCoverV38(const Ref<SpriteRenderer>& cover, const std::shared_ptr<Sprite>& picture);
    void Keep(const std::shared_ptr<Sprite>& picture); // for as long as the tape may show it
    void RecordContactV42(const PrototypeBall& ball);
    void RecordSoundV40(const Ref<engine::AudioClip>& clip, float volume, float offset);

    void FinalizeReplayTvRecordingV23(); // the match is over
    bool HasReplayDataV23() const { return isOver && tape->frames.size() > 3; }
    std::shared_ptr<VRXReplayTapeV30> Tape() const { return HasReplayDataV23() ? tape : nullptr; }

private:
    void AddTrack(const Ref<engine::Renderer>& source, int ball, bool isCue);
    void CaptureFrame(float time);
    bool IsRecording() const { return !isComplete && !sources.empty(); }
    void ForgetOldestStroke();
    bool IsShotActive() const;
    float Now() const; // when the next picture will be seen, in seconds since the recording began
    void DescribeMatch();

    GameRebuildBootstrap& match;
    std::vector<Ref<engine::Renderer>> sources; // of the tracks
    std::shared_ptr<VRXReplayTapeV30> tape = std::make_shared<VRXReplayTapeV30>();
    float lastPictureAt = 0, nextCaptureAt = 0;
    bool isOver = false, isComplete = false;
};
