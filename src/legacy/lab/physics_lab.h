#pragma once

#include "engine/core/component.h"
#include "engine/graphics/renderer.h"
#include "engine/gui/controls.h"
#include "legacy/lab/rigid_table.h"

#include <string>

// A test bench: strike the cue ball along the table as hard as the slider says, and watch fifteen balls as rigid
// bodies.
class Donor3DPhysicsLab final : public engine::Component {
public:
    static void Open(); // the whole scene

    void Awake() override;
    void Update() override;
    void OnGui() override;

    void Shoot();
    void ResetLab();
    int PocketCount() const;

private:
    void BuildTable();

    RigidTable table;
    std::vector<engine::Ref<engine::Renderer>> spheres;
    gui::Window window{"VRX - REAL RIGIDBODY 3D LAB (ISOLATED TEST)", {12, 12, 520, 0}};
    float cueImpulse = 0.3f;
    std::string lastNotice = "Ready to test real Bullet 3D Rigidbody motion.";
};
