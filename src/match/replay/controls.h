#pragma once

#include "engine/ui/widgets.h"
#include "match/replay/tape.h"

class VRXReplayTvPlayerV30;

// The timeline, in the colour of whose strokes it holds, and the bar of buttons below it.
class ReplayControls {
public:
    ReplayControls(VRXReplayTvPlayerV30& player, const VRXReplayTapeV30& tape, Ref<Object> screen);

    static constexpr const char* Idle = "R E P L A Y   T V   -   1.2x";

    void LayOut(float width);
    void Show(float clock, const char* pillGlyph);
    void ShowMuted(bool muted);
    void ShowEnlarged(bool enlarged);
    void ShowSaving(bool saving);
    void SetStatus(std::string_view text) { status->SetValue(text); }
    std::vector<Rect> SavingTexts() const; // on the screen

private:
    void BuildTimeline(Ref<Object> screen);
    void BuildBar(Ref<Object> screen);
    void BuildSaveButton();

    VRXReplayTvPlayerV30& player;
    const VRXReplayTapeV30& tape;
    Ref<Object> played, thumb, leftGroup, rightGroup, middle;
    Ref<ui::Image> pillGlyph, soundGlyph, zoomGlyph;
    Ref<ui::Text> time, saveLabel, status;
};
