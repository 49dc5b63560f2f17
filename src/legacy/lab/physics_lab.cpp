/*
 * Builds a small scene around a simulated pool table and draws it, with a window for striking the
 * cue ball. Awake makes the camera, the table's pictures and one sphere for each ball; from then
 * on Update advances the RigidTable and copies its poses into the spheres. Spheres and balls are
 * matched by index alone, so both lists must keep their order. The window acts on the table
 * directly, and lastNotice carries the outcome of either side back to it.
 */
#include "legacy/lab/physics_lab.h"

#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/painting.h"
#include "legacy/looks/ball_meshes.h"
#include "match/presentation/ball_visual.h"

#include <algorithm>

using engine::Camera;
using engine::Color;
using engine::Mesh;
using engine::Object;
using engine::Ref;
using engine::Texture;
using engine::Vec2;
using engine::Vec3;

namespace {

// In newton-seconds, as the table works in metres, seconds and kilograms. With a ball of 0.17 kg
// the slider reaches from 0.08 / 0.17 = 0.47 m/s to 1.5 / 0.17 = 8.8 m/s.
constexpr float LeastImpulse = 0.08f, MostImpulse = 1.5f;
const Vec3 Eye(0, 2.9f, -1.75f);
// There is no depth on the screen: what lies lower is drawn first.
enum Order { Floor, Fallen, Cloth, Rails, Playing };

// The cloth as a picture, with holes where the pockets are.
Ref<Texture> ClothPicture()
{
    // Picture and table are both 2 : 1, so a metre is 1016 / 2.54 = 400 pixels either way and the
    // holes come out round.
    constexpr int W = 1016, H = 508;
    const Vec2 table(RigidTable::Length, RigidTable::Width);
    return engine::Paint(W, H, [table, pockets = RigidTable::Pockets()](Vec2 pixel) {
        const Vec2 at = pixel / Vec2(W, H) * table;
        float out = 1e9f;
        for (const Vec2 pocket : pockets) out = std::min(out, glm::length(at - pocket) - RigidTable::PocketRadius);
        const float light = 1 - 0.28f * glm::length(at / table);
        // Times 400 the distance to the nearest rim is in pixels, so alpha climbs from 0 to 1
        // within one pixel: 0.5 on the rim, 0 from half a pixel inside the hole.
        return Color(0.10f, 0.42f, 0.34f, engine::Clamp01(out * 400 + 0.5f)) * Color(light, light, light);
    });
}

// Its five visible sides, lit from above.
Ref<Mesh> BoxMesh(Vec3 half, const Color& color)
{
    const auto mesh = Mesh::Create();
    const auto side = [&](Vec3 a, Vec3 b, Vec3 c, Vec3 d, float light) {
        // Sides share no corners, because a corner carries its side's light as its colour: five
        // sides make 20 points and 30 indices.
        const auto first = uint32_t(mesh->points.size());
        for (const Vec3 corner : {a, b, c, d}) {
            mesh->points.push_back(corner * half);
            mesh->uv.push_back({0, 0});
            mesh->colors.push_back((color * light).WithAlpha(1));
        }
        for (const uint32_t i : {0u, 1u, 2u, 0u, 2u, 3u}) mesh->triangles.push_back(first + i);
    };
    side({-1, -1, 1}, {-1, 1, 1}, {1, 1, 1}, {1, -1, 1}, 0.5f);
    side({-1, -1, -1}, {-1, 1, -1}, {-1, 1, 1}, {-1, -1, 1}, 0.6f);
    side({1, -1, -1}, {1, 1, -1}, {1, 1, 1}, {1, -1, 1}, 0.6f);
    side({-1, -1, -1}, {-1, 1, -1}, {1, 1, -1}, {1, -1, -1}, 0.72f);
    side({-1, 1, -1}, {-1, 1, 1}, {1, 1, 1}, {1, 1, -1}, 1);
    mesh->Changed();
    return mesh;
}

Ref<engine::MeshRenderer> Add(const char* name, Ref<Mesh> mesh, const char* shader, int order)
{
    const auto made = Object::Create(name)->Add<engine::MeshRenderer>();
    made->mesh = mesh;
    made->material = engine::Material::Create(shader);
    made->SetSortingOrder(order);
    return made;
}

} // namespace

void Donor3DPhysicsLab::Open() { Object::Create("DONOR 3D PHYSICS LAB")->Add<Donor3DPhysicsLab>(); }

