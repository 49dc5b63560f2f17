#include "desk/shop/purchased.h"

#include "desk/shop/question.h"
#include "desk/shop/sections.h"
#include "engine/core/time.h"
#include "engine/graphics/shapes.h"
#include "kit/window.h"

#include <cmath>
#include <random>

using engine::Clamp01;
using engine::Color;
using engine::Vec2;

namespace classic {

namespace {

constexpr Color Veil{0, 0.012f, 0.03f, 0.66f};
constexpr float MiddleY = 28;
constexpr Color Colors[] = {{1, 0.84f, 0.18f}, {1, 0.32f, 0.3f},  {0.3f, 0.9f, 0.35f}, {0.35f, 0.85f, 1},
                            {1, 1, 1},         {1, 0.45f, 0.85f}, {1, 0.62f, 0.15f}};

float Between(float low, float high)
{
    static std::mt19937 random{std::random_device{}()};
    return std::uniform_real_distribution(low, high)(random);
}

// One object draws all pieces: each is a quad that falls, turns and flutters.
class Confetti final : public engine::Component {
public:
    void Awake() override
    {
        shape = Owner().Add<ui::Shape>();
        shape->isTarget = false;
        AddWave(70, 0);
        AddWave(40, 0.28f);
    }
    void Update() override
    {
        const float dt = engine::Time::UnscaledDelta();
        age += dt;
        shape->triangles.clear();
        for (size_t i = 0; i < pieces.size(); ++i)
            if (Piece& piece = pieces[i]; age >= piece.bornAt && age < piece.bornAt + piece.life) {
                Move(piece, dt);
                Draw(piece, age - piece.bornAt, float(i));
            }
    }

private:
    struct Piece {
        float bornAt, life;
        Vec2 place, size, speed;
        float turn, spin;
        Color color;
    };
    void AddWave(int count, float after)
    {
        for (int i = 0; i < count; ++i) {
            const float edge = Between(7, 13), angle = Between(15, 165) * engine::Pi / 180, speed = Between(260, 620);
            const bool isDot = Between(0, 1) < 0.35f;
            pieces.push_back({after,
                              Between(1.2f, 1.9f),
                              {Between(-60, 60), Between(-10, 10) + MiddleY},
                              isDot ? Vec2(edge, edge) : Vec2(0.7f * edge, 1.6f * edge),
                              {speed * std::cos(angle) * 1.35f, speed * std::sin(angle)},
                              Between(0, 2 * engine::Pi),
                              Between(-9.4f, 9.4f),
                              Colors[size_t(Between(0, std::size(Colors) - 0.01f))]});
        }
    }
    static void Move(Piece& piece, float dt)
    {
        constexpr float Gravity = 760, Drag = 1.2f;
        piece.speed += Vec2(-Drag * piece.speed.x, -Gravity) * dt;
        piece.place += piece.speed * dt;
        piece.turn += piece.spin * dt;
    }
    void Draw(const Piece& piece, float pieceAge, float number)
    {
        const float flutter = 0.35f + 0.65f * std::abs(std::sin(9 * (pieceAge + number)));
        const Color color = piece.color.WithAlpha(Clamp01((1 - pieceAge / piece.life) / 0.3f));
        const Vec2 along(std::cos(piece.turn), std::sin(piece.turn)), across(-along.y, along.x);
        const auto corner = [&](float x, float y) {
            return ui::Shape::Vertex{
                piece.place + along * (x * piece.size.x * flutter / 2) + across * (y * piece.size.y / 2), color};
        };
        for (const auto& [x, y] : {std::pair(-1, -1), {-1, 1}, {1, 1}, {-1, -1}, {1, 1}, {1, -1}})
            shape->triangles.push_back(corner(float(x), float(y)));
    }

