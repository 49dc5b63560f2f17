#pragma once

#include "engine/core/component.h"
#include "engine/core/event.h"

// Writes down everything on the screen that can be touched or seen, with its place: 2.5 s after a scene has opened, and
// whenever F8 is pressed. What lies in the upper part stands first.
class VRXAllUiControlsDiagnosticV1 final : public engine::Component {
public:
    void OnEnable() override;
    void OnDisable() override { loaded.End(); }
    void Update() override;

private:
    void Dump(const char* reason) const;
    engine::Subscription loaded;
    float nextAutoScan = -1;
};
