/*
 * Turns a finger on three widgets into power, spin and shots for game.cueController. Both power
 * widgets write the power while dragged, and on release they may shoot and then set it back to 0;
 * the spin pad writes the spin. The values live in the controller alone, and each Update moves the
 * pictures to match them, whoever set them. PointerDown decides whether a gesture counts, and the
 * later Drag and PointerUp change nothing without an accepted press.
 */
#include "legacy/prototype/controls.h"

#include "device/level_scenes.h"
#include "engine/storage/assets.h"
#include "kit/button.h"
#include "legacy/prototype/pool_bootstrap.h"
#include "legacy/prototype/pool_cue_controller.h"

using engine::Color;
using engine::Vec2;

namespace {

constexpr float LeastPower = 0.03f, CueDrop = 0.3f; // of the strip's height, at full power
constexpr float DetailSize = 178, DetailBall = 0.82f, HitPointShare = 0.78f, CrossShare = 0.34f;
constexpr Color Gold = Color::Hex(0xd8b060), CrossRed = Color::Hex(0xdc232d);

} // namespace

ui::Made LeaveButton()
{
    return {[](engine::Object& object) {
        kit::Cross([] { PoolNavigation::GoHome(); }).make(object);
        const float radius = object.transform.LocalRect().h / 2;
        kit::Dress(object, {radius, {{0, Color::Hex(0xe0503a)}, {1, Color::Hex(0x96200e)}}, {1, 1, 1, 0.55f}, 1});
    }};
}

void PoolOriginalPowerRelease::Awake()
{
    const engine::Ref<engine::Object> strip = &Owner();
    const Vec2 size = strip->transform.LocalRect().Size();
    kit::Dress(*strip, {12, {{0, Color::Hex(0x1b1d1c)}, {1, Color::Hex(0x2a2d2b)}}, Gold, 2});
    strip->Get<ui::Image>()->isTarget = true;
    const auto window = ui::Build(strip, {"POWER FRAME", ui::Empty{}, ui::Fill{3, 6, 3, 6}});
    window->Add<ui::RectMask>();
    for (int i = 0; i < 5; ++i)
        ui::Build(window, {"ARROW", ui::Label{"▼", 15, ui::Bold, Color(0.13f, 0.82f, 0.18f, 0.8f)},
                           ui::Centre{0, size.y * (0.38f - 0.19f * float(i)), size.x, 20}});
    cue = ui::Build(window,
                    {"POWER CUE", ui::Picture{"vantrelglobal/Cues/cue_cornerPub"}, ui::Centre{0, 0, 12, size.y - 24}});
}

void PoolOriginalPowerRelease::Update()
{
    const float height = Owner().transform.LocalRect().h;
    // Full power lowers the cue by 0.3 of the height, 93.6 on a strip 312 high. The window's mask
    // cuts off what slides out.
    cue->transform.SetAnchoredPosition({0, -height * CueDrop * game.cueController->power});
}

void PoolOriginalPowerRelease::SetPower(Vec2 screen)
{
    const engine::Rect rect = Owner().transform.LocalRect();
    // Power follows the finger's place, not the way it has moved: a press a quarter down the strip
    // sets 0.25 at once. The lower bound of 1 keeps a strip without height from dividing by zero.
    game.cueController->power =
        engine::Clamp01((rect.Top() - ui::ScreenToLocal(Owner(), screen).y) / std::max(rect.h, 1.0f));
}

void PoolOriginalPowerRelease::PointerDown(const ui::PointerEvent& event)
{
    armed = game.cueController->listens && game.CanShoot();
    if (armed) SetPower(event.position);
}

void PoolOriginalPowerRelease::Drag(const ui::PointerEvent& event)
{
    if (armed) SetPower(event.position);
}

void PoolOriginalPowerRelease::PointerUp(const ui::PointerEvent& event)
{
    // Clears armed whatever follows, so one press gives one shot at most and a release after a
    // refused press does nothing.
    if (!std::exchange(armed, false)) return;
    SetPower(event.position);
    // Below 0.03 the stroke is dropped. Shoot is handed no power, so the reset has to come after
    // it.
    if (game.cueController->power >= LeastPower) game.cueController->Shoot();
    game.cueController->power = 0;
}

