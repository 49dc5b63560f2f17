#pragma once

#include "engine/ui/widgets.h"

#include <vector>

// The mouse rests on the object, and nothing lies above it.
bool IsUnderMouse(const engine::Object& object);

// A picture gets a warm edge while the mouse rests on it.
class GlowOnHover final : public engine::Component {
public:
    void Awake() override;
    void Update() override;

private:
    std::vector<engine::Ref<ui::Shadow>> edges;
};

// Something that is seen only while the mouse rests on this object.
class ShownOnHover final : public engine::Component {
public:
    explicit ShownOnHover(engine::Ref<engine::Object> what) : what(what) {}
    void Awake() override { what->SetActive(false); }
    void Update() override { what->SetActive(IsUnderMouse(Owner())); }
    void OnDisable() override
    {
        if (what) what->SetActive(false);
    }

private:
    engine::Ref<engine::Object> what;
};
