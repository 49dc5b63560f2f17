#include "match/replay/stage.h"

#include <algorithm>

namespace {

constexpr Vec3 BehindAllCameras{0, 0, -100};
constexpr int RoomOrder = -30000, MostPixels = 4096;
constexpr float TableLift = -2; // units: its shadow reaches below the picture

} // namespace

ReplayStage::ReplayStage(const VRXReplayTapeV30& tape, Ref<Object> parent) : tape(tape)
{
    root = Object::Create("REPLAY TV V30 - WORLD (visual only)", parent);
    root->transform.SetPosition(BehindAllCameras);
    room = Object::Create("Replay table and room", root)->Add<SpriteRenderer>();
    room->sprite = tape.room;
    room->SetSortingOrder(RoomOrder);
    for (size_t i = 0; i < tape.tracks.size(); ++i) {
        const VRXReplayTrackV30& track = tape.tracks[i];
        const auto object = Object::Create("Replay visual " + std::to_string(i), root);
        if (track.mesh) {
            const auto ball = object->Add<engine::MeshRenderer>();
            ball->mesh = track.mesh;
            visuals.push_back(ball);
        } else {
            visuals.push_back(object->Add<SpriteRenderer>());
        }
        visuals.back()->material = track.material;
    }
    camera = Object::Create("REPLAY TV V30 - CAMERA", root)->Add<engine::Camera>();
    camera->near = 0.01f;
    camera->far = 20;
    camera->depth = -80;
}

ReplayStage::~ReplayStage()
{
    engine::Destroy(root);
    engine::RenderTarget::Destroy(target);
}

void ReplayStage::Show(const VRXReplayTapeV30::Moment& moment)
{
    for (size_t i = 0; i < visuals.size(); ++i) {
        engine::Renderer& visual = *visuals[i];
        const VRXReplaySampleV30 look = moment.frame.samples[i].Toward(moment.next.samples[i], moment.fraction);
        visual.SetEnabled(look.visible);
        if (!look.visible) continue;
        visual.Pose().SetLocalPosition(look.position);
        visual.Pose().SetLocalRotation(look.rotation);
        visual.Pose().SetLocalScale({look.scale.x, look.scale.y, 1});
        visual.SetSortingOrder(look.sortingOrder);
        const Color color = FromBytes(look.color);
        if (tape.tracks[i].mesh) {
            visual.overrides["_Color"].number = {color.r, color.g, color.b, color.a};
        } else {
            auto& sprite = static_cast<SpriteRenderer&>(visual);
            sprite.sprite = look.sprite;
            sprite.color = color;
        }
    }
}

void ReplayStage::Frame(Vec2 view, float tableHeight, float pixelsPerUnit)
{
    const float unitsPerWorldUnit = tableHeight / tape.table.h;
    const Vec2 seen = view / unitsPerWorldUnit;
    const Vec2 center(tape.table.Center().x, tape.table.y + seen.y / 2 - TableLift / unitsPerWorldUnit);
    camera->halfHeight = seen.y / 2;
    camera->Pose().SetLocalPosition({center.x, center.y, -10});
    if (room->sprite) {
        constexpr float TableAside = 0.0194f; // of its width: where the room has its table, left of the middle
        const Vec2 size = room->sprite->Size();
        const float scale = std::max(seen.x / (size.x * (1 - 2 * TableAside)), seen.y / size.y);
        room->Pose().SetLocalPosition({center.x + TableAside * size.x * scale, center.y, 0.8f});
        room->Pose().SetLocalScale(scale);
    }

    const glm::ivec2 pixels = glm::clamp(glm::ivec2(glm::round(view * pixelsPerUnit)), 64, MostPixels);
    if (target && target->Width() == pixels.x && target->Height() == pixels.y) return;
    engine::RenderTarget::Destroy(target);
    target = engine::RenderTarget::Create(pixels.x, pixels.y, engine::Surface()->Samples());
    camera->target = target;
}
