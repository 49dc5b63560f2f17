#include "match/presentation/pocket_nets.h"

#include "engine/core/time.h"
#include "engine/data/log.h"
#include "engine/data/record.h"
#include "engine/storage/assets.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/core/table_physics.h"
#include "table/physics/table_world.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float AnimFrameRate = 24, StopAfterSeconds = 2.7f;
constexpr float SourceFramePixels = 300; // of the table's picture, before a net's own scale
constexpr Vec2 Container{55, 52};
constexpr int NetSortingOrderV1 = 18;

// Places in pixels of the table's picture, in the order of the pockets.
constexpr struct {
    float px, py, scale, angle;
    bool middle;
    size_t idleFrame;
} Places[] = {{8, 10, 0.25666672f, 177, false, 0},   {541, -6, 0.19618517f, 0, true, 2},
              {1069, 6, 0.26645386f, -85, false, 0}, {10, 551, 0.23970461f, 98, false, 0},
              {541, 562, 0.18946272f, 179, true, 2}, {1075, 546, 0.24998392f, 0, false, 0}};

struct AtlasRect {
    float x = 0, y = 0, w = 0, h = 0; // from the top left
    RECORD(AtlasRect, x, y, w, h)
};
struct AtlasFrame {
    std::string filename; // its number orders the frames
    AtlasRect frame;
    RECORD(AtlasFrame, filename, frame)
};
struct AtlasSize {
    float w = 0, h = 0;
    RECORD(AtlasSize, w, h)
};
struct AtlasTexture {
    AtlasSize size;
    std::vector<AtlasFrame> frames;
    RECORD(AtlasTexture, size, frames)
};
struct AtlasFile {
    std::vector<AtlasTexture> textures;
    RECORD(AtlasFile, textures)
};

int FrameNumber(const std::string& name)
{
    const size_t at = name.find('_') + 1; // 0: no number, last
    return at == 0 || at >= name.size() || !std::isdigit(static_cast<unsigned char>(name[at]))
               ? 1 << 30
               : std::atoi(name.c_str() + at);
}

// How much larger the picture is than its list of frames says.
Vec2 ScaleOf(const Texture& picture, const AtlasSize& declared, const std::string& path)
{
    if (declared.w <= 0 || declared.h <= 0) return {1, 1};
    const Vec2 scale(float(picture.Width()) / declared.w, float(picture.Height()) / declared.h);
    if (std::abs(scale.x - 1) > 0.01f || std::abs(scale.y - 1) > 0.01f) {
        const auto size = [](float w, float h) { return std::to_string(int(w)) + "x" + std::to_string(int(h)); };
        engine::LogInfo("VRX_ANDROID_SNOOKER_NET_ATLAS_REBASED=" + path + " original=" + size(declared.w, declared.h) +
                        " imported=" + size(float(picture.Width()), float(picture.Height())));
    }
    return scale;
}

std::vector<Ref<Sprite>> BuildAtlasFrames(const std::string& path)
{
    const auto texture = engine::Assets::Texture(path + "-0");
    const auto text = engine::Assets::Text(path);
    auto file = engine::FromJson<AtlasFile>(text.value_or(""));
    if (!texture || !file || file->textures.empty()) return {};
    auto& frames = file->textures.front().frames;
    std::erase_if(frames, [](const AtlasFrame& f) { return f.frame.w <= 0 || f.frame.h <= 0; });
    std::stable_sort(frames.begin(), frames.end(), [](const AtlasFrame& a, const AtlasFrame& b) {
        return FrameNumber(a.filename) < FrameNumber(b.filename);
    });
    const Vec2 scale = ScaleOf(*texture, file->textures.front().size, path + "-0");
    const Rect whole{0, 0, float(texture->Width()), float(texture->Height())};
    std::vector<Ref<Sprite>> sprites;
    for (const auto& [name, r] : frames) {
        engine::SpriteCut cut;
        const Vec2 size = Vec2(r.w, r.h) * scale, corner(r.x * scale.x, whole.h - r.y * scale.y - size.y);
        const Vec2 at = glm::clamp(corner, Vec2(0, 0), whole.Size() - 1.0f);
        cut.rect = {at.x, at.y, std::clamp(size.x, 1.0f, whole.w - at.x), std::clamp(size.y, 1.0f, whole.h - at.y)};
        sprites.push_back(Sprite::Create(texture, cut, name));
    }
    return sprites;
}

