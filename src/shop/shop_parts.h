#pragma once

#include "engine/ui/build.h"
#include "kit/sheet.h"
#include "shop/product_art.h"
#include "shop/shelves.h"

#include <functional>
#include <string>

// What cards and the large view of a product are built of. Places and letters count in pixels of the sheet on which
// pages are drawn; places from the parent's upper left corner, y down.
namespace shop {

constexpr float Pixel = 720.0f / 1080; // in units of the shop's canvas
constexpr kit::Sheet At{Pixel};

ui::Piece Words(std::string name, std::string text, const ui::TopLeft& place, float size,
                engine::Anchor alignment = engine::Anchor::MiddleCenter, const engine::Color& color = engine::White);
ui::Piece Art(std::string name, const std::string& picture, const ui::TopLeft& place); // below the shop's own folder

// A quilted case, lit in the colour of what lies in it; grey when that can't be had yet.
struct CaseLook {
    const char* picture = "Case";
    float radius = 20;
    engine::Color light;
    float strength = 0.44f;
    bool isGrey = false;
};
engine::Ref<engine::Object> AddCase(engine::Ref<engine::Object> parent, const ui::Place& place, const CaseLook& look);

// Puts the product's picture on the image as soon as it is there: some come from the web. `fit` then sizes it.
void ShowProduct(const engine::Ref<ui::Image>& image, const std::string& productId,
                 std::function<void(ui::Image&, engine::Vec2 size)> fit,
                 engine::Ref<engine::Sprite> (*picture)(const ShopProduct&) = PictureOf);

// Green and ticked when it is the one in use; `state` says it in a word.
void AddSelect(engine::Ref<engine::Object> parent, const ui::TopLeft& place, float letters, const ShopProduct& product,
               const char* state, std::function<void()> click);
void AddSell(engine::Ref<engine::Object> parent, const ui::TopLeft& place, float letters, const ShopProduct& product,
             std::function<void()> click);
void AddBuy(engine::Ref<engine::Object> parent, const ui::TopLeft& place, float letters, const char* verb,
            const ShopProduct& product, std::function<void()> click);
bool IsLocked(const ShopProduct& product); // until the player has reached its level

} // namespace shop
