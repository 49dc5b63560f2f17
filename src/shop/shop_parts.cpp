#include "shop/shop_parts.h"

#include "device/account_level.h"
#include "engine/core/time.h"
#include "engine/storage/assets.h"
#include "kit/button.h"
#include "kit/line.h"
#include "kit/looks.h"
#include "kit/surface.h"
#include "shop/cue_animation.h"
#include "shop/product_texts.h"
#include "shop/remote_art.h"
#include "shop/shop_catalog.h"

#include <algorithm>
#include <cmath>

using engine::Anchor;
using engine::Color;
using engine::Object;
using engine::Ref;
using engine::Sprite;
using ui::TopLeft;

namespace shop {

namespace {

const std::string Folder = "VRXMobileTourOriginalV3550/";
constexpr float LookEvery = 0.6f;

class AwaitedPicture final : public engine::Component {
public:
    AwaitedPicture(std::string productId, std::function<void(ui::Image&, engine::Vec2)> fit,
                   Ref<Sprite> (*picture)(const ShopProduct&))
        : productId(std::move(productId)), fit(std::move(fit)), picture(picture)
    {
    }
    void Awake() override { Look(); }
    void Update() override
    {
        if (engine::Time::Unscaled() >= nextLook) Look();
    }

private:
    void Look()
    {
        const bool isAlive = VantrelGlobalAtlasAnimator::IsAlive(productId);
        nextLook = isAlive ? 0 : engine::Time::Unscaled() + LookEvery;
        const auto image = Owner().Get<ui::Image>();
        const ShopProduct* product = VantrelGlobalShopCatalog::Find(productId);
        if (product) PoolRemoteCueAssets::RequestProduct(*product, product->IsAnimated());
        image->sprite = product ? picture(*product) : Ref<Sprite>{};
        image->color = image->sprite ? engine::White : engine::Clear;
        if (!image->sprite) return;
        fit(*image, image->sprite->Pixels().Size());
        const bool isAwaited =
            PoolRemoteCueAssets::HasRemoteArt(*product) && !PoolRemoteCueAssets::TryGetSprite(productId);
        SetEnabled(isAlive || isAwaited); // else it stays as it is
    }

    std::string productId;
    std::function<void(ui::Image&, engine::Vec2)> fit;
    Ref<Sprite> (*picture)(const ShopProduct&);
    float nextLook = 0;
};

std::string Coin(bool isGold)
{
    return Folder + (isGold ? "individual/text_gSymbolBig" : "individual/text_cSymbolBig");
}

Ref<Object> AddKey(Ref<Object> parent, std::string name, const TopLeft& place, kit::Style style,
                   std::function<void()> click)
{
    return ui::Build(parent, {std::move(name), kit::Button("", std::move(click), style), place});
}

constexpr ui::Fill Inside{4, 0, 4, 0};

} // namespace

ui::Piece Words(std::string name, std::string text, const TopLeft& place, float size, Anchor alignment,
                const engine::Color& color)
{
    return {std::move(name), kit::Words(std::move(text), size, alignment, color), place};
}

ui::Piece Art(std::string name, const std::string& picture, const TopLeft& place)
{
    return {std::move(name), ui::Fitted(Folder + picture), place};
}

Ref<Object> AddCase(Ref<Object> parent, const ui::Place& place, const CaseLook& look)
{
    // The lining is blue above and nearly black below, under a lamp at its upper edge.
    const auto light = [look](engine::Vec2 at) {
        const auto spot = [&](engine::Vec2 middle, engine::Vec2 reach) {
            const engine::Vec2 away = (at - middle) / reach;
            return std::exp(-glm::dot(away, away));
        };
        constexpr float Lining = 1.07f; // how much lighter than white its picture may be
        const Color lamp = Color(0.12f, 0.165f, 0.24f) * spot({0.5f, -0.02f}, {0.55f, 0.3f});
        const Color lining = engine::Lerp(Color::Hex(0x081428), Color::Hex(0x1b3f76), std::pow(1 - at.y, 1.3f)) + lamp;
        const Color lit =
            engine::Lerp(lining * Lining, look.light, look.strength * spot({0.47f, 0.56f}, {0.5f, 0.42f}));
        const float grey = 0.3f * lit.r + 0.5f * lit.g + 0.2f * lit.b;
        return engine::Lerp(lit, Color(grey, grey, grey), look.isGrey ? 0.45f : 0).WithAlpha(1);
    };
    return kit::AddSurface(parent, "CASE", place,
                           {.picture = engine::Assets::Texture(Folder + "individual/" + look.picture),
                            .radius = look.radius,
                            .light = light});
}

void ShowProduct(const Ref<ui::Image>& image, const std::string& productId,
                 std::function<void(ui::Image&, engine::Vec2)> fit, Ref<Sprite> (*picture)(const ShopProduct&))
{
    image->Owner().Add<AwaitedPicture>(productId, std::move(fit), picture);
}

bool IsLocked(const ShopProduct& product)
{
    return product.IsCue() && !StandingOf(product).isOwned &&
           product.fromRank > PoolAccountLevelProgression::ResolveAccountLevel();
}

void AddSelect(Ref<Object> parent, const TopLeft& place, float letters, const ShopProduct& product, const char* state,
               std::function<void()> click)
{
    const bool isChosen = StandingOf(product).isChosen;
    const auto key =
        AddKey(parent, "SELECT " + product.id, place, isChosen ? kit::Style::Go : kit::Style::Blue, std::move(click));
    std::vector<kit::Part> parts{{"SELECT STATE", letters, state}};
    if (isChosen) parts.insert(parts.begin(), {"TICK", letters * 1.2f, "", "AvatarPlus/Page/Tick"});
    kit::AddLine(key, "LINE", Inside, parts);
}

// In two lines where it is too narrow for one.
void AddSell(Ref<Object> parent, const TopLeft& place, float letters, const ShopProduct& product,
             std::function<void()> click)
{
    const auto key = AddKey(parent, "SELL " + product.id, place, kit::Style::Dark, std::move(click));
    const kit::Part word{"SELL LABEL", letters, "SELL"},
        coin{"SELL COIN", letters * 1.1f, "", Coin(false), engine::White, place.w > 2 * place.h ? 12.0f : 0},
        price{"SELL PRICE", letters, SellPriceText(product)};
    if (place.w > 2 * place.h) return void(kit::AddLine(key, "LINE", Inside, {word, coin, price}));
    const float half = place.h * 0.5f, edge = place.h * 0.06f;
    kit::AddLine(key, "LINE", ui::Fill{1, half, 1, edge}, {word});
    kit::AddLine(key, "LINE", ui::Fill{1, edge, 1, half}, {coin, price}, 4);
}

void AddBuy(Ref<Object> parent, const TopLeft& place, float letters, const char* verb, const ShopProduct& product,
            std::function<void()> click)
{
    const bool isLocked = IsLocked(product);
    const auto key =
        AddKey(parent, "BUY " + product.id, place, isLocked ? kit::Style::Dark : kit::Style::Go, std::move(click));
    const Color color = isLocked ? Color::Hex(0xc3c9d4) : engine::White;
    kit::AddLine(key, "LINE", Inside,
                 {{"BUY LABEL", letters, verb, "", color},
                  {"PRICE COIN", letters * 1.28f, "", Coin(IsPricedInGold(product)), engine::White, letters * 0.25f},
                  {"PRICE", letters * 1.12f, PriceText(product), "", color}},
                 12);
}

} // namespace shop
