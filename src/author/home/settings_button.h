#pragma once

#include "engine/core/object.h"
#include "engine/ui/events.h"
#include "home/layout_poses.h"
#include "match/layout/pose_overlay.h"

// Lets an author drag the gear of the phone's home to another place, where it stands from then on. The drag doesn't
// press it.
class PoolHomeSettingsButtonDragV1044 final : public engine::Component, public ui::PointerTarget {
public:
    static constexpr int Order = VRXMobileHomeLayoutControlsV355076::Order + 1;
    void LateUpdate() override; // once, when the home has placed it
    bool TakesPress() const override { return false; }
    bool TakesDrag() const override { return true; }
    void Drag(const ui::PointerEvent& event) override;
    void EndDrag(const ui::PointerEvent&) override { F11Save(); }

    // The home's packaged record places the gear, too. Whoever moves it by hand takes it out of there first.
    void TakeInHand();
    // The editor of the top players has its place in numbers, too.
    void F11Save() const;
    void F11ReloadSaved();
    void F11ResetDefault();

private:
    LocalPose usual;
    engine::Vec2 usualSize{1, 1};
    bool isPlaced = false;
};

void AddSettingsButtonDrag();
