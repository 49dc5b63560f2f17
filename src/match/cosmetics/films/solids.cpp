#include "match/cosmetics/films/solids.h"

#include <algorithm>

using engine::Pi;
using engine::Vec3;

namespace {

// So many that a round outline lies nowhere further than this beside the true one.
int Corners(float radius, int most)
{
    constexpr float Pixels = 0.7f;
    const float needed = Pi * std::sqrt(radius * Solids::density / (2 * Pixels));
    return std::clamp(int(std::lround(needed)), 6, std::max(most, 6));
}

// Two directions that stand upright on a third.
std::pair<Vec3, Vec3> Across(Vec3 axis)
{
    const Vec3 other = std::abs(axis.y) < 0.9f ? Vec3(0, 1, 0) : Vec3(1, 0, 0);
    const Vec3 side = glm::normalize(glm::cross(axis, other));
    return {side, glm::cross(axis, side)};
}

} // namespace

Solids::Solids(engine::Ref<engine::Mesh> into) : mesh(into)
{
    for (auto* list : {&mesh->points, &mesh->normals}) list->clear();
    mesh->uv.clear();
    mesh->colors.clear();
    mesh->triangles.clear();
    mesh->Changed();
}

Solids& Solids::Of(const engine::Color& given, Finish finish)
{
    color = given.WithAlpha(float(finish) / 4);
    return *this;
}

void Solids::Add(Vec3 point, Vec3 normal, engine::Vec2 uv)
{
    const float length = glm::length(normal);
    mesh->points.push_back(point);
    mesh->normals.push_back(length > 0 ? normal / length : Vec3(0, 0, -1));
    mesh->uv.push_back(uv);
    mesh->colors.push_back(color);
}

Solids& Solids::Join(uint32_t first, int columns, int rows, bool isOutside)
{
    const auto wide = uint32_t(columns) + 1;
    for (uint32_t row = 0; row < uint32_t(rows); ++row)
        for (uint32_t column = 0; column < uint32_t(columns); ++column) {
            const uint32_t a = first + row * wide + column, b = a + wide + 1;
            const uint32_t left = isOutside ? a + wide : a + 1, right = isOutside ? a + 1 : a + wide;
            for (const uint32_t corner : {a, left, b, a, b, right}) mesh->triangles.push_back(corner);
        }
    return *this;
}

Solids& Solids::Ball(Vec3 middle, Vec3 radii, int fineness)
{
    fineness = Corners(std::max({radii.x, radii.y, radii.z}), fineness);
    return Skin(fineness, fineness / 2, [&](float u, float v) {
        const float round = 2 * Pi * u, down = Pi * v;
        return middle +
               radii * Vec3(std::sin(down) * std::cos(round), std::cos(down), std::sin(down) * std::sin(round));
    });
}

Solids& Solids::Limb(Vec3 from, Vec3 to, float thickFrom, float thickTo, int fineness)
{
    fineness = Corners(std::max(thickFrom, thickTo), fineness);
    const int cap = fineness / 4, rows = 2 * cap + 1; // of which the middle one is the whole length
    const float share = float(cap) / float(rows);
    const Vec3 along = glm::normalize(to - from);
    const auto [side, up] = Across(along);
    return Skin(fineness, rows, [&, side = side, up = up](float u, float v) {
        const bool isEnd = v > 0.5f;
        const float thick = isEnd ? thickTo : thickFrom;
        const float bend = Pi / 2 * std::max(0.0f, 1 - (isEnd ? 1 - v : v) / share) * (isEnd ? 1.0f : -1.0f);
        const float part = engine::Clamp01((v - share) / (1 - 2 * share));
        const float radius = (bend != 0 ? thick : engine::Lerp(thickFrom, thickTo, part)) * std::cos(bend);
        const float round = 2 * Pi * u;
        return engine::Lerp(from, to, part) + along * (thick * std::sin(bend)) +
               (side * std::cos(round) + up * std::sin(round)) * radius;
    });
}

Solids& Solids::Ring(Vec3 middle, Vec3 axis, float radius, float thickness, float wide)
{
    axis = glm::normalize(axis);
    const auto [side, up] = Across(axis);
    return Skin(Corners(radius, 24), 6, [&, side = side, up = up](float u, float v) {
        const float round = 2 * Pi * u, tube = 2 * Pi * v;
        const Vec3 out = side * std::cos(round) + up * std::sin(round);
        return middle + out * (radius + thickness * std::cos(tube)) + axis * (thickness * wide * std::sin(tube));
    });
}

Solids& Solids::Block(Vec3 middle, Vec3 size, const engine::Quat& turn)
{
    for (int axis = 0; axis < 3; ++axis)
        for (const float side : {-0.5f, 0.5f})
            Skin(1, 1, [&](float u, float v) {
                Vec3 at(0, 0, 0);
                at[axis] = side;
                at[(axis + 1) % 3] = side > 0 ? u - 0.5f : 0.5f - u;
                at[(axis + 2) % 3] = v - 0.5f;
                return middle + turn * (at * size);
            });
    return *this;
}

engine::Ref<engine::Mesh> Prop::Mesh()
{
    if (mesh) return mesh;
    Solids solids;
    build(solids);
    return mesh = solids.mesh;
}

Prop* Prop::NextToBuild()
{
    const auto next = std::ranges::find_if(all, [](const Prop* prop) { return !prop->mesh; });
    return next == all.end() ? nullptr : *next;
}

void Prop::ForgetAll()
{
    for (Prop* prop : all)
        if (prop->mesh) engine::Mesh::Destroy(prop->mesh);
}
