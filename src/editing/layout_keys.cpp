/*
 * Turns keys, wheel and right button into changes of the chosen element. Update runs once the
 * elements are collected: it handles the right button, then values, wheel and keys, and leaves the
 * keys out while somebody types. Changes to place, size and turn call Remember first and then go
 * through MoveBy, ScaleBy or TurnBy, so that undo finds the earlier state.
 */
#include "editing/layout_editing.h"

#include "editing/keys.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/input/signs.h"

#include <algorithm>

// What keys, wheel and right button do to the chosen element.

using engine::Input;
using engine::Key;
using engine::Signs;

namespace {

constexpr float WheelFactor = 1.05f, WheelTurn = 3, WheelView = 70, TurnStep = 2.5f;
// Smaller is not the exact reverse of larger: 1.04 times 0.96 leaves 0.9984.
constexpr std::pair<Key, Vec2> SizeKeys[]{
    {Key::X, {1.04f, 1}}, {Key::Z, {0.96f, 1}}, {Key::V, {1, 1.04f}}, {Key::C, {1, 0.96f}}};
constexpr std::pair<char, float> SizeSigns[]{{'=', 1.04f}, {'-', 0.96f}};

float WentDown(Key key) { return float(Input::WentDown(key)); }

} // namespace

float LayoutEditing::ArrowStep(bool isFar) const
{
    // Steps grow with the screen: at a height of 2160 an arrow moves 2 pixels, or 20 with Shift.
    return float(engine::Screen::Height()) / 1080 * (isFar ? 10.0f : 1.0f);
}

void LayoutEditing::HandleKeys()
{
    // Asked first and left at once, since Z without Ctrl makes the element narrower.
    if (Input::CtrlIsHeld()) {
        if (Input::WentDown(Key::Z)) GoBack(undo, redo);
        if (Input::WentDown(Key::Y)) GoBack(redo, undo);
        return;
    }
    if (!Selected()) return;
    // Stands before the test for a lock, or a locked element could not be unlocked by key.
    if (Input::WentDown(Key::L)) return ToggleLock();
    if (HasLayers(*Selected())) {
        if (Signs::WentDown(']')) MoveLayer(*Selected(), Layer::Up);
        if (Signs::WentDown('[')) MoveLayer(*Selected(), Layer::Down);
    }
    if (IsLocked(*Selected())) return;
    // Opposite keys cancel out, and two arrows in the same frame make one slanting move and one
    // step of undo.
    const Vec2 by(WentDown(Key::Right) - WentDown(Key::Left), WentDown(Key::Up) - WentDown(Key::Down));
    if (by != Vec2(0, 0)) {
        Remember();
        MoveBy(by * ArrowStep(Input::ShiftIsHeld()));
    }
    if (OnlyMoves()) return;
    if (const float turns = WentDown(Key::E) - WentDown(Key::Q); turns != 0) {
        Remember();
        TurnBy(turns * TurnStep);
    }
    Vec2 times{1, 1};
    // Factors of keys pressed together are multiplied, so X and V in one frame size both
    // directions in one step.
    for (const auto& [key, by] : SizeKeys)
        if (Input::WentDown(key)) times *= by;
    for (const auto& [sign, by] : SizeSigns)
        if (Signs::WentDown(sign)) times *= by;
    if (times != Vec2(1, 1)) {
        Remember();
        ScaleBy(times);
    }
    if (auto look = LookOf(*Selected()); look && Input::WentDown(Key::H)) {
        look->isHidden = !look->isHidden;
        // Wear remembers by itself, so no Remember is needed here.
        Wear(*look);
    }
}

void LayoutEditing::HandleWheel()
{
    const float notches = Input::Wheel().y;
    if (notches == 0 || !IsMouseOverGame()) return;
    if (!Selected() || OnlyMoves()) return MoveView({0, notches * WheelView});
    if (IsLocked(*Selected())) return;
    Remember();
    // A turn counts the notches, 2 of them making 6 degrees. Sizing below looks at their direction
    // alone.
    if (Signs::AltIsHeld()) return TurnBy(notches * WheelTurn);
    const float times = notches > 0 ? WheelFactor : 1 / WheelFactor;
    if (Input::CtrlIsHeld()) return ScaleBy({times, 1});
    // Shift holds the width, so the height alone changes; without it both do.
    ScaleBy({Input::ShiftIsHeld() ? 1 : times, times});
}

void LayoutEditing::Update()
{
    // The screen has closed under the author's hands, and its work is saved.
    const auto isGone = [](const LayoutElement& element) { return !element.object; };
    // An empty list has to be excluded, because all_of is true for it and would close an editor
    // that has no elements.
    if (!elements.empty() && std::ranges::all_of(elements, isGone)) return AuthorKeys::CloseEditor();
    if (Input::RightButtonWentDown() && IsMouseOverGame() && !OnlyMoves() &&
        (HoldsChosen(MouseInGame()) || PickAt(MouseInGame())))
        OpenMenu(OnPage(MouseInGame()));
    if (!Selected()) nextTo = NextTo::None; // such as on another page
    FollowValues();
    HandleWheel();
    if (!Input::SomebodyTypes()) HandleKeys();
}

EditorFrame::Keys LayoutEditing::OwnKeys() const
{
    // These are hints for display; HandleKeys and HandleWheel do the work, so a key that changes
    // there has to change here.
    if (OnlyMoves()) return {{"Arrows", "move, Shift further"}, {"L", "lock"}, {"Ctrl Z", "undo"}};
    Keys keys{
        {"Arrows", "move, Shift further"}, {"Wheel", "size, Ctrl width, Shift height, Alt turn"}, {"Q E", "turn"}};
    if (Selected() && HasLayers(*Selected())) keys.push_back({"[ ]", "layer"});
    keys.insert(keys.end(), {{"Right button", "menu"}, {"L", "lock"}, {"H", "hide"}, {"Ctrl Z Y", "undo, redo"}});
    return keys;
}
