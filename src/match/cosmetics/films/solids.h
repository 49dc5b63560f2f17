#pragma once

#include "engine/graphics/material.h"

#include <vector>

// Bodies of balls, limbs and rings, gathered into one mesh. The films' shader reads what each piece is made of from its
// colour's alpha.
class Solids {
public:
    enum class Finish : uint8_t { Matt, Satin, Lacquer, Metal, Glowing };

    explicit Solids(engine::Ref<engine::Mesh> into = engine::Mesh::Create()); // what it held is gone
    static inline float density = 200; // pixels to a unit: small round bodies get no more corners than one sees
    Solids& Of(const engine::Color& color, Finish finish);
    Solids& Ball(engine::Vec3 middle, engine::Vec3 radii, int fineness = 16);
    Solids& Ball(engine::Vec3 middle, float radius, int fineness = 16)
    {
        return Ball(middle, engine::Vec3(radius, radius, radius), fineness);
    }
    Solids& Limb(engine::Vec3 from, engine::Vec3 to, float thickFrom, float thickTo, int fineness = 16); // round ends
    Solids& Ring(engine::Vec3 middle, engine::Vec3 axis, float radius, float thickness, float wide = 1);
    Solids& Block(engine::Vec3 middle, engine::Vec3 size, const engine::Quat& turn = engine::Quat(1, 0, 0, 0));

    // A surface that is seen from both sides: `at` gives its points for two numbers from 0 to 1, which are its
    // texture's as well.
    template <class At>
    Solids& Surface(int columns, int rows, At at)
    {
        const auto first = AddPoints(columns, rows, at);
        Join(first, columns, rows, true);
        return Join(first, columns, rows, false);
    }
    // The skin of a body: nobody sees it from within, which saves drawing half of it. Seen from outside, the second
    // number grows to the right of where the first one does.
    template <class At>
    Solids& Skin(int columns, int rows, At at)
    {
        return Join(AddPoints(columns, rows, at), columns, rows, true);
    }

    engine::Ref<engine::Mesh> mesh;

private:
    template <class At>
    uint32_t AddPoints(int columns, int rows, At at)
    {
        constexpr float Step = 1e-3f;
        const auto first = uint32_t(mesh->points.size());
        for (int row = 0; row <= rows; ++row)
            for (int column = 0; column <= columns; ++column) {
                const float u = float(column) / float(columns), v = float(row) / float(rows);
                // Not at the very edge, where the points of a pole fall together.
                const float x = std::clamp(u, 2 * Step, 1 - 2 * Step), y = std::clamp(v, 2 * Step, 1 - 2 * Step);
                Add(at(u, v), glm::cross(at(x + Step, y) - at(x - Step, y), at(x, y + Step) - at(x, y - Step)), {u, v});
            }
        return first;
    }
    void Add(engine::Vec3 point, engine::Vec3 normal, engine::Vec2 uv);
    Solids& Join(uint32_t first, int columns, int rows, bool isOutside);
    engine::Color color;
};

// A body that films share and that never changes. All are built one by one before the first film, because together
// they take longer than a frame has.
class Prop {
public:
    explicit Prop(void (*build)(Solids& solids), const char* picture = nullptr) : picture(picture), build(build)
    {
        all.push_back(this);
    }
    const char* const picture; // on it
    engine::Ref<engine::Mesh> Mesh();
    static Prop* NextToBuild(); // none: all are there
    static void ForgetAll();

private:
    static inline std::vector<Prop*> all;
    void (*build)(Solids& solids);
    engine::Ref<engine::Mesh> mesh;
};