const std::vector<Ref<Sprite>>& GetFrames(bool middle)
{
    static const auto Corner = BuildAtlasFrames("vantrelglobal/Paks/effect_poc_cor"),
                      Middle = BuildAtlasFrames("vantrelglobal/Paks/effect_poc_mid");
    return middle ? Middle : Corner;
}

} // namespace

void VRXSnookerPocketNetsV1::Awake()
{
    const auto root = Object::Create("SNOOKER POCKET NETS - ORIGINAL", &match.manualTablePhysics->Owner());
    for (size_t i = 0; i < nets.size(); ++i) {
        const auto& at = Places[i];
        Net& net = nets[i];
        net.frames = &GetFrames(at.middle);
        net.renderer =
            Object::Create("NET " + std::to_string(i) + (at.middle ? " (mid)" : " (cor)"), root)->Add<SpriteRenderer>();
        net.renderer->SetSortingOrder(NetSortingOrderV1);
        if (!net.frames->empty()) net.renderer->sprite = (*net.frames)[std::min(at.idleFrame, net.frames->size() - 1)];
    }
    Layout();
}

void VRXSnookerPocketNetsV1::Layout()
{
    const ManualTablePhysics& table = *match.manualTablePhysics;
    const physics::VRXTableWorld* world = table.TableWorld();
    if (!world || laidOutFor == world->Version) return;
    laidOutFor = world->Version;
    const Vec2 origin = table.SourcePixelToWorld({0, 0}), pixel = glm::abs(table.SourcePixelToWorld({1, 1}) - origin);
    for (size_t i = 0; i < nets.size(); ++i) {
        const auto& at = Places[i];
        SpriteRenderer& net = *nets[i].renderer;
        if (!net.sprite) continue;
        net.Pose().SetPosition(Vec3(table.SourcePixelToWorld(Vec2(at.px, at.py) + Container), -0.01f));
        net.Pose().SetLocalRotation(engine::TurnZ(-at.angle));
        const Vec2 size = pixel * at.scale * SourceFramePixels / net.sprite->Size();
        net.Pose().SetLocalScale({size.x, size.y, 1});
    }
}

void VRXSnookerPocketNetsV1::PlayNearest(Vec2 worldCapturePoint)
{
    const auto distance = [=](const Net& net) {
        return glm::length(Vec2(net.renderer->Pose().Position()) - worldCapturePoint);
    };
    Net& net = *std::min_element(nets.begin(), nets.end(),
                                 [&](const Net& a, const Net& b) { return distance(a) < distance(b); });
    if (net.frames->empty()) return;
    const float now = engine::Time::Unscaled();
    if (net.stopAt < now) net.stopAt = now + StopAfterSeconds; // a second ball doesn't prolong it
    net.playStart = now;
}

void VRXSnookerPocketNetsV1::Update()
{
    Layout();
    const float now = engine::Time::Unscaled();
    for (Net& net : nets) {
        if (net.playStart < 0) continue;
        const size_t frame = size_t((now - net.playStart) * AnimFrameRate) % net.frames->size();
        net.renderer->sprite = (*net.frames)[frame];
        if (now >= net.stopAt) net.playStart = -1;
    }
}

bool VRXSnookerPocketNetsV1::IsAnimatingV46() const
{
    return std::any_of(nets.begin(), nets.end(), [](const Net& net) { return net.playStart >= 0; });
}
