#pragma once

#include "engine/core/object.h"

// The mouse rests on the object, and nothing lies above it.
bool IsUnderMouse(const engine::Object& object);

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
