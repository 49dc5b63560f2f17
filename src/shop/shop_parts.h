#pragma once

#include "engine/ui/build.h"
#include "shop/product_art.h"
#include "shop/shelves.h"

#include <functional>
#include <string>

// What cards and the large view of a product are built of. Places count from the parent's upper left corner, y down.
namespace shop {

ui::Piece Words(std::string name, std::string text, const ui::TopLeft& place, float size,
                engine::Anchor alignment = engine::Anchor::MiddleCenter, const engine::Color& color = engine::White);
ui::Piece Art(std::string name, const std::string& picture, const ui::TopLeft& place); // below the shop's own folder
engine::Ref<engine::Sprite> CueGround(bool isOwned); // green as long as it is for sale
// A button on one of the shop's plates, which stretches to its size.
engine::Ref<engine::Object> AddPlate(engine::Ref<engine::Object> parent, std::string name, const std::string& picture,
                                     const ui::TopLeft& place, std::function<void()> click);

// Puts the product's picture on the image as soon as it is there: some come from the web. `fit` then sizes it.
void ShowProduct(const engine::Ref<ui::Image>& image, const std::string& productId,
                 std::function<void(ui::Image&, engine::Vec2 size)> fit,
                 engine::Ref<engine::Sprite> (*picture)(const ShopProduct&) = PictureOf);

// Ticked when it is the one in use; `state` says it in a word.
void AddSelect(engine::Ref<engine::Object> parent, const ui::TopLeft& place, const ShopProduct& product,
               const char* state, std::function<void()> click);
void AddSell(engine::Ref<engine::Object> parent, const ui::TopLeft& place, const ShopProduct& product,
             std::function<void()> click);
void AddBuy(engine::Ref<engine::Object> parent, const ui::TopLeft& place, const char* verb, const ShopProduct& product,
            std::function<void()> click);

} // namespace shop
