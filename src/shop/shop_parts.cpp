#include "shop/shop_parts.h"

#include "engine/core/time.h"
#include "engine/graphics/shapes.h"
#include "engine/storage/assets.h"
#include "kit/button.h"
#include "shop/cue_animation.h"
#include "shop/product_texts.h"
#include "shop/shop_catalog.h"

#include <algorithm>
#include <map>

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
        image->sprite = product ? picture(*product) : Ref<Sprite>{};
        image->color = image->sprite ? engine::White : engine::Clear;
        if (!image->sprite) return;
        fit(*image, image->sprite->Pixels().Size());
        SetEnabled(isAlive); // else it stays as it is
    }

    std::string productId;
    std::function<void(ui::Image&, engine::Vec2)> fit;
    Ref<Sprite> (*picture)(const ShopProduct&);
    float nextLook = 0;
};

// Plates keep their round corners at any size.
Ref<Sprite> Plate(const std::string& picture)
{
    static std::map<std::string, Ref<Sprite>> plates;
    Ref<Sprite>& plate = plates[picture];
    const auto texture = plate ? Ref<engine::Texture>{} : engine::Assets::Texture(Folder + picture);
    if (!texture) return plate;
    const float corner = float(std::min(texture->Width(), texture->Height())) * 0.22f;
    return plate = Sprite::Create(texture, {.border = {corner, corner, corner, corner}});
}

// Cut out of a whole button, of which cards have no room for.
Ref<Sprite> TickBox(bool isTicked)
{
    constexpr engine::Rect Box{22, 27, 62, 62};
    const auto texture = engine::Assets::Texture(Folder + "individual/buttonSelect" + (isTicked ? "edCue" : "Cue"));
    return texture ? Sprite::Create(texture, {.rect = Box}) : Ref<Sprite>{};
}

const char* Coin(bool isGold) { return isGold ? "individual/text_gSymbol" : "individual/text_cSymbol"; }

} // namespace

ui::Piece Words(std::string name, std::string text, const TopLeft& place, float size, Anchor alignment,
                const engine::Color& color)
{
    return {std::move(name),
            ui::Label{std::move(text), size, ui::Bold, color, alignment, {}, std::max(12, int(size) / 2)}, place};
}

Ref<Sprite> CueGround(bool isOwned)
{
    static const auto forSale = engine::RoundedGradient(32, 128, 0, Color::Hex(0x00d21c), Color::Hex(0x17782e)),
                      owned = engine::RoundedGradient(32, 128, 0, Color::Hex(0x635f6d), Color::Hex(0x413e4a));
    return isOwned ? owned : forSale;
}

ui::Piece Art(std::string name, const std::string& picture, const TopLeft& place)
{
    return {std::move(name), ui::Picture{Folder + picture, {}, true}, place};
}

Ref<Object> AddPlate(Ref<Object> parent, std::string name, const std::string& picture, const TopLeft& place,
                     std::function<void()> click)
{
    const auto plate = ui::Build(parent, {std::move(name), ui::Press{"", "", std::move(click)}, place});
    plate->Get<ui::Image>()->sprite = Plate(picture);
    plate->Get<ui::Image>()->color = engine::White;
    kit::AddClickSound(*plate);
    return plate;
}

void ShowProduct(const Ref<ui::Image>& image, const std::string& productId,
                 std::function<void(ui::Image&, engine::Vec2)> fit, Ref<Sprite> (*picture)(const ShopProduct&))
{
    image->Owner().Add<AwaitedPicture>(productId, std::move(fit), picture);
}

void AddSelect(Ref<Object> parent, const TopLeft& place, const ShopProduct& product, const char* state,
               std::function<void()> click)
{
    const bool isChosen = StandingOf(product).isChosen;
    const auto [x, y, w, h] = place;
    const auto plate =
        AddPlate(parent, "SELECT " + product.id, isChosen ? "individual/buttonMainSimpleGreen" : "individual/buttonBuy",
                 place, std::move(click));
    plate->Get<ui::Button>()->interactable = !isChosen;
    plate->Get<ui::Button>()->tints.disabled = engine::White;
    const float tick = h * 0.42f, left = h * 0.14f, words = left + tick + 5;
    ui::Build(plate, {"TICK", ui::Box{}, TopLeft{left, (h - tick) / 2, tick, tick}})->Get<ui::Image>()->sprite =
        TickBox(isChosen);
    ui::Build(plate, Words("SELECT STATE", state, {words, 0, w - words - left, h}, h * 0.36f));
}

void AddSell(Ref<Object> parent, const TopLeft& place, const ShopProduct& product, std::function<void()> click)
{
    const auto [x, y, w, h] = place;
    const auto plate = AddPlate(parent, "SELL " + product.id, "individual/buttonBuyDisabled", place, std::move(click));
    const float coin = h * 0.34f, gap = 4;
    const auto made = ui::Build(plate, {Words("SELL LABEL", "SELL", {4, h * 0.06f, w - 8, h * 0.42f}, h * 0.3f),
                                        Art("SELL COIN", Coin(false), {0, h * 0.53f, coin, coin}),
                                        Words("SELL PRICE", SellPriceText(product), {0, h * 0.5f, w, h * 0.4f},
                                              h * 0.28f, Anchor::MiddleLeft)});
    // Coin and price stand in the middle together.
    const float price = std::min(made[2]->Get<ui::Text>()->PreferredWidth() + 2, w - coin - gap - 6);
    const float left = (w - coin - gap - price) / 2;
    ui::Put(*made[1], TopLeft{left, h * 0.53f, coin, coin});
    ui::Put(*made[2], TopLeft{left + coin + gap, h * 0.5f, price, h * 0.4f});
}

void AddBuy(Ref<Object> parent, const TopLeft& place, const char* verb, const ShopProduct& product,
            std::function<void()> click)
{
    const auto [x, y, w, h] = place;
    const float priceAt = w * (std::string_view(verb) == "BUY" ? 0.34f : 0.56f);
    const auto plate =
        AddPlate(parent, "BUY " + product.id, "individual/buttonMainSimpleGreen", place, std::move(click));
    const float coin = h * 0.56f;
    ui::Build(plate, {Words("BUY LABEL", verb, {w * 0.05f, 0, priceAt - w * 0.09f, h}, h * 0.42f),
                      Art("PRICE COIN", Coin(IsPricedInGold(product)), {priceAt, (h - coin) / 2, coin, coin}),
                      Words("PRICE", PriceText(product), {priceAt + coin + 5, 0, w * 0.97f - priceAt - coin - 5, h},
                            h * 0.44f, Anchor::MiddleLeft)});
}

} // namespace shop
