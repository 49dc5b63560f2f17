#include "tournaments/cups/kit.h"

#include "Localization/language_selector.h"
#include "avatars/avatar_view.h"
#include "engine/graphics/shapes.h"
#include "home/home_layout.h"
#include "tournaments/cups/service.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <map>

namespace cups {

namespace {

constexpr float Density = 2; // pixels for each unit

Color ColorAt(const Look& look, float at)
{
    const auto& colors = look.colors;
    for (size_t i = 1; i < colors.size(); ++i)
        if (at <= colors[i].first)
            return engine::Lerp(colors[i - 1].second, colors[i].second,
                                engine::InverseLerp(colors[i - 1].first, colors[i].first, at));
    return colors.back().second;
}

// Only as wide as its corners: the middle is stretched when it is drawn.
Ref<engine::Sprite> Paint(float width, float height, const Look& look)
{
    const int w = int(std::lround(width * Density)), h = int(std::lround(height * Density));
    const auto texture = engine::Texture::Create(w, h);
    const auto pixels = texture->Edit();
    const engine::Vec2 half = engine::Vec2(float(w), float(h)) / 2.0f;
    const float radius = std::min({look.radius * Density, half.x, half.y}), rim = look.rimWidth * Density;
    for (int y = 0; y < h; ++y) {
        const Color fill = ColorAt(look, 1 - (float(y) + 0.5f) / float(h));
        for (int x = 0; x < w; ++x) {
            const engine::Vec2 p = engine::Vec2(float(x) + 0.5f, float(y) + 0.5f) - half;
            const float inside =
                rim > 0 ? engine::RoundedCoverage(p, half - engine::Vec2(rim, rim), std::max(radius - rim, 0.0f)) : 1;
            const Color color = engine::Lerp(look.rim, fill, inside);
            pixels[size_t(y * w + x)] =
                engine::ToBytes(color.WithAlpha(color.a * engine::RoundedCoverage(p, half, radius)));
        }
    }
    texture->SetDensity(Density);
    const float edge = std::floor(width / 2);
    return engine::Sprite::Create(texture, {.border = {edge, 0, edge, 0}}, "Plate");
}

Ref<engine::Sprite> Plate(const ui::TopLeft& place, const Look& look)
{
    static std::map<std::vector<float>, Ref<engine::Sprite>> plates;
    const float width = std::min(place.w, 2 * std::ceil(look.radius + look.rimWidth) + 2);
    std::vector<float> key{width, place.h, look.radius, look.rimWidth};
    const auto add = [&](const Color& c) { key.insert(key.end(), {c.r, c.g, c.b, c.a}); };
    add(look.rim);
    for (const auto& [at, color] : look.colors) {
        key.push_back(at);
        add(color);
    }
    Ref<engine::Sprite>& plate = plates[key];
    if (!plate) plate = Paint(width, place.h, look);
    return plate;
}

} // namespace

Ref<Object> AddPanel(Ref<Object> parent, std::string name, const ui::TopLeft& place, const Look& look)
{
    const auto panel = ui::Build(parent, {std::move(name), ui::Box{}, place});
    panel->Get<ui::Image>()->sprite = Plate(place, look);
    panel->Get<ui::Image>()->type = ui::Image::Type::Sliced;
    return panel;
}

ui::Piece Words(std::string name, std::string text, const ui::TopLeft& place, float size, const Color& color,
                engine::Anchor alignment)
{
    return {std::move(name), ui::Label{std::move(text), size, ui::Bold, color, alignment, {}, int(size * 0.55f)},
            place};
}

Ref<Object> AddButton(Ref<Object> parent, const std::string& name, const std::string& caption, const ui::TopLeft& place,
                      const Look& look, float letters, std::function<void()> click)
{
    const auto panel = AddPanel(parent, name, place, look);
    panel->Get<ui::Image>()->isTarget = true;
    const auto button = panel->Add<ui::Button>();
    button->graphic = panel->Get<ui::Image>();
    home::AddClickSound(*panel);
    button->OnClick(std::move(click));
    if (!caption.empty()) {
        const auto words = ui::Build(panel, Words("Label", caption, {8, 0, place.w - 16, place.h}, letters));
        words->Add<ui::Shadow>()->offset = {0, -2};
    }
    return panel;
}

ui::TopLeft Sided(const ui::TopLeft& place, float parentWidth)
{
    if (!VantrelGlobalLanguageSelectorV172::CurrentLanguageIsRtl()) return place;
    return {parentWidth - place.x - place.w, place.y, place.w, place.h};
}

void AddAmount(Ref<Object> parent, const std::string& amount, const ui::TopLeft& place, float size)
{
    const float coin = size + 4, gap = size / 4;
    const auto made = ui::Build(
        parent, {{"Prize coin", ui::Picture{Common + "VRXOrig text_cSymbol", {}, true}, ui::TopLeft{}},
                 {"Coin amount", ui::Label{amount, size, ui::Bold, {}, engine::Anchor::MiddleLeft}, ui::TopLeft{}}});
    const auto text = made[1]->Get<ui::Text>();
    text->wraps = false;
    text->foreign = true;
    const float width = text->PreferredWidth(), left = place.x + (place.w - coin - gap - width) / 2;
    ui::Put(*made[0], ui::TopLeft{left, place.y + (place.h - coin) / 2, coin, coin});
    ui::Put(*made[1], ui::TopLeft{left + coin + gap, place.y, width + 4, place.h});
}

void ShowFace(Ref<Object> slot, const LegendTournamentPlayer* player)
{
    if (!player) return;
    if (player->uid == Service().LocalUid())
        PoolAvatarHudView::TryAttach(slot);
    else
        PoolAvatarHudView::TryAttachTopAvatarV1225659(slot, player->avatar_data);
}

std::string Compact(int64_t amount)
{
    constexpr struct {
        double size;
        const char* sign;
    } Units[] = {{1e9, "B"}, {1e6, "M"}, {1e3, "K"}};
    for (const auto& [size, sign] : Units) {
        const double tenths = std::round(std::abs(double(amount)) / size * 10); // 999,960 is a million, not "1000K"
        if (tenths < 10) continue;
        char text[32];
        std::snprintf(text, sizeof text, "%s%.*f%s", amount < 0 ? "-" : "", std::fmod(tenths, 10) != 0, tenths / 10,
                      sign);
        return text;
    }
    return std::to_string(amount);
}

} // namespace cups