    Ref<ui::Shape> shape;
    std::vector<Piece> pieces;
    float age = 0;
};

// A small star of four rays that flares up once.
class Spark final : public engine::Component {
public:
    explicit Spark(float after) : age(-after) {}
    void Awake() override
    {
        star = Owner().Add<ui::Shape>();
        star->isTarget = false;
        Update();
    }
    void Update() override
    {
        constexpr float Seconds = 0.6f, Length = 20, Half = 2;
        age += engine::Time::UnscaledDelta();
        const float way = Clamp01(age / Seconds), light = std::sin(engine::Pi * way);
        const Color core = Color(1, 1, 0.85f, light), end = core.WithAlpha(0);
        star->triangles.clear();
        for (int i = 0; i < 4; ++i) {
            const float turn = engine::Pi / 2 * (float(i) + way);
            const Vec2 ray(std::cos(turn), std::sin(turn)), side = Vec2(-ray.y, ray.x) * Half;
            star->triangles.insert(star->triangles.end(),
                                   {{side, core}, {ray * (Length * (0.2f + 1.1f * light)), end}, {-side, core}});
        }
        if (way >= 1) engine::Destroy(Ref<Object>(&Owner()));
    }

private:
    Ref<ui::Shape> star;
    float age;
};

// The page springs into its place while a white flash fades, and the rays go on turning.
class Celebration final : public engine::Component {
public:
    Celebration(const Ref<Object>& rays, const Ref<ui::Image>& flash) : rays(rays), flash(flash) {}
    void Awake() override { Update(); }
    void Update() override
    {
        const float left = Clamp01(age / 0.38f) - 1;
        Owner().transform.SetLocalScale(0.45f + 0.55f * (1 + 2.9f * left * left * left + 1.9f * left * left));
        flash->color.a = 0.75f * Clamp01(1 - age / 0.35f);
        rays->transform.SetLocalRotation(engine::TurnZ(-22 * age));
        rays->transform.SetLocalScale(1 + 0.05f * std::sin(3.2f * age) + std::max(0.5f - age, 0.0f) * 0.6f);
        age += engine::Time::UnscaledDelta();
    }

private:
    Ref<Object> rays;
    Ref<ui::Image> flash;
    float age = 0;
};

} // namespace

Ref<Object> CelebrateCue(Ref<Object> screen, const ShopProduct& cue, std::function<void()> close)
{
    const auto cover = ui::Build(screen, {"CUE PURCHASED POPUP V1", ui::Empty{}, ui::Fill{}});
    kit::Shield(cover, "VEIL", Veil);
    const auto page = AddPage(cover, NameOf(cue) + "  Cue Purchased", close);
    // Stretched as a whole, so that the rays turn within an ellipse.
    const auto holder = ui::Build(page, {"PURCHASED SUNBURST HOLDER V1", ui::Empty{}, ui::Centre{0, 18, 290, 290}});
    holder->transform.SetLocalScale({2.25f, 1, 1});
    holder->SetSiblingIndex(0);
    const auto rays = ui::Build(holder, {"PURCHASED SUNBURST V1", ui::Picture{Art + "VRXBlue Sunburst"}, ui::Fill{}});
    AddLyingCue(page, cue.id, MiddleY);
    ui::Build(page, {"PURCHASED OK V1", Key(Plate::Go, "OK", 26, std::move(close)), ui::Centre{0, -118, 196, 52}});
    ui::Build(page, {"PURCHASED CONFETTI V1", ui::Empty{}, ui::Fill{}})->Add<Confetti>();
    for (int i = 0; i < 14; ++i)
        ui::Build(page, {"PURCHASED TWINKLE V1", ui::Empty{},
                         ui::Centre{Between(-320, 320), Between(-26, 26) + MiddleY, 26, 26}})
            ->Add<Spark>(0.1f + 0.09f * float(i));
    for (const char* inFront : {PageTitle, PageCross}) page->Find(inFront)->MakeLast();
    const auto flash =
        ui::Build(page, {"PURCHASED FLASH V1", ui::Box{engine::White}, ui::Fill{3, 3, 3, 3}})->Get<ui::Image>();
    flash->sprite = engine::RoundedBox(18);
    flash->type = ui::Image::Type::Sliced;
    page->Add<Celebration>(rays, flash);
    return cover;
}

} // namespace classic
