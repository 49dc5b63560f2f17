#pragma once

#include "engine/ui/build.h"
#include "engine/ui/events.h"
#include "engine/ui/widgets.h"

#include <optional>

class PoolBootstrap;

// The red cross that leads home.
ui::Made LeaveButton();

// An upright strip with a cue: drawn down it sets the power, and lifting the finger shoots.
class PoolOriginalPowerRelease final : public engine::Component, public ui::PointerTarget {
public:
    explicit PoolOriginalPowerRelease(PoolBootstrap& game) : game(game) {}
    void Awake() override;
    void Update() override; // the cue shows the power, whoever draws it

    bool TakesDrag() const override { return true; }
    void PointerDown(const ui::PointerEvent& event) override;
    void Drag(const ui::PointerEvent& event) override;
    void PointerUp(const ui::PointerEvent& event) override;

private:
    void SetPower(engine::Vec2 screen);
    PoolBootstrap& game;
    engine::Ref<engine::Object> cue;
    bool armed = false;
};

// The reference's upright bar with a round handle, which is drawn down from where the finger took it.
class PoolLevelOnePowerRelease final : public engine::Component, public ui::PointerTarget {
public:
    explicit PoolLevelOnePowerRelease(PoolBootstrap& game) : game(game) {}
    void Awake() override;
    void Update() override;

    bool TakesDrag() const override { return true; }
    void PointerDown(const ui::PointerEvent& event) override;
    void Drag(const ui::PointerEvent& event) override;
    void PointerUp(const ui::PointerEvent& event) override;

private:
    float Travel() const;
    PoolBootstrap& game;
    engine::Ref<engine::Object> handle;
    std::optional<float> pressedAt;
};

// The ball on which one chooses where the cue meets the white: a small one with a cross, a large one while it is held.
class PoolSpinPad final : public engine::Component, public ui::PointerTarget {
public:
    explicit PoolSpinPad(PoolBootstrap& game, engine::Vec2 detailOffset = {0, 0})
        : game(game), detailOffset(detailOffset)
    {
    }
    void Awake() override;
    void Update() override;

    bool TakesDrag() const override { return true; }
    void PointerDown(const ui::PointerEvent&) override;
    void Drag(const ui::PointerEvent& event) override;
    void PointerUp(const ui::PointerEvent& event) override;

private:
    PoolBootstrap& game;
    const engine::Vec2 detailOffset;
    engine::Ref<engine::Object> cross, detail, hitPoint;
    bool pointerEditing = false;
};