void Donor3DPhysicsLab::Awake()
{
    const auto camera = Object::Create("Main Camera")->Add<Camera>();
    camera->isMain = true;
    camera->orthographic = false;
    camera->fieldOfView = 32;
    camera->background = {0.05f, 0.06f, 0.08f};
    camera->Pose().SetPosition(Eye);
    // Tilts the camera down to the table's centre: atan2(2.9, 1.75) is about 58.9 degrees.
    camera->Pose().SetLocalAngles({std::atan2(Eye.y, -Eye.z) * engine::RadToDeg, 0, 0});
    BuildTable();
    for (const RigidTable::Ball& ball : table.balls) {
        const auto sphere = Add("Ball", balls::Sphere(32, 64), "Vantrel/RealisticBallHQ", Playing);
        sphere->Pose().SetLocalScale(2 * RigidTable::BallRadius);
        sphere->material->SetTexture("_MainTex", BallVisual::WrapFor(ball.BallNumber, 3));
        sphere->material->SetVector("_Eye", {Eye, 1});
        spheres.push_back(sphere);
    }
}

void Donor3DPhysicsLab::BuildTable()
{
    // The rails stick out by 0.11 at both ends, so the dark floor measures 2.76 by 1.49. It is
    // what shows through the holes of the cloth.
    constexpr float Frame = 2 * RigidTable::RailWidth;
    const auto floor = Add("Below the cloth", Mesh::Square(), "Unlit/Texture", Floor);
    floor->Pose().SetLocalAngles({90, 0, 0});
    floor->Pose().SetPosition({0, -0.02f, 0});
    floor->Pose().SetLocalScale({RigidTable::Length + Frame, RigidTable::Width + Frame, 1});
    floor->material->SetColor("_Color", {0.02f, 0.02f, 0.02f});
    const auto cloth = Add("Cloth", Mesh::Square(), "Unlit/Texture", Cloth);
    cloth->Pose().SetLocalAngles({90, 0, 0});
    cloth->Pose().SetLocalScale({RigidTable::Length, RigidTable::Width, 1});
    cloth->material->SetTexture("_MainTex", ClothPicture());
    for (const RigidTable::Box& box : table.Boxes()) {
        // The pieces of the bed and the pockets' backs are there for collisions only and get no
        // mesh.
        if (!box.isRail) continue;
        const auto rail = Add("Rail", BoxMesh(box.half, {0.42f, 0.24f, 0.12f}), "Unlit/Texture", Rails);
        rail->Pose().SetPosition(box.center);
    }
}

int Donor3DPhysicsLab::PocketCount() const
{
    return int(std::ranges::count_if(table.balls, &RigidTable::Ball::Pocketed));
}

void Donor3DPhysicsLab::Update()
{
    table.Step(engine::Time::Delta());
    for (size_t i = 0; i < spheres.size(); ++i) {
        const RigidTable::Ball& ball = table.balls[i];
        // The sphere is still enabled only in the first frame after a capture, so each capture is
        // told once. This has to stay ahead of SetEnabled.
        if (ball.Pocketed && spheres[i]->Enabled())
            lastNotice = "3D pocket sensor captured ball #" + std::to_string(ball.BallNumber);
        spheres[i]->SetEnabled(!ball.Pocketed);
        const RigidTable::Pose pose = table.PoseOf(i);
        spheres[i]->Pose().SetPosition(pose.position);
        spheres[i]->Pose().SetLocalRotation(pose.rotation);
        // A ball resting on the cloth has its centre at 0.0286. Below 0 it is sinking into a
        // pocket and goes under the cloth, which then hides all of it but what the hole shows.
        spheres[i]->SetSortingOrder(pose.position.y < 0 ? Fallen : Playing);
    }
}

void Donor3DPhysicsLab::Shoot()
{
    // Asked here first, because table.Shoot answers false both for a cue ball that is gone and for
    // one that still rolls.
    if (table.balls.front().Pocketed)
        lastNotice = "Cue ball is unavailable. Press Reset.";
    else
        lastNotice =
            table.Shoot(cueImpulse) ? "3D Rigidbody impulse fired along +X." : "Wait for the cue ball to stop.";
}

void Donor3DPhysicsLab::ResetLab()
{
    table.Reset();
    lastNotice = "Restored original rack.";
}

void Donor3DPhysicsLab::OnGui()
{
    gui::Rows rows(window);
    rows.Text("Geometry: Recovered Level 1-4 collider OBJ");
    rows.Text("NOT original-game physics; NOT connected to live matches.");
    rows.Text("Balls pocketed in this test: " + std::to_string(PocketCount()));
    rows.Slider("Impulse", cueImpulse, LeastImpulse, MostImpulse);
    const int pressed = rows.Buttons({"Shoot", "Reset balls"});
    // The numbers follow the order of the labels. The notice is written after this, so it already
    // tells the result of the press.
    if (pressed == 0) Shoot();
    if (pressed == 1) ResetLab();
    rows.Text(lastNotice);
}
