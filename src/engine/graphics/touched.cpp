#include "engine/graphics/touched.h"

#include <algorithm>
#include <array>
#include <bit>

namespace engine {

namespace {

constexpr int Columns = 64, Rows = 32;
std::array<uint64_t, Rows> cells; // a bit for each column
bool isEverywhere = true;

struct Box {
    Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    void Add(const Vec4& seen)
    {
        const Vec2 at = Vec2(seen) / seen.w;
        low = glm::min(low, at);
        high = glm::max(high, at);
    }
};

} // namespace

void Touched::Everywhere()
{
    isEverywhere = true;
    cells.fill(~uint64_t(0));
}

void Touched::Nowhere()
{
    isEverywhere = false;
    cells.fill(0);
}

void Touched::Add(Vec2 low, Vec2 high)
{
    constexpr float Margin = 0.01f; // a ball's smooth edge lies a little outside its body
    low = (low - Margin) * 0.5f + 0.5f;
    high = (high + Margin) * 0.5f + 0.5f;
    if (low.x >= 1 || low.y >= 1 || high.x <= 0 || high.y <= 0) return;
    const auto cell = [](float at, int count) { return std::clamp(int(at * float(count)), 0, count - 1); };
    const int from = cell(low.x, Columns), to = cell(high.x, Columns);
    const uint64_t marks = (~uint64_t(0) >> (Columns - 1 - to + from)) << from;
    for (int row = cell(low.y, Rows); row <= cell(high.y, Rows); ++row) cells[size_t(row)] |= marks;
}

void Touched::Add(std::span<const BatchVertex> vertices, std::span<const uint16_t> triangles, const Mat4& view)
{
    for (size_t i = 0; i < triangles.size() && !isEverywhere; i += 3) {
        Box box;
        for (const uint16_t corner : triangles.subspan(i, 3)) box.Add(view * Vec4(vertices[corner].place, 1));
        Add(box.low, box.high);
    }
}

// As far as its corners reach however it is turned: a ball's shader turns the ball's square to the eye.
void Touched::Add(const Bounds& body, const Mat4& place, const Mat4& view)
{
    if (isEverywhere) return;
    const Vec3 middle(place * Vec4(body.center, 1));
    const float reach = glm::length(glm::mat3(place) * body.size) * 0.5f;
    Box box;
    for (const Vec2 side : {Vec2(-1, -1), Vec2(-1, 1), Vec2(1, -1), Vec2(1, 1)})
        box.Add(view * Vec4(middle + Vec3(side * reach, 0), 1));
    Add(box.low, box.high);
}

// Each box takes as many rows as are touched in the same columns.
std::vector<Rect> Touched::Take()
{
    std::vector<Rect> boxes;
    for (size_t row = 0; row < Rows; ++row)
        while (const uint64_t left = cells[row]) {
            const int from = std::countr_zero(left), wide = std::countr_one(left >> from);
            const uint64_t marks = (~uint64_t(0) >> (Columns - wide)) << from;
            size_t end = row;
            while (end < Rows && (cells[end] & marks) == marks) cells[end++] &= ~marks;
            boxes.push_back({float(from) / Columns, float(row) / Rows, float(wide) / Columns, float(end - row) / Rows});
        }
    Nowhere();
    return boxes;
}

} // namespace engine
