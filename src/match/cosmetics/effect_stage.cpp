#include "match/cosmetics/effect_stage.h"

#include "engine/core/time.h"
#include "engine/graphics/material.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/still_world.h"
#include "engine/ui/build.h"
#include "engine/ui/painter.h"
#include "match/presentation/match_page.h"

using engine::Color;
using engine::Object;
using engine::Ref;
using engine::Vec2;
using engine::Vec3;

namespace {

constexpr int OverTheWorld = 9200;
constexpr float ClothBelowMiddle = 30; // of the screen, in units of the page
constexpr float LeavingSeconds = 0.2f;
constexpr Vec3 Night{0.86f, 0.94f, 1.12f};

// A grid whose corners each have a light of their own.
class LitGrid final : public ui::Graphic {
public:
    std::vector<ui::Shape::Vertex> corners;
    std::vector<uint16_t> order; // three make a triangle
    void Paint(ui::Painter& painter) const override { painter.Triangles(corners, order, {}); }
};

Ref<engine::Material> Kept(const char* shader)
{
    static std::vector<Ref<engine::Material>> all;
    for (const auto& one : all)
        if (one->Shader() == shader) return one;
    return all.emplace_back(engine::Material::Create(shader));
}

// White, and as opaque as that tells for places from -1 to 1.
template <class Cover>
Ref<engine::Texture> White(Cover cover)
{
    constexpr int Side = 64;
    std::vector<engine::Color32> pixels;
    for (int i = 0; i < Side * Side; ++i) {
        const Vec2 at((float(i % Side) + 0.5f) * 2 / Side - 1, (float(i / Side) + 0.5f) * 2 / Side - 1);
        pixels.push_back(engine::ToBytes(engine::White.WithAlpha(cover(at))));
    }
    return engine::Texture::Create(Side, Side, std::move(pixels));
}

} // namespace

Ref<EffectStage> EffectStage::Open()
{
    const auto canvas =
        ui::CreateCanvas("CELEBRATION EFFECT CANVAS V109 GAME BOUNDS", ui::Canvas::Scaling::Pixels, {}, OverTheWorld);
    canvas->takesTouches = false;
    const auto stage = canvas->Owner().Add<EffectStage>();
    stage->page = ui::Build(Ref<Object>(&canvas->Owner()), {"CELEBRATION GAME BOUNDS", ui::Empty{}, ui::Centre{}});
    const auto light = stage->AddLayer("LAMPS")->Add<LitGrid>();
    light->isTarget = false;
    light->material = Kept("Vantrel/LampLight");
    stage->light = light;
    return stage;
}

Ref<Object> EffectStage::AddLayer(const char* name)
{
    constexpr float Everywhere = 6000;
    return ui::Build(page, {name, ui::Empty{}, ui::Centre{0, 0, Everywhere, Everywhere}});
}

Ref<ui::Shape> EffectStage::AddShape(const char* name, bool isLight)
{
    const auto shape = AddLayer(name)->Add<ui::Shape>();
    shape->isTarget = false;
    if (isLight) shape->material = Kept("Vantrel/AddedLight");
    return shape;
}

Ref<engine::Texture> EffectStage::SoftDisc()
{
    static const auto disc = White([](Vec2 p) {
        const float left = std::max(1 - glm::length(p), 0.0f);
        return left * left;
    });
    return disc;
}

Ref<engine::Texture> EffectStage::SoftSquare()
{
    static const auto square =
        White([](Vec2 p) { return engine::Clamp01((1 - std::max(std::abs(p.x), std::abs(p.y))) * 8); });
    return square;
}

void EffectStage::Leave()
{
    if (leavesAt > 0) return;
    leavesAt = engine::Time::Unscaled() + LeavingSeconds;
    page->Add<ui::CanvasGroup>();
}

void EffectStage::LateUpdate()
{
    if (leavesAt > 0) {
        const float left = (leavesAt - engine::Time::Unscaled()) / LeavingSeconds;
        if (left <= 0) return engine::Destroy(Ref<Object>(&Owner()));
        page->Get<ui::CanvasGroup>()->alpha = left;
        dark *= left;
        for (Lamp& lamp : lamps) lamp.light = lamp.light * left;
    }
    engine::StillWorld::Want();
    const MatchPage match;
    const float time = engine::Time::Unscaled();
    const Vec2 middle(-match.ViewCenterX() * MatchPage::UnitsPerWorldUnit, -ClothBelowMiddle);
    const Vec2 jolt = Vec2(13 * std::sin(92 * time), 10 * std::cos(80 * time)) * shake;
    page->transform.SetAnchoredPosition((middle + jolt) * match.scale);
    page->transform.SetLocalScale(match.scale * (1 + 0.028f * shake));
    Shine();
}

// Light changes slowly from place to place: it is worked out at the corners of a grid.
void EffectStage::Shine()
{
    constexpr int Columns = 44, Rows = 20;
    constexpr float Width = 2700, Height = 1240; // wider than the screen, for the shake
    auto& grid = static_cast<LitGrid&>(*light);
    grid.corners.clear();
    grid.order.clear();
    if (dark <= 0 && lamps.empty()) return;
    // On squarer screens its ends lie outside.
    constexpr float Step = Width / Columns;
    const float seen = float(engine::Screen::Width()) / MatchPage().scale / 2 +
                       std::abs(page->transform.AnchoredPosition().x) / MatchPage().scale + Step;
    const int hidden = std::clamp(int((Width / 2 - seen) / Step), 0, Columns / 2 - 1); // columns at each end
    const auto wide = uint16_t(Columns - 2 * hidden + 1);
    for (int row = 0; row <= Rows; ++row)
        for (int column = hidden; column <= Columns - hidden; ++column) {
            const Vec2 at((float(column) / Columns - 0.5f) * Width, (float(row) / Rows - 0.5f) * Height);
            Vec3 sum = engine::Lerp(Vec3(1, 1, 1), Night * ambient, dark);
            for (const Lamp& lamp : lamps) {
                const Vec2 away = (at - lamp.at) / Vec2(1, lamp.flat);
                const float left = std::pow(1 + glm::dot(away, away) / (lamp.reach * lamp.reach), -lamp.falloff);
                sum += Vec3(lamp.light.r, lamp.light.g, lamp.light.b) * left;
            }
            const auto shown = [](float linear) { return std::min(std::pow(linear, 1 / 2.2f) / 2, 1.0f); };
            grid.corners.push_back({at, {shown(sum.r), shown(sum.g), shown(sum.b)}});
            if (row == Rows || column == Columns - hidden) continue;
            const auto low = uint16_t(grid.corners.size() - 1), high = uint16_t(low + wide);
            for (const int corner : {int(low), int(high), high + 1, int(low), high + 1, low + 1})
                grid.order.push_back(uint16_t(corner));
        }
}
