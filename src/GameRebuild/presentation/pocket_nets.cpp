#include "GameRebuild/presentation/pocket_nets.h"

#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "engine/core/time.h"
#include "engine/data/record.h"
#include "engine/storage/assets.h"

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
struct AtlasTexture {
    std::vector<AtlasFrame> frames;
    RECORD(AtlasTexture, frames)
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
    std::vector<Ref<Sprite>> sprites;
    for (const auto& [name, r] : frames) {
        engine::SpriteCut cut;
        cut.rect = {r.x, float(texture->Height()) - r.y - r.h, r.w, r.h};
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
    const auto root = Object::Create("SNOOKER POCKET NETS - ORIGINAL", match.runtimeLevelRootV13);
    for (size_t i = 0; i < nets.size(); ++i) {
        const auto& at = Places[i];
        Net& net = nets[i];
        net.frames = &GetFrames(at.middle);
        net.renderer =
            Object::Create("NET " + std::to_string(i) + (at.middle ? " (mid)" : " (cor)"), root)->Add<SpriteRenderer>();
        net.renderer->SetSortingOrder(NetSortingOrderV1);
        if (net.frames->empty()) continue;
        net.renderer->sprite = (*net.frames)[std::min(at.idleFrame, net.frames->size() - 1)];
        const Vec2 place = match.manualTablePhysics->SourcePixelToWorld(Vec2(at.px, at.py) + Container);
        net.renderer->Pose().SetPosition({place.x, place.y, -0.01f});
        net.renderer->Pose().SetLocalRotation(engine::TurnZ(-at.angle));
        const Vec2 size = net.renderer->sprite->Size();
        const float side = at.scale * SourceFramePixels * match.RuntimePlusSourcePixelWorld();
        net.renderer->Pose().SetLocalScale({side / size.x, side / size.y, 1});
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
