#pragma once

#include "engine/graphics/camera.h"
#include "match/replay/tape.h"

// The recorded table, built once more behind the backs of all other cameras and seen by one of its own.
class ReplayStage {
public:
    ReplayStage(const VRXReplayTapeV30& tape, Ref<Object> parent);
    ~ReplayStage();
    ReplayStage(const ReplayStage&) = delete;

    void Show(const VRXReplayTapeV30::Moment& moment);
    // A picture of that many units, with the table so high at its lower edge.
    void Frame(Vec2 view, float tableHeight, float pixelsPerUnit);
    Ref<Texture> Picture() const { return target->Picture(); }

private:
    const VRXReplayTapeV30& tape;
    Ref<Object> root;
    std::vector<Ref<engine::Renderer>> visuals; // of the tracks
    Ref<SpriteRenderer> room;
    Ref<engine::Camera> camera;
    Ref<engine::RenderTarget> target;
};
