#include "engine/graphics/change_meter.h"

#include "engine/graphics/screen.h"

#include <algorithm>
#include <cstring>

namespace engine {

namespace {

constexpr float LargeShare = 0.06f, FastPixels = 3; // of the screen; a frame

struct Call {
    const void* look = nullptr;
    std::vector<BatchVertex> vertices;
    Mat4 place{0};
};
std::vector<Call> calls; // of the last frame, replaced one by one
size_t next = 0;
float changed = 0, travelled = 0; // square pixels; the fastest corner's way
bool worldMoved = false;

Call& Next()
{
    if (next == calls.size()) calls.emplace_back();
    return calls[next++];
}

// The hints around balls grow and fade where they are, and lead no eye away.
bool HasMoved(std::span<const BatchVertex> before, std::span<const BatchVertex> now)
{
    constexpr float Least = 1e-3f; // world units, a part of a pixel
    for (size_t i = 0; i + 3 < now.size(); i += 4) {
        const Vec3 middleWas = (before[i].place + before[i + 2].place) * 0.5f;
        const Vec3 middleIs = (now[i].place + now[i + 2].place) * 0.5f;
        if (before[i].uv != now[i].uv || glm::distance(middleWas, middleIs) > Least) return true;
    }
    return false;
}

} // namespace

void ChangeMeter::Count(std::span<const BatchVertex> vertices, const void* look, const Mat4& view)
{
    if (!isOn) return;
    Call& last = Next();
    const bool isSame = last.look == look && last.vertices.size() == vertices.size() && last.place == view;
    if (isSame && std::memcmp(last.vertices.data(), vertices.data(), vertices.size_bytes()) == 0) return;
    worldMoved |= inWorld && (!isSame || HasMoved(last.vertices, vertices));
    for (size_t i = 0; i + 3 < vertices.size(); i += 4) { // nearly all are quads
        if (isSame && std::memcmp(&last.vertices[i], &vertices[i], 4 * sizeof(BatchVertex)) == 0) continue;
        const Vec2 size = glm::abs(Vec2(vertices[i + 2].place - vertices[i].place));
        changed += size.x * size.y;
        if (isSame && last.vertices[i].uv == vertices[i].uv)
            travelled = std::max(travelled, glm::distance(last.vertices[i].place, vertices[i].place));
    }
    last.look = look;
    last.place = view;
    last.vertices.assign(vertices.begin(), vertices.end());
}

void ChangeMeter::CountMesh(const Mat4& place)
{
    if (!isOn) return;
    Call& last = Next();
    worldMoved |= last.place != place;
    last.place = place;
    last.vertices.clear();
}

bool ChangeMeter::TakeIsBusy(float frames)
{
    const float pixels = float(Screen::Width()) * float(Screen::Height());
    const bool isBusy = worldMoved || changed > LargeShare * pixels || travelled > FastPixels * frames;
    next = 0;
    changed = travelled = 0;
    worldMoved = false;
    return isBusy;
}

} // namespace engine
