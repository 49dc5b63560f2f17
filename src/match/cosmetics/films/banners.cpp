#include "match/cosmetics/films/black_film.h"
#include "match/cosmetics/films/solids.h"
#include "match/cosmetics/sparks.h"

using engine::Color;
using engine::Object;
using engine::Pi;
using engine::Ref;
using engine::Vec2;
using engine::Vec3;
using Finish = Solids::Finish;

namespace {

constexpr Color Silver = Color::Hex(0xb9c2d2), Gold = Color::Hex(0xf0b846);

Prop Board(
    [](Solids& board) {
        board.Of(engine::White, Finish::Matt).Surface(20, 2, [](float u, float v) {
            return Vec3((u - 0.5f) * 2.5f, (v - 0.5f) * 0.78f, 0.05f * std::sin(u * 7));
        });
    },
    "VRXCinematicsV2/NoobBanner");
Prop Frame([](Solids& frame) {
    for (const float side : {-1.27f, 1.27f})
        frame.Of(Silver, Finish::Metal)
            .Limb({side, -0.62f, -0.02f}, {side, 0.46f, -0.02f}, 0.04f, 0.04f, 12)
            .Of(Gold, Finish::Metal)
            .Ball({side, 0.50f, -0.02f}, 0.07f, 14);
});
Prop Pole([](Solids& pole) {
    pole.Of(Silver, Finish::Metal)
        .Limb({0, -0.15f, 0}, {0, 0.96f, 0}, 0.03f, 0.03f, 12)
        .Of(Gold, Finish::Metal)
        .Ball({0, 1.00f, 0}, 0.065f, 14);
});

// The black one holds up a board for his opponent to read.
class Noob final : public BlackFilm {
public:
    explicit Noob(EffectStage& stage) : BlackFilm(stage), light(stage.AddLight("STARS"))
    {
        board = set.Node("3D folding NOOB board", set.World());
        set.Add("3D lit graphic: NOOB", board, Board);
        set.Add("metallic frame", board, Frame);
    }

    void Show(float time) override
    {
        black.Take(Black::Stands, Black::RaisesBoth, (time - 0.4f) / 0.5f, time);
        ShowRing(time, 0.30f);
        const float open = Between(0.68f, 1.28f, time), gone = Between(6.0f, 5.5f, time);
        board->transform.SetLocalPosition({0, (2.2f + 0.49f * open) * gone, -0.36f});
        board->transform.SetLocalScale(Vec3(std::max(open, 0.005f), std::max(open, 0.02f), 1) * std::max(gone, 0.001f));
        board->transform.SetLocalAngles({0, 85 * (1 - open), 1.5f * std::sin(8 * time)});
        stage.shake = time > 1.2f ? std::max(0.0f, 1 - (time - 1.2f) / 0.45f) : 0;
        const Vec2 middle = set.OnPage({0, 2.7f, -0.36f});
        stage.lamps.push_back({middle, 380, 1.6f, Color{1.0f, 0.82f, 0.5f} * (1.3f * open * gone)});
        light->triangles.clear();
        for (int i = 0; i < 44; ++i) { // a fanfare around the board
            const float far = engine::Clamp01((time - 0.9f - 0.5f * Lot(i, 1)) / 1.6f), angle = 2.399963f * float(i);
            const float twinkle = 0.5f + 0.5f * std::sin(12 * time + float(i));
            const Vec2 at =
                middle + Vec2(std::cos(angle), 0.62f * std::sin(angle)) * (120 + (300 + 130 * Lot(i, 2)) * far);
            const Color hue = i % 2 ? Color{0.35f, 0.62f, 1} : Color{1, 0.80f, 0.32f};
            const float alpha = std::min(far * 6, 1.0f) * gone * (0.35f + 0.65f * twinkle);
            const float size = 12 + 16 * twinkle;
            sparks::AddGlow(light->triangles, at, {size * 2.6f, size * 0.28f}, hue.WithAlpha(alpha));
            sparks::AddGlow(light->triangles, at, {size * 0.28f, size * 2.6f}, hue.WithAlpha(alpha));
            sparks::AddGlow(light->triangles, at, size, hue.WithAlpha(alpha));
        }
    }

private:
    Ref<ui::Shape> light;
    Ref<Object> board;
};

Black::Pose Mirrored(const Black::Pose& pose)
{
    const auto other = [](std::array<Vec3, 3> limb) {
        for (Vec3& joint : limb) joint.x = -joint.x;
        return limb;
    };
    Black::Pose mirrored = pose;
    for (int side = 0; side < 2; ++side) {
        mirrored.arms[side] = other(pose.arms[1 - side]);
        mirrored.legs[side] = other(pose.legs[1 - side]);
    }
    mirrored.head.x = -pose.head.x;
    mirrored.turn = pose.turn * Vec3(-1, 1, -1);
    return mirrored;
}

// The black one dances with a flag, in a rain of paper.
class Dance final : public BlackFilm {
public:
    explicit Dance(EffectStage& stage) : BlackFilm(stage)
    {
        pole = set.Node("WAVING PERU FLAG 3D rig", set.World());
        set.Add("metallic flag pole", pole, Pole);
        fabric = engine::Mesh::Create();
        set.Add("waving red white red fabric mesh", pole, fabric, set.LookOf("VRXCinematicsV2/PeruFlag"));
        before = stage.AddShape("PAPER");
        behind->texture = before->texture = EffectStage::SoftSquare();
    }

