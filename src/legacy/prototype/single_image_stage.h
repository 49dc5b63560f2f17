#pragma once

#include "engine/ui/events.h"
#include "engine/ui/widgets.h"

class PoolBootstrap;

// Level one as a single finished picture, with balls and cue on it. What is drawn below the table works all the same:
// an unseen area there sets the spin inside its circle, and draws the power anywhere else.
class PoolLevelOneSingleImageStage final : public engine::Component {
public:
    static engine::Ref<engine::Object> Open(PoolBootstrap& game);
    explicit PoolLevelOneSingleImageStage(PoolBootstrap& game) : game(game) {}
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

private:
    PoolBootstrap& game;
    engine::Ref<engine::Object> picture;
    engine::Ref<ui::Text> line, score;
};

class PoolLevelOneSpinPowerControl final : public engine::Component, public ui::PointerTarget {
public:
    explicit PoolLevelOneSpinPowerControl(PoolBootstrap& game) : game(game) {}
    void Awake() override;
    void Update() override;

    bool TakesDrag() const override { return true; }
    void PointerDown(const ui::PointerEvent& event) override;
    void Drag(const ui::PointerEvent& event) override;
    void PointerUp(const ui::PointerEvent& event) override;

private:
    enum class DragMode : uint8_t { None, Spin, Power } mode = DragMode::None;
    engine::Vec2 FromCorner(engine::Vec2 screen) const; // y down
    PoolBootstrap& game;
    engine::Ref<engine::Object> marker;
    float powerStartY = 0;
};
