#include "match/presentation/cloth_layer.h"

#include "engine/graphics/picture_memory.h"

#include <glm/gtc/matrix_transform.hpp>

using engine::Color32;
using Double2 = glm::dvec2;

float DensityOf(const Texture& picture) { return float(picture.PixelWidth()) / float(picture.Width()); }

PixelBox PixelBox::Of(const Sprite& sprite)
{
    const float density = DensityOf(*sprite.Picture());
    const Rect cut = sprite.Pixels();
    return {int(cut.x * density), int(cut.y * density), int(cut.Right() * density), int(cut.Top() * density)};
}

glm::dmat4 LayerOnCloth::PixelToWorld(const SpriteRenderer& layer)
{
    const Sprite& sprite = *layer.sprite;
    const double density = DensityOf(*sprite.Picture());
    const Rect cut = sprite.Pixels();
    const Double2 pivot = (Double2(cut.x, cut.y) + Double2(sprite.Pivot()) * Double2(cut.Size())) * density;
    const double unit = 1 / (density * double(std::max(sprite.PixelsPerUnit(), 1e-4f)));
    const glm::dmat4 local = glm::scale(glm::dmat4(1), glm::dvec3(unit, unit, 1));
    return glm::dmat4(layer.Pose().LocalToWorld()) * glm::translate(local, glm::dvec3(-pivot, 0));
}

std::optional<LayerOnCloth> LayerOnCloth::Of(const Ref<SpriteRenderer>& layer, const glm::dmat4& clothToWorld)
{
    if (!layer || !layer->Enabled() || !layer->sprite || layer->flipX || layer->flipY) return {};
    return Of(*layer->sprite, layer->color, glm::inverse(PixelToWorld(*layer)) * clothToWorld);
}

std::optional<LayerOnCloth> LayerOnCloth::Of(const Sprite& sprite, const Color& tint, const glm::dmat4& fromCloth)
{
    const Ref<Texture> picture = sprite.Picture();
    if (picture) engine::PictureMemory::Restore(*picture);
    if (!picture || !picture->HasPixels()) return {};
    return LayerOnCloth(sprite, tint, fromCloth);
}

LayerOnCloth::LayerOnCloth(const Sprite& sprite, const Color& tint, const glm::dmat4& fromCloth)
    : pixels(sprite.Picture()->Pixels()), width(sprite.Picture()->PixelWidth()), cut(PixelBox::Of(sprite)), tint(tint),
      right(fromCloth[0]), up(fromCloth[1]), origin(Double2(fromCloth[3]) + (right + up - 1.0) * 0.5),
      shiftX(int(std::lround(origin.x))), shiftY(int(std::lround(origin.y)))
{
    const auto off = glm::abs(right - Double2(1, 0)) + glm::abs(up - Double2(0, 1));
    isOnSamePixels = glm::length(off) < 1e-6 && glm::distance(origin, Double2(shiftX, shiftY)) < 1e-3;
}

Color LayerOnCloth::SamplePrintV1(int clothX, int clothY) const
{
    if (isOnSamePixels) return Tinted(Pixel(clothX + shiftX, clothY + shiftY));
    const Double2 at = origin + right * double(clothX) + up * double(clothY);
    if (at.x <= cut.left - 1 || at.y <= cut.bottom - 1 || at.x >= cut.right || at.y >= cut.top) return engine::Clear;
    const int x = int(at.x + 1) - 1, y = int(at.y + 1) - 1; // rounded down, also from -1 to 0
    const float fx = float(at.x - x), fy = float(at.y - y);
    const float nearness[]{(1 - fy) * (1 - fx), (1 - fy) * fx, fy * (1 - fx), fy * fx};
    const Color32 around[]{Pixel(x, y), Pixel(x + 1, y), Pixel(x, y + 1), Pixel(x + 1, y + 1)};
    float r = 0, g = 0, b = 0, a = 0;
    for (int i = 0; i < 4; ++i) {
        const float weight = nearness[i] * float(around[i].a);
        r += weight * float(around[i].r);
        g += weight * float(around[i].g);
        b += weight * float(around[i].b);
        a += weight;
    }
    if (a < 0.003f) return engine::Clear;
    const float share = 1 / (a * 255);
    return Color(r * share, g * share, b * share, a * (1 / 255.0f)) * tint;
}

Color32 LayerOnCloth::Pixel(int x, int y) const
{
    if (x < cut.left || y < cut.bottom || x >= cut.right || y >= cut.top) return {0, 0, 0, 0};
    return pixels[size_t(y) * size_t(width) + size_t(x)];
}

Color LayerOnCloth::Tinted(Color32 pixel) const
{
    return pixel.a == 0 ? engine::Clear : engine::FromBytes(pixel) * tint;
}
