#pragma once

#include "match/replay/controls.h"
#include "match/replay/panels.h"
#include "match/replay/stage.h"
#include "match/replay/voices.h"

#include <optional>

// Shows the last match again, over the whole screen: two cards first, then stroke after stroke, and its figures at the
// end.
class VRXReplayTvPlayerV30 final : public engine::Component {
public:
    static void Open(const std::shared_ptr<VRXReplayTapeV30>& tape);
    explicit VRXReplayTvPlayerV30(std::shared_ptr<const VRXReplayTapeV30> tape) : tape(std::move(tape)) {}
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

    void OnPill(); // play or pause, and again from the start
    void Jump(float seconds);
    void OnSound();
    void OnEnlarge();
    void SeekBeginV30(float fraction);
    void SeekMoveV30(float fraction);
    void SeekEndV30(float fraction);
    void OnSaveVideoV35();   // or stop saving
    static bool IsFilming(); // whatever lies over the replay would be in the film
    void Close();

private:
    engine::Routine SaveVideo();
    void HandleKeys();
    void Advance(float seconds);
    void GoTo(float time); // silences what sounded
    void StopAtEnd();
    void LayOut();
    void Show();

    const std::shared_ptr<const VRXReplayTapeV30> tape;
    Ref<ui::Canvas> canvas;
    Ref<ui::RawImage> view;
    std::optional<ReplayStage> stage;
    std::optional<ReplayVoices> voices;
    std::optional<ReplayPanels> panels;
    std::optional<ReplayControls> controls;

    float clock = 0, introLeft = 1.6f;
    float endedAt = -1; // in real time; -1: not at the end
    bool playing = false, dragging = false, resumeAfterDrag = false, zoomed = false;
    Vec2 laidOutFor{0, 0}; // in pixels: a larger window of the same shape needs a finer picture
    engine::RoutineHandle saving;
    Ref<engine::Camera> covered; // what lies below is not drawn meanwhile
    uint32_t coveredLayers = 0;
};
