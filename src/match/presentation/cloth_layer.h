#pragma once

#include "match/core/match_types.h"

#include <optional>
#include <span>

// Pixels as they are stored, counted from the lower left of the whole picture. The last two are outside.
struct PixelBox {
    int left, bottom, right, top;
    int Width() const { return right - left; }
    int Height() const { return top - bottom; }
    static PixelBox Of(const Sprite& sprite);
};

float DensityOf(const Texture& picture); // stored pixels for each one that the game counts with

// A picture that lies on the cloth, read at places of the cloth's picture.
class LayerOnCloth {
public:
    // Leads from the stored pixels of a layer's picture to the world. In double precision: layers that lie exactly over
    // each other must also meet exactly in pixels.
    static glm::dmat4 PixelToWorld(const SpriteRenderer& layer);

    // None for a layer that adds nothing or whose pixels cannot be had.
    static std::optional<LayerOnCloth> Of(const Ref<SpriteRenderer>& layer, const glm::dmat4& clothToWorld);
    static std::optional<LayerOnCloth> Of(const Sprite& sprite, const Color& tint, const glm::dmat4& fromCloth);

    // The four pixels around the place, by their nearness and alpha. What lies outside the picture is empty.
    Color SamplePrintV1(int clothX, int clothY) const;

private:
    LayerOnCloth(const Sprite& sprite, const Color& tint, const glm::dmat4& fromCloth);
    engine::Color32 Pixel(int x, int y) const;
    Color Tinted(engine::Color32 pixel) const;

    std::span<const engine::Color32> pixels;
    int width;
    PixelBox cut;
    Color tint;
    glm::dvec2 right, up, origin; // steps and place of the cloth's pixels in this picture
    int shiftX, shiftY;
    bool isOnSamePixels; // as the frame is: nothing to blend
};
