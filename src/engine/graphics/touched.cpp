#include "engine/graphics/touched.h"

#include <glm/gtc/matrix_access.hpp>

#include <algorithm>
#include <array>
#include <bit>

namespace engine {

namespace {

constexpr int Columns = 64, Rows = 32;
std::array<uint64_t, Rows> cells; // a bit for each column
bool isEverywhere = true;

bool IsAsked() { return Touched::isShown && !isEverywhere; }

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
    for (size_t i = 0; i < triangles.size() && IsAsked(); i += 3) {
        const auto corner = [&](size_t n) { return Vec2(view * Vec4(vertices[triangles[i + n]].place, 1)); };
        const Vec2 a = corner(0), b = corner(1), c = corner(2);
        Add(glm::min(a, glm::min(b, c)), glm::max(a, glm::max(b, c)));
    }
}

// As far as it reaches however it is turned: a ball's shader turns the ball's square to the eye.
void Touched::Add(const Bounds& body, const Mat4& place, const Mat4& view)
{
    if (!IsAsked()) return;
    const Vec2 middle(view * place * Vec4(body.center, 1));
    const float radius = glm::length(glm::mat3(place) * body.size) * 0.5f;
    const Vec2 reach = radius * Vec2(glm::length(Vec3(glm::row(view, 0))), glm::length(Vec3(glm::row(view, 1))));
    Add(middle - reach, middle + reach);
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
