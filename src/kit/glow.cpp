#include "kit/glow.h"

#include "engine/graphics/picture_memory.h"
#include "engine/input/input.h"
#include "engine/ui/build.h"

#include <algorithm>
#include <map>

using engine::Color32;
using engine::Object;
using engine::Rect;
using engine::Ref;
using engine::Sprite;
using engine::Vec2;

namespace kit {

namespace {

constexpr float Brightness = 2.6f;

// Each value becomes the mean of its neighbours in the line; beyond the ends there is nothing.
void BlurLines(std::vector<float>& field, int lines, int length, int fromLine, int fromNext, int radius)
{
    std::vector<float> line(static_cast<size_t>(length));
    for (int l = 0; l < lines; ++l) {
        const auto at = [&](int i) -> float& { return field[size_t(l * fromLine + i * fromNext)]; };
        float sum = 0;
        for (int i = 0; i < std::min(radius, length); ++i) sum += at(i);
        for (int i = 0; i < length; ++i) {
            if (i + radius < length) sum += at(i + radius);
            if (i > radius) sum -= at(i - radius - 1);
            line[size_t(i)] = sum / float(2 * radius + 1);
        }
        for (int i = 0; i < length; ++i) at(i) = line[size_t(i)];
    }
}

std::vector<Color32> PaintGlow(const Ref<engine::Texture>& source, const Rect& part)
{
    const int pictureWidth = int(part.w), pictureHeight = int(part.h);
    const int width = pictureWidth + 2 * GlowMargin, height = pictureHeight + 2 * GlowMargin;
    std::vector<Color32> pixels(size_t(width * height));
    if (!source) return pixels;
    const engine::Texture& picture = *source;
    const auto hold = engine::PictureMemory::Hold(picture);
    engine::PictureMemory::Restore(picture);
    const float fine = float(picture.PixelWidth()) / float(std::max(picture.Width(), 1));
    std::vector<float> field(size_t(width * height));
    for (int y = 0; y < pictureHeight; ++y)
        for (int x = 0; x < pictureWidth; ++x) {
            const int u = int((part.x + float(x)) * fine), v = int((part.y + float(y)) * fine);
            field[size_t((y + GlowMargin) * width + x + GlowMargin)] = float(picture.At(u, v).a) / 255;
        }
    for (int pass = 0; pass < 2; ++pass) {
        BlurLines(field, height, width, width, 1, GlowMargin / 2);
        BlurLines(field, width, height, 1, width, GlowMargin / 2);
    }
    std::ranges::transform(field, pixels.begin(), [](float value) {
        return Color32{255, 255, 255, uint8_t(std::nearbyint(255 * engine::Clamp01(Brightness * value)))};
    });
    return pixels;
}

class TouchGlow final : public engine::Component {
public:
    explicit TouchGlow(Ref<ui::Image> picture) : picture(std::move(picture)) {}
    void Awake() override
    {
        Object& owner = picture->Owner();
        light = ui::Build(owner.Parent(), {owner.Name() + " GLOW", ui::Box{}, ui::Centre{}});
        light->SetSiblingIndex(owner.SiblingIndex());
        light->SetActive(false);
    }
    void LateUpdate() override
    {
        if (!picture) return;
        const bool isTouched = picture->Enabled() && picture->Owner().IsActiveInHierarchy() && IsUnderPointer();
        light->SetActive(isTouched);
        if (!isTouched) return;
        const auto image = light->Get<ui::Image>();
        image->sprite = GlowOf(picture->sprite);
        if (!image->sprite) return light->SetActive(false);
        const engine::Transform& from = picture->Owner().transform;
        const Rect drawn = picture->DrawnRect(), all = from.LocalRect();
        const Vec2 size = picture->sprite->Pixels().Size(), more = size + 2.0f * Vec2(GlowMargin, GlowMargin);
        engine::Transform& to = light->transform;
        to.SetAnchors(from.AnchorMin(), from.AnchorMin());
        to.SetPivot({0.5f, 0.5f});
        to.SetSizeDelta(drawn.Size() * more / size);
        to.SetLocalRotation(from.LocalRotation());
        to.SetLocalScale(from.LocalScale());
        to.SetLocalPosition(from.LocalPosition() + Vec3(all.Center(), 0));
    }

private:
    using Vec3 = engine::Vec3;
    // A mouse only rests; a finger is seen while it is down.
    bool IsUnderPointer() const
    {
        const auto button = Owner().Get<ui::Button>();
        if (button && !button->IsInteractable()) return false;
        const auto& touches = engine::Input::Touches();
        const Vec2 at = touches.empty() ? engine::Input::MousePosition() : touches.front().position;
        return ui::RectContains(Owner(), at);
    }
    Ref<ui::Image> picture;
    Ref<Object> light;
};

} // namespace

Ref<Sprite> GlowOf(const Ref<Sprite>& picture)
{
    static std::map<const Sprite*, std::pair<Ref<Sprite>, Ref<Sprite>>> made; // the picture, its light
    if (!picture || !picture->Picture()) return {};
    auto& [of, light] = made[picture.Get()];
    if (of && light) return light;
    const Rect part = picture->Pixels();
    const auto texture =
        engine::PictureMemory::Painted(int(part.w) + 2 * GlowMargin, int(part.h) + 2 * GlowMargin,
                                       [source = picture->Picture(), part] { return PaintGlow(source, part); });
    of = picture;
    return light = Sprite::Create(texture, {}, "Glow");
}

void GlowWhileTouched(const Ref<ui::Image>& picture) { picture->Owner().Add<TouchGlow>(picture); }

} // namespace kit
