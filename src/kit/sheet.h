#pragma once

#include "engine/ui/build.h"

#include <string>

// Pages are drawn on a sheet of 2400 x 1080 pixels, and their places and letters are told as they are measured there.
namespace kit {

// Says where on its parent something stands that has been measured on the sheet:
//
//     constexpr kit::Sheet On{Pixel, 492, 22};          // the parent's upper left corner
//     ui::Build(window, {"SAVE", kit::Button("Save", save), On(1662, 898, 204, 112)});
struct Sheet {
    float pixel; // in units of the canvas
    float left = 0, top = 0;
    constexpr ui::TopLeft operator()(float x, float y, float w, float h) const
    {
        return {(x - left) * pixel, (y - top) * pixel, w * pixel, h * pixel};
    }
};

// Bold letters with a soft edge below them. What has no room gets smaller, as long as it can be read.
ui::Made Words(std::string text, float size, engine::Anchor alignment = engine::Anchor::MiddleCenter,
               const engine::Color& color = engine::White);

} // namespace kit
