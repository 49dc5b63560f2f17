#include "engine/graphics/change_meter.h"

#include "engine/graphics/screen.h"

#include <algorithm>
#include <cstring>

namespace engine {

namespace {

constexpr float LargeShare = 0.06f, FastPixels = 3; // of the screen; a sixtieth
constexpr float SmallestStep = 1 / 1100.0f; // of the width: at 40 cm, an eye hardly tells it from standing still
constexpr int Calm = 2, Calmest = 3;        // sixtieths

struct Call {
    const void* look = nullptr;
    std::vector<BatchVertex> vertices;
    Mat4 place{0};
};
std::vector<Call> calls; // of the last frame, replaced one by one
size_t next = 0;
float changed = 0, travelled = 0, pulsed = 0; // square pixels; the fastest corner's way, in the interface and the world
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

float PixelsBetween(const Vec3& from, const Vec3& to, const Mat4& view)
{
    const Vec2 way(view * Vec4(to - from, 0));
    return glm::length(way * Vec2(Screen::Width(), Screen::Height())) / 2;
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
        float& fastest = inWorld ? pulsed : travelled;
        if (isSame && last.vertices[i].uv == vertices[i].uv)
            fastest = std::max(fastest, PixelsBetween(last.vertices[i].place, vertices[i].place, view));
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

int ChangeMeter::TakeStanding(float sixtieths)
{
    const float width = float(Screen::Width()), fastest = std::max(travelled, pulsed) / sixtieths;
    const bool isFollowed =
        worldMoved || changed > LargeShare * width * float(Screen::Height()) || travelled > FastPixels * sixtieths;
    next = 0;
    changed = travelled = pulsed = 0;
    worldMoved = false;
    return isFollowed ? 1 : fastest * Calmest > SmallestStep * width ? Calm : Calmest;
}

} // namespace engine