void PoolLevelOnePowerRelease::Awake()
{
    const engine::Ref<engine::Object> bar = &Owner();
    const Vec2 size = bar->transform.LocalRect().Size();
    kit::Dress(*bar, {size.x / 2, {{0, Color::Hex(0x222524)}, {1, Color::Hex(0x90451c)}}, Gold, 2});
    bar->Get<ui::Image>()->isTarget = true;
    for (int i = 0; i < 5; ++i)
        ui::Build(bar, {"ARROW", ui::Label{"▼", 26, ui::Bold, Color::Hex(0x48d124)},
                        ui::Centre{0, size.y / 2 - 51 - 65 * float(i), 48, 38}});
    handle = ui::Build(bar, {"Power Handle", ui::Box{}, ui::Centre{0, 0, 54, 54}});
    kit::Dress(*handle, {27, {{0, engine::White}, {1, Color::Hex(0xb9bcb6)}}, Color::Hex(0x2d3633), 2});
    ui::Build(handle, {"SIGN", ui::Label{"▼", 26, ui::Bold, Color::Hex(0x41d321)}, ui::Fill{}});
}

// The handle is 54 high, and taking off 66 leaves it 6 clear at both ends: a bar 360 high gives a
// travel of 294, from +147 at no power to -147 at full.
float PoolLevelOnePowerRelease::Travel() const { return Owner().transform.LocalRect().h - 66; }

void PoolLevelOnePowerRelease::Update()
{
    handle->transform.SetAnchoredPosition({0, Travel() * (0.5f - game.cueController->power)});
}

void PoolLevelOnePowerRelease::PointerDown(const ui::PointerEvent& event)
{
    // Only the start is noted, so the handle doesn't jump to the finger; an empty pressedAt marks
    // a refused press.
    if (game.cueController->listens && game.CanShoot()) pressedAt = ui::ScreenToLocal(Owner(), event.position).y;
}

void PoolLevelOnePowerRelease::Drag(const ui::PointerEvent& event)
{
    // Half the travel below the start gives 0.5, and anything above the start clamps to 0.
    if (pressedAt)
        game.cueController->power =
            engine::Clamp01((*pressedAt - ui::ScreenToLocal(Owner(), event.position).y) / Travel());
}

void PoolLevelOnePowerRelease::PointerUp(const ui::PointerEvent& event)
{
    Drag(event);
    if (pressedAt) game.cueController->Shoot(); // too weak a pull moves nothing
    if (pressedAt) game.cueController->power = 0;
    pressedAt.reset();
}

void PoolSpinPad::Awake()
{
    const engine::Ref<engine::Object> pad = &Owner();
    const auto image = pad->GetOrAdd<ui::Image>();
    image->sprite = engine::Assets::Sprite("OriginalGame/Spin");
    cross = ui::Build(pad, {"Spin Cross", ui::Empty{}, ui::Centre{0, 0, 24, 24}});
    ui::Build(cross, {{"BAR", ui::Box{CrossRed}, ui::Centre{0, 0, 23, 4.5f}},
                      {"BAR", ui::Box{CrossRed}, ui::Centre{0, 0, 4.5f, 23}}});
    detail = ui::Build(pad, {"VRW SPIN DETAIL - 360", ui::Picture{"OriginalGame/Spin"},
                             ui::Centre{detailOffset.x, detailOffset.y, DetailSize, DetailSize}});
    hitPoint = ui::Build(detail, {"Spin Hit Point - APK", ui::Picture{"vantrelglobal/Texture2D/Red dot"},
                                  ui::Centre{0, 0, 0.2f * DetailSize, 0.2f * DetailSize}});
}

void PoolSpinPad::Update()
{
    const Vec2 spin = game.cueController->Spin();
    cross->transform.SetAnchoredPosition(spin * (CrossShare * Owner().transform.LocalRect().h));
    // A spin of length 1 puts the dot about 57 from the middle, though the finger that set it was
    // about 73 away.
    hitPoint->transform.SetAnchoredPosition(spin * (0.5f * DetailBall * DetailSize * HitPointShare));
    detail->SetActive(pointerEditing || game.cueController->IsSpinEdited());
}

void PoolSpinPad::PointerDown(const ui::PointerEvent&) { pointerEditing = game.cueController->listens; }

void PoolSpinPad::Drag(const ui::PointerEvent& event)
{
    if (!pointerEditing) return;
    const Vec2 fromMiddle = ui::ScreenToLocal(Owner(), event.position) - Owner().transform.LocalRect().Center();
    // Measured from the small pad's middle, but in the large ball's scale: about 73 units make 1,
    // so 36.5 to the right gives 0.5.
    game.cueController->SetSpin(fromMiddle / (0.5f * DetailBall * DetailSize));
}

void PoolSpinPad::PointerUp(const ui::PointerEvent& event)
{
    // Drag ignores the event once pointerEditing is off, so the last place has to be taken first.
    Drag(event);
    pointerEditing = false;
}
