/*
 * Lets the settings gear of the phone's home be dragged, and keeps its place, size, scale and turn
 * in the preferences. The first LateUpdate notes the pose the home gave it as the default and then
 * lays the saved values over it. Dragging, loading and resetting first take the gear out of the
 * home's own list of elements. The component is attached through the hook that builds the home, on
 * phones only.
 */
#include "author/home/settings_button.h"

#include "device/doors.h"
#include "device/prefs.h"
#include "engine/storage/preferences.h"
#include "engine/ui/canvas.h"
#include "home/home_bootstrap.h"
#include "home/home_screen.h"

#include <algorithm>
#include <utility>

using engine::Preferences;

namespace {

// Saved values are found by these exact spellings, so changing a single letter loses what is
// stored under it.
constexpr const char *XKey = "VRX_V1044_HOME_SETTINGS_BUTTON_X", *YKey = "VRX_V1044_HOME_SETTINGS_BUTTON_Y",
                     *ScaleKey = "VRX_V114O_HOME_SETTINGS_BUTTON_SCALE",
                     *SizeKeys[] = {"VRX_V40_HOME_SETTINGS_BUTTON_WIDTH", "VRX_V40_HOME_SETTINGS_BUTTON_HEIGHT"},
                     *ScaleKeys[] = {"VRX_V40_HOME_SETTINGS_BUTTON_LSX", "VRX_V40_HOME_SETTINGS_BUTTON_LSY",
                                     "VRX_V40_HOME_SETTINGS_BUTTON_LSZ"},
                     *RotationZKey = "VRX_V40_HOME_SETTINGS_BUTTON_RZ";
constexpr float Smallest = 0.1f, Largest = 8;

} // namespace

void PoolHomeSettingsButtonDragV1044::LateUpdate()
{
    if (std::exchange(isPlaced, true)) return;
    // Noted before anything saved is applied: F11ReloadSaved falls back on these values, and
    // F11ResetDefault returns to them.
    usual = LocalPose::Of(Owner());
    usualSize = Owner().transform.SizeDelta();
    F11ReloadSaved();
}

void PoolHomeSettingsButtonDragV1044::TakeInHand()
{
    // Without a home, or once the element is gone, this does nothing, so it can be called before
    // every step of a drag.
    const auto home = engine::FindFirst<VRXMobileHomeLayoutControlsV355076>();
    if (home)
        std::erase_if(home->settings.elements, [this](const auto& element) { return element.path == Owner().Name(); });
}

void PoolHomeSettingsButtonDragV1044::Drag(const ui::PointerEvent& event)
{
    TakeInHand();
    const engine::Object& parent = *Owner().Parent();
    // The pointer moves in screen pixels and the gear in its parent's units, so both ends of the
    // step are converted before subtracting. If the parent is drawn at twice its size, 10 pixels
    // move the gear by 5.
    const engine::Vec2 way =
        ui::ScreenToLocal(parent, event.position) - ui::ScreenToLocal(parent, event.position - event.delta);
    Owner().transform.SetAnchoredPosition(Owner().transform.AnchoredPosition() + way);
}

void PoolHomeSettingsButtonDragV1044::F11Save() const
{
    const LocalPose now = LocalPose::Of(Owner());
    VRXPrefsV1::SetFloat(XKey, now.position.x);
    VRXPrefsV1::SetFloat(YKey, now.position.y);
    const engine::Vec2 size = Owner().transform.SizeDelta(), times = size / usualSize;
    for (int axis = 0; axis < 2; ++axis) VRXPrefsV1::SetFloat(SizeKeys[axis], size[axis]);
    for (int axis = 0; axis < 3; ++axis) VRXPrefsV1::SetFloat(ScaleKeys[axis], now.scale[axis]);
    // The single scale is the mean growth of both sides: 1.2 times the width and 1.0 times the
    // height give 1.1.
    VRXPrefsV1::SetFloat(ScaleKey, std::clamp((times.x + times.y) / 2, Smallest, Largest));
    VRXPrefsV1::SetFloat(RotationZKey, now.Turn());
    VRXPrefsV1::Save();
}

void PoolHomeSettingsButtonDragV1044::F11ReloadSaved()
{
    const auto keys = {XKey,         YKey,         ScaleKey,     SizeKeys[0], SizeKeys[1],
                       ScaleKeys[0], ScaleKeys[1], ScaleKeys[2], RotationZKey};
    // One saved value is enough to go on; each missing one falls back on its usual value below.
    if (std::ranges::none_of(keys, Preferences::Has)) return; // nobody has moved it yet
    TakeInHand();
    // The single scale is older than the two sizes, and counts where they are missing.
    const float all = std::clamp(Preferences::GetFloat(ScaleKey, 1), Smallest, Largest);
    const auto size = [&](int axis) {
        // A usual width of 80 with a single scale of 1.5 and no saved width gives 120. The size
        // never falls below 1.
        return std::max(Preferences::GetFloat(SizeKeys[axis], usualSize[axis] * all), 1.0f);
    };
    Owner().transform.SetSizeDelta({size(0), size(1)});
    const auto scale = [this](int axis) {
        return std::clamp(Preferences::GetFloat(ScaleKeys[axis], usual.scale[axis]), Smallest, Largest);
    };
    LocalPose{
        .position = {Preferences::GetFloat(XKey, usual.position.x), Preferences::GetFloat(YKey, usual.position.y), 0},
        .rotation = engine::TurnZ(Preferences::GetFloat(RotationZKey, usual.Turn())),
        .scale = {scale(0), scale(1), 1}}
        .Give(Owner());
}

void PoolHomeSettingsButtonDragV1044::F11ResetDefault()
{
    TakeInHand();
    usual.Give(Owner());
    Owner().transform.SetSizeDelta(usualSize);
    // The default is written out rather than the keys removed, so a later load finds it as a saved
    // place.
    F11Save();
}

void AddSettingsButtonDrag()
{
    if (!IsPhone()) return; // the home at a desk has an editor for all that stands on it
    Doors::buildHome = [](PoolAppBootstrap& app) -> engine::Ref<engine::Component> {
        const auto home = app.Owner().Add<VRXMobileApkTourCarousel16V355052>(app);
        // Looked up by name once the home has been added. Without a gear the home is still
        // returned.
        if (const auto gear = engine::FindObject("APK HOME SETTINGS")) gear->Add<PoolHomeSettingsButtonDragV1044>();
        return home;
    };
}
