#include "match/replay/controls.h"

#include "engine/storage/assets.h"
#include "engine/ui/build.h"
#include "engine/ui/painter.h"
#include "kit/button.h"
#include "match/replay/panels.h"
#include "match/replay/player.h"

#include <algorithm>
#include <cstdio>

using engine::Anchor;
using ui::Image;

namespace {

const std::string& Art = ReplayPanels::Art;
constexpr float Bar = ReplayPanels::BarHeight, Line = ReplayPanels::TimelineHeight;
constexpr float ThumbSize = 30, ButtonY = -1, LeftEnd = 476, RightEnd = 350,
                FullWidth = 1100; // from there on nothing shrinks
constexpr float Margin = 3; // over and under the texts in the bar's middle: a film keeps them, and none of the timeline
constexpr ui::Fill StatusPlace{0, 0, 0, 49}, SavingPlace{0, 39, 0, 0};
constexpr Color OwnStrokes = Color::Hex(0xf6f6f6), OtherStrokes = Color::Hex(0xb2b2b2);

// A press on the timeline leads there, and a finger drags the replay along.
class VRXReplaySeekV30 final : public engine::Component, public ui::PointerTarget {
public:
    VRXReplaySeekV30(VRXReplayTvPlayerV30& player, Ref<Object> track) : player(player), track(track) {}
    bool TakesDrag() const override { return true; }
    void PointerDown(const ui::PointerEvent& e) override { player.SeekBeginV30(Fraction(e)); }
    void Drag(const ui::PointerEvent& e) override { player.SeekMoveV30(Fraction(e)); }
    void PointerUp(const ui::PointerEvent& e) override { player.SeekEndV30(Fraction(e)); }

private:
    float Fraction(const ui::PointerEvent& e) const
    {
        const Rect rect = track->transform.LocalRect();
        return engine::Clamp01((ui::ScreenToLocal(*track, e.position).x - rect.x) / std::max(rect.w, 1.0f));
    }
    VRXReplayTvPlayerV30& player;
    Ref<Object> track;
};

ui::Between Span(float from, float to) { return {{from, 0}, {to, 1}}; }

std::string Clock(float seconds)
{
    char text[16];
    std::snprintf(text, sizeof text, "%02d:%02d", int(seconds) / 60, int(seconds) % 60);
    return text;
}

void SetGlyph(const Ref<Image>& image, const std::string& name)
{
    image->sprite = engine::Assets::Sprite(Art + "Glyph" + name);
}

// A button of the bar, `x` from the middle of its group's edge.
Ref<Image> AddButton(Ref<Object> group, const char* name, const char* art, const char* glyph, float x, Vec2 size,
                     float glyphSize, std::function<void()> click)
{
    const auto made =
        ui::Build(group, {name,
                          ui::Press{Art + art, "", std::move(click)},
                          ui::Centre{x, ButtonY, size.x, size.y},
                          {{"Glyph", ui::Picture{Art + "Glyph" + glyph}, ui::Centre{0, 0, glyphSize, glyphSize}}}});
    kit::AddClickSound(*made);
    return made->Child(0)->Get<Image>();
}

} // namespace

ReplayControls::ReplayControls(VRXReplayTvPlayerV30& player, const VRXReplayTapeV30& tape, Ref<Object> screen)
    : player(player), tape(tape)
{
    BuildTimeline(screen);
    BuildBar(screen);
}

void ReplayControls::BuildTimeline(Ref<Object> screen)
{
    const auto line = ui::Build(
        screen, {"Replay timeline", ui::Box{OwnStrokes}, ui::Exactly{{0, 0}, {1, 0}, {0.5f, 0}, {0, Bar}, {0, Line}}});
    const auto add = [&](const char* name, Color color, float from, float to) {
        ui::Build(line, {name, ui::Box{color}, Span(from / tape.duration, to / tape.duration)});
    };
    for (size_t i = 0; i < tape.strokes.size(); ++i)
        if (!tape.strokes[i].isLocal)
            add("Opponent shot", OtherStrokes, tape.strokes[i].time,
                i + 1 < tape.strokes.size() ? tape.strokes[i + 1].time : tape.duration);
    for (const auto& turn : tape.idleTurns)
        add("Turn without shot", turn.isLocal ? OwnStrokes : OtherStrokes, turn.start, turn.end);
    played = ui::Build(line, {"Played (yellow)", ui::Picture{Art + "TimelineFill"}, Span(0, 0)});
    for (size_t i = 1; i < tape.strokes.size(); ++i) {
        const float at = tape.strokes[i].time / tape.duration;
        ui::Build(line, {"Shot boundary", ui::Box{{0, 0, 0, 0.42f}},
                         ui::Exactly{{at, 0}, {at, 1}, {0.5f, 0.5f}, {0, 0}, {2, 0}}});
    }
    thumb = ui::Build(line, {"8-ball thumb", ui::Picture{Art + "ThumbBall"}, ui::Centre{0, 0, ThumbSize, ThumbSize}});
    ui::Build(line, {"Seek area", ui::Box{engine::Clear, ui::Touchable}, ui::Fill{0, -10, 0, -14}})
        ->Add<VRXReplaySeekV30>(player, line);
}

