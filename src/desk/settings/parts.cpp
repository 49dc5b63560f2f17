/*
 * Makes the shared pieces of the desk's settings: a framed panel with title and cross, a tail that
 * points out of it, captioned rows, and keys of which the current one is lit. The builders return
 * the objects they make, and callers fill them using offsets from the upper left corner. Choices
 * stores no selection: it keeps a question beside each key and asks it again on Refresh, so the
 * settings themselves stay the one source of truth.
 */
#include "desk/settings/parts.h"

#include "device/visual_settings.h"
#include "engine/data/text.h"
#include "kit/button.h"
#include "languages/reading_order.h"

using engine::Anchor;
using engine::Color;
using ui::TopLeft;
using Visuals = PoolRuntimeVisualSettingsV1044;

namespace desk_settings {

namespace {

constexpr Color Line{0.61f, 0.77f, 0.97f, 0.35f};

const kit::Look Panel{26,
                      {{0, Color::Hex(0x1f4180)}, {0.5f, Color::Hex(0x142d5c)}, {1, Color::Hex(0x0d1d3d)}},
                      Color::Hex(0x8fbcf4).WithAlpha(0.45f),
                      1.5f};
const kit::Look Row{
    13, {{0, Color::Hex(0x0a1730, 0.8f)}, {1, Color::Hex(0x0e2142, 0.8f)}}, Color::Hex(0x8fbdf7).WithAlpha(0.2f), 1.2f};
const kit::Look Chosen{10,
                       {{0, Color::Hex(0x7cbb32)}, {0.5f, Color::Hex(0x409306)}, {1, Color::Hex(0x187501)}},
                       Color::Hex(0x0b3a02).WithAlpha(0.6f),
                       1.2f};
const kit::Look Other{10,
                      {{0, Color::Hex(0x2c4470)}, {0.5f, Color::Hex(0x1c3056)}, {1, Color::Hex(0x14233f)}},
                      Color::Hex(0x6e8cc0).WithAlpha(0.5f),
                      1.2f};

} // namespace

Ref<Object> AddPanel(Ref<Object> parent, const std::string& name, const std::string& title, float letters,
                     const ui::Centre& place, std::function<void()> close)
{
    const auto panel = ui::Build(parent, {name, ui::Box{{}, ui::Touchable}, place});
    kit::Dress(*panel, Panel);
    // The title leaves 80 free on both sides so that it stays centred and clear of the cross. In a
    // panel 720 wide it gets 560, and the cross runs from 656 to 704. Long titles shrink to half
    // their letters at most.
    ui::Build(panel, {{"TITLE", ui::Label{title, letters, ui::Bold}.ShrinksTo(int(letters / 2)),
                       TopLeft{80, 16, place.w - 160, 52}},
                      {"LINE", ui::Box{Line}, TopLeft{30, 70, place.w - 60, 1.5f}},
                      {"CLOSE", kit::Cross(std::move(close)), TopLeft{place.w - 64, 16, 48, 48}}});
    return panel;
}

void AddTail(Ref<Object> panel, engine::Vec2 to)
{
    constexpr float HalfWidth = 16, Length = 15, Behind = 1.5f, Corner = 42; // behind the panel's line
    const engine::Vec2 half = panel->transform.SizeDelta() / 2.0f - Behind;
    // A target beyond the panel's sides gets the tail on that side; otherwise it goes on the top
    // or the foot.
    const bool isBeside = std::abs(to.x) > half.x;
    // For a panel of 720 by 650 and the default target, half is 358.5 by 323.5, so the tail sits
    // at 272, -323.5. Along the top or foot it stops 42 short of the end, which keeps its base, 16
    // to either side, off the rounded corner.
    const ui::Centre foot =
        isBeside ? ui::Centre{std::copysign(half.x, to.x), to.y}
                 : ui::Centre{std::clamp(to.x, Corner - half.x, half.x - Corner), std::copysign(half.y, to.y)};
    // The panel shades from its first colour at the top to its last at the foot, and the tail has
    // to match the edge it grows from. On the sides the last one is used.
    const Color color = (to.y > 0 && !isBeside ? Panel.colors.front() : Panel.colors.back()).second;
    const auto tail = ui::Build(panel, {"TAIL", ui::Empty{}, foot})->Add<ui::Shape>();
    // The triangle is drawn pointing down, so it is turned by 180 for the top, 90 for the right
    // and -90 for the left.
    tail->Owner().transform.SetLocalRotation(engine::TurnZ(isBeside ? std::copysign(90.0f, to.x) : to.y > 0 ? 180 : 0));
    tail->isTarget = false;
    tail->triangles = {{{-HalfWidth, 0}, color}, {{HalfWidth, 0}, color}, {{0, -Length}, color}};
}

Ref<Object> AddRow(Ref<Object> panel, const std::string& caption, float top)
{
    const auto row = ui::Build(panel, {caption + " Row", ui::Box{{}, ui::Touchable}, TopLeft{30, top, 660, 68}});
    kit::Dress(*row, Row);
    row->Add<ReadingOrder>();
    ui::Build(row, {"CAPTION", ui::Label{caption, 27, ui::Bold, {}, Anchor::MiddleLeft}.ShrinksTo(15),
                    TopLeft{20, 12, 198, 44}});
    return row;
}

void Choices::Add(Ref<Object> parent, const Choice& choice, const TopLeft& place, float letters)
{
    // The key's handler holds `this`, so a Choices must stay at its address and outlive its keys.
    const auto key = kit::AddKey(parent, "CHOICE " + choice.caption, choice.caption, {0, 0, place.w, place.h}, letters,
                                 [this, choose = choice.choose] {
                                     choose();
                                     Refresh();
                                 });
    // AddKey gets the size alone; the place from the upper left corner is given afterwards.
    ui::Put(*key, place);
    ui::Put(*key->Find("CAPTION"), ui::Fill{6, 0, 6, 0});
    // No key is coloured here. Callers add all their keys and then call Refresh once.
    keys.emplace_back(key, choice.isChosen);
}

void Choices::Refresh()
{
    for (const auto& [key, isChosen] : keys) {
        // Asked for every key, because choosing one must also put out the one before. If no
        // question answers yes, none is lit.
        const bool on = isChosen();
        kit::Dress(*key, on ? Chosen : Other);
        key->Find("CAPTION")->Get<ui::Text>()->color = on ? engine::White : Color::Hex(0xb9c8e0);
    }
}

Ref<Object> AddQuality(Ref<Object> panel, float top, Choices& choices)
{
    // The columns at 230, 336, 442 and 548 start after the caption, which ends at 218. A fourth
    // key ends at 648 of the row's 660. The first Refresh is left to the caller.
    const auto row = AddRow(panel, "Rendering Quality", top);
    for (int i = 0; i < int(Visuals::PresetNames.size()); ++i)
        choices.Add(row,
                    {engine::ToUpper(Visuals::PresetNames[size_t(i)]), [i] { return Visuals::GetQualityPreset() == i; },
                     [i] { Visuals::SetQualityPreset(i); }},
                    {230 + 106 * float(i), 13, 100, 42}, 20);
    return row;
}

// The extern declaration in parts.h lets other sources link to this; a const at namespace scope
// would otherwise be local to this one.
const kit::Look Red{10,
                    {{0, Color::Hex(0xff9d78)}, {0.5f, Color::Hex(0xee4a26)}, {1, Color::Hex(0xb41d0a)}},
                    Color::Hex(0x4a0c04),
                    1.5f};

} // namespace desk_settings
