#pragma once

#include "match/core/match_types.h"

// The controls at the screen's edges. Pro: power bar with its sliding cue and spin button at the left, fine-aim wheel
// at the right, and the large spin face that the button opens. Precise: a spin disc at the lower right. This is their
// look and their places; `ShotInput` works them.
class ShotControls final : public engine::Component {
public:
    static constexpr int Order = 20002;

    explicit ShotControls(GameRebuildBootstrap& match) : match(match) {}
    void Awake() override;
    void Update() override;
    void OnGui() override;

    // Places in GUI pixels, y down.
    static float UnitPixels(); // a design unit of 1250 across a 20:9 screen
    Rect PowerBar() const;
    Rect SpinButton() const;
    Rect SpinFace() const;
    Rect Wheel() const;
    Rect SpinDisc() const;
    bool HitsSpinDisc(Vec2 screen) const;
    bool Hits(const Rect& rect, Vec2 screen) const; // `screen`: y up
    static float PowerFromDrag(Vec2 start, Vec2 now, float most);

    bool spinFaceOpen = false, spinFaceHeld = false;
    float wheelScroll = 0; // design units

private:
    Rect PlaceAtBar(const Rect& place) const;
    void DrawPowerBar() const;
    void DrawSpin(const Rect& rect, Ref<Texture> face, float reach, float dotShare) const;
    void DrawSpinFace(const Rect& rect, float alpha) const;
    void DrawWheel() const;

    GameRebuildBootstrap& match;
    float shown = 0;     // they fade as turns come and go
    float veiled = 0;    // 1: a window has darkened all that lies beside it
    Vec2 barMoved{0, 0}; // by authors
    Ref<Texture> bar, activePower, darkPower, cue, spin, largeSpin, dot, arrows, wheelFrame, wheelStrip, wheelBacking;
};