void ReplayControls::BuildBar(Ref<Object> screen)
{
    const auto bar = ui::Build(screen, {"Replay control bar", ui::Picture{.path = Art + "ControlBar", .isTarget = true},
                                        ui::Exactly{{0, 0}, {1, 0}, {0.5f, 0}, {0, 0}, {0, Bar}}});
    const auto group = [&](const char* name, float edge) {
        return ui::Build(bar,
                         {name, ui::Empty{}, ui::Exactly{{edge, 0.5f}, {edge, 0.5f}, {0.5f, 0.5f}, {0, 0}, {0, 0}}});
    };
    leftGroup = group("Left buttons", 0);
    rightGroup = group("Right buttons", 1);
    pillGlyph =
        AddButton(leftGroup, "Play pause", "PillButton", "Play", 78.5f, {103, 53}, 32, [this] { player.OnPill(); });
    soundGlyph =
        AddButton(leftGroup, "Sound", "CircleButton", "Sound", 201, {52, 52}, 34, [this] { player.OnSound(); });
    zoomGlyph = AddButton(rightGroup, "Enlarge table", "CircleButton", "Exit", -122, {52, 52}, 34,
                          [this] { player.OnEnlarge(); });
    AddButton(rightGroup, "Close replay", "CircleButton", "Close", -54, {52, 52}, 30, [this] { player.Close(); });
    BuildSaveButton();
    time = ui::Build(leftGroup,
                     {"Time", ui::Label{"", 29, ui::Bold, {}, Anchor::MiddleLeft}, ui::Centre{362, ButtonY, 200, 44}})
               ->Get<ui::Text>();

    middle = ui::Build(bar, {"Middle", ui::Empty{}, ui::Fill{}});
    const auto made = ui::Build(
        middle, {{"VANTREL GLOBAL branding",
                  ui::Label{"<color=#FFD16A>VANTREL</color> GLOBAL",
                            30,
                            false,
                            {},
                            Anchor::MiddleCenter,
                            engine::Font::Get("VRXMobileApkTour16V355052/RobotoCondensed-Regular"),
                            12},
                  ui::Fill{0, 20, 0, 0}},
                 {"Replay video status", ui::Label{Idle, 17, false, Color::Hex(0xaed2f4)}.ShrinksTo(8), StatusPlace}});
    status = made[1]->Get<ui::Text>();
}

void ReplayControls::BuildSaveButton()
{
    const auto button = ui::Build(rightGroup, {"Save replay video",
                                               ui::Press{Art + "PillButton", "", [this] { player.OnSaveVideoV35(); }},
                                               ui::Centre{-254, ButtonY, 166, 48}});
    kit::AddClickSound(*button);
    const auto part = [&](const char* name, Color color, float x, float y, float w, float h, float turn) {
        const auto made =
            ui::Build(button, {name, ui::Box{color}, ui::Exactly{{0, 0.5f}, {0, 0.5f}, {0.5f, 0.5f}, {x, y}, {w, h}}});
        made->transform.SetLocalRotation(engine::TurnZ(turn));
    };
    part("Download stem", engine::White, 23, 5, 3, 15, 0);
    part("Download arrow", engine::White, 26, -1, 3, 10, -45);
    part("Download arrow", engine::White, 20, -1, 3, 10, 45);
    part("Download tray", Color::Hex(0xffd16a), 23, -9, 19, 3, 0);
    saveLabel = ui::Build(button, {"Save video label", ui::Label{"SAVE VIDEO", 18, ui::Bold}.ShrinksTo(9),
                                   ui::Fill{36, 0, 10, 0}})
                    ->Get<ui::Text>();
}

void ReplayControls::LayOut(float width)
{
    const float scale = std::min(width / FullWidth, 1.0f);
    leftGroup->transform.SetLocalScale(scale);
    rightGroup->transform.SetLocalScale(scale);
    ui::Put(*middle, ui::Fill{LeftEnd * scale, Margin, RightEnd * scale, Margin});
}

void ReplayControls::Show(float clock, const char* glyph)
{
    const float at = clock / tape.duration;
    ui::Put(*played, Span(0, at));
    thumb->transform.SetAnchors({at, 0.5f});
    thumb->transform.SetAnchoredPosition({ThumbSize * (0.5f - at), 0}); // all of it at both ends
    SetGlyph(pillGlyph, glyph);
    time->SetValue("<color=#FFC21A>" + Clock(clock) + "</color> / " + Clock(tape.duration));
}

// How far it is stands higher meanwhile: whoever is called elsewhere reads that at the lower edge.
void ReplayControls::ShowSaving(bool saving)
{
    saveLabel->SetValue(saving ? "CANCEL" : "SAVE VIDEO");
    middle->Child(0)->SetActive(!saving);
    ui::Put(status->Owner(), saving ? SavingPlace : StatusPlace);
}

std::vector<Rect> ReplayControls::SavingTexts() const
{
    return {ui::ScreenBox(saveLabel->Owner()), ui::ScreenBox(*middle)};
}

void ReplayControls::ShowMuted(bool muted) { SetGlyph(soundGlyph, muted ? "Mute" : "Sound"); }
void ReplayControls::ShowEnlarged(bool enlarged) { SetGlyph(zoomGlyph, enlarged ? "Shrink" : "Exit"); }