    void Show(float time) override
    {
        static const Black::Pose Other = Mirrored(Black::Dances);
        constexpr float Beat = 5.4f;
        const float begins = Between(0.3f, 0.7f, time), sway = 0.5f + 0.5f * std::sin(Beat * time);
        if (begins < 1)
            black.Take(Black::Stands, Black::Dances, begins, time);
        else
            black.Take(Other, Black::Dances, sway, time);
        ShowRing(time, 0.34f);
        black.Root()->transform.SetLocalPosition({0, 0.17f * std::abs(std::sin(Beat * time)) * begins, 0});
        black.Root()->transform.SetLocalAngles(
            {0, 17 * std::sin(2.7f * time) * begins, 5 * std::sin(Beat * time) * begins});
        const float size = black.Root()->transform.LocalScale().x;
        pole->transform.SetLocalPosition(black.Root()->transform.PointToWorld(black.Hand(1)) -
                                         set.World()->transform.Position());
        pole->transform.SetLocalAngles({0, 7 * std::sin(2.6f * time), 10 * std::sin(Beat * time) - 8});
        pole->transform.SetLocalScale(size);
        stage.lamps.push_back({Floor + Vec2(60, 480), 420, 1.6f, Color{1.2f, 0.62f, 0.55f} * begins});
        WaveFlag(time);
        DropPaper(time, std::min(Between(0.2f, 0.6f, time), Between(6.2f, 5.5f, time)));
    }

private:
    void WaveFlag(float time)
    {
        Solids(fabric).Of(engine::White, Finish::Matt).Surface(24, 8, [time](float u, float v) {
            const float x = 1.3f * u, y = 0.22f + 0.70f * v;
            return Vec3(x, y + 0.045f * x * std::sin(4.5f * x - 5.1f * time),
                        0.045f * std::sin(5 * time + 8.4f * y) * u + 0.16f * x * std::sin(3.6f * x - 6.5f * time));
        });
    }

    // Flat pieces: as bodies they would take the whole page into the film's picture.
    void DropPaper(float time, float there)
    {
        behind->triangles.clear();
        before->triangles.clear();
        for (int i = 0; i < 40; ++i) {
            const float n = float(i), turn = 2.399963f * n;
            const Vec3 at(engine::Repeat(0.12f * time + 0.87f * n, 6.3f) - 3.1f,
                          4.0f - 4.3f * engine::Repeat(0.36f * time + 0.37f * n, 1), 0.9f * std::sin(turn * n));
            const engine::Quat way = engine::Euler(105 * time + 40 * n, turn * engine::RadToDeg, 80 * time);
            const float size = there * (0.7f + 0.2f * std::sin(6 * time + n));
            const Vec3 across = way * Vec3(0.05f * size, 0, 0), along = way * Vec3(0, 0.085f * size, 0);
            const float light = 0.5f + 0.5f * std::abs(glm::dot(way * Vec3(0, 0, 1), Vec3(-0.35f, 0.66f, -0.66f)));
            const Color paint = i % 2 ? Color::Hex(0xfcf8ea) : Color::Hex(0xe61224);
            const auto corner = [&](float x, float y) {
                return ui::Shape::Vertex{set.OnPage(at + across * x + along * y),
                                         (paint * light).WithAlpha(1),
                                         {x / 2 + 0.5f, y / 2 + 0.5f}};
            };
            const ui::Shape::Vertex corners[] = {corner(-1, -1), corner(-1, 1), corner(1, -1), corner(1, 1)};
            auto& shape = at.z > 0 ? behind : before;
            for (const int c : {0, 1, 2, 2, 1, 3}) shape->triangles.push_back(corners[c]);
        }
    }

    Ref<Object> pole;
    Ref<engine::Mesh> fabric;
    Ref<ui::Shape> before;
};

} // namespace

std::unique_ptr<Film> NoobBanner(EffectStage& stage) { return std::make_unique<Noob>(stage); }
std::unique_ptr<Film> PeruDance(EffectStage& stage) { return std::make_unique<Dance>(stage); }
