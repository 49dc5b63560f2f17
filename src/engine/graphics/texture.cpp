/*
 * Makes textures from plain pixels or picture files, reads and changes their pixels, and cuts
 * sprites from them. `DecodeAside` decodes on another thread and leaves `PictureMemory` two
 * callbacks that hold the file's bytes: one makes the pixels again, the other starts
 * `BringToCard`. Those uploads share one budget of bytes in each frame. Since pixels may have been
 * dropped meanwhile, `Edit` and `Sample` restore them first.
 */
#include "engine/graphics/texture.h"

#include "engine/core/clocks.h"
#include "engine/core/routine.h"
#include "engine/data/log.h"
#include "engine/graphics/gpu.h"
#include "engine/graphics/picture_memory.h"

#include <future>
#include <memory>
#include <utility>

namespace engine {

Ref<Texture> Texture::Create(int width, int height, Color32 fill)
{
    return Create(width, height, std::vector<Color32>(size_t(width) * size_t(height), fill));
}

Ref<Texture> Texture::Create(int width, int height, std::vector<Color32> pixels)
{
    auto* texture = new Texture;
    texture->width = texture->pixelWidth = width;
    texture->height = texture->pixelHeight = height;
    texture->pixels = std::move(pixels);
    return texture;
}

namespace {

Ref<Texture> TextureOf(std::optional<DecodedPicture> picture, std::string name)
{
    if (!picture) {
        LogError("A picture cannot be read: " + (name.empty() ? "without a name" : name));
        return {};
    }
    auto texture = Texture::Create(picture->width, picture->height, std::move(picture->pixels));
    texture->name = std::move(name);
    return texture;
}

} // namespace

Ref<Texture> Texture::Decode(std::span<const std::byte> file, int longestSide, std::string name)
{
    return TextureOf(DecodePicture(file, longestSide), std::move(name));
}

namespace {

// A picture that came over the net, as the file that it was.
struct Sent {
    // Both are const, so the decoding thread can read them while the game's thread changes
    // `isComing`.
    const std::string file;
    const int longestSide;
    bool isComing = false; // to the card

    std::optional<DecodedPicture> Decode() const { return DecodePicture(std::as_bytes(std::span(file)), longestSide); }
};

Routine DecodeOnThread(std::shared_ptr<Sent> sent, std::optional<DecodedPicture>& picture)
{
    auto decoding = std::async(std::launch::async, [sent] { return sent->Decode(); });
    // A wait of zero seconds only asks whether the thread is done. `picture` belongs to the caller
    // and has to outlive this routine.
    co_await Until([&] { return decoding.wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
    picture = decoding.get();
}

// What all of them may send in this frame.
size_t& BytesLeft()
{
    constexpr size_t InAFrame = 1 << 20;
    static int64_t frame = -1;
    static size_t left = 0;
    // The first to ask in a frame refills the budget for all: 1,048,576 bytes, as much as 512 x
    // 512 pixels of four bytes.
    if (std::exchange(frame, clocks.frame) != clocks.frame) left = InAFrame;
    return left;
}

// Piece by piece: a whole sheet would stop the game.
Routine BringToCard(Ref<Texture> texture, std::shared_ptr<Sent> sent)
{
    sent->isComing = true;
    // `over` lives as long as the routine's own frame, so the flag falls however the routine ends,
    // and a later request can start another.
    const auto over = OnExit([sent] { sent->isComing = false; });
    if (!texture->HasPixels()) {
        std::optional<DecodedPicture> picture;
        co_await DecodeOnThread(sent, picture);
        // The pixels may have come back some other way during the wait; those are not to be
        // overwritten.
        if (picture && texture && !texture->HasPixels()) Gpu::PixelsOf(*texture) = std::move(picture->pixels);
    }
    while (texture && (BytesLeft() == 0 || !PictureMemory::GoToCard(*texture, BytesLeft()))) co_await NextFrame();
}

} // namespace

Routine Texture::DecodeAside(std::string file, int longestSide, std::string name, Ref<Texture>& texture)
{
    const auto sent = std::make_shared<Sent>(std::move(file), longestSide);
    std::optional<DecodedPicture> picture;
    co_await DecodeOnThread(sent, picture);
    texture = TextureOf(std::move(picture), std::move(name));
    if (!texture) co_return;
    const auto size = size_t(texture->pixelWidth) * size_t(texture->pixelHeight);
    // Should the second decoding fail, there are still as many pixels as the texture's size
    // demands, so reading by `At` stays within them.
    const auto read = [sent, size] {
        auto again = sent->Decode();
        return again ? std::move(again->pixels) : std::vector<Color32>(size);
    };
    PictureMemory::Add(*texture, read, [sent, texture] {
        // A request that comes while the first is under way would otherwise send the same picture
        // twice.
        if (!sent->isComing) Routines::Start(BringToCard(texture, sent));
    });
}

void Texture::Destroy(Ref<Texture> texture) { delete texture.Get(); }

Texture::~Texture()
{
    PictureMemory::Forget(*this);
    Gpu::Release(*this);
}

void Texture::SetDensity(float pixelsPerPixel)
{
    // Counted from the file's own size, so a second call replaces the first instead of adding to
    // it: 2048 pixels at density 2 give a `Width` of 1024. `At` and `Sample` go on using the
    // file's pixels.
    width = int(std::lround(float(pixelWidth) / pixelsPerPixel));
    height = int(std::lround(float(pixelHeight) / pixelsPerPixel));
}

std::span<Color32> Texture::Edit()
{
    // Restoring has to come before forgetting, which gives up the means to do it.
    PictureMemory::Restore(*this);
    PictureMemory::Forget(*this); // another picture from now on
    outdated = true;
    return pixels;
}

std::span<Color32> Texture::EditRows(int from, int to)
{
    // Equal ends mean that no rows are waiting, so `to` is the row after the last. Only one range
    // is kept: rows 10 to 20 and then 40 to 50 become 10 to 50, with those between sent too.
    const bool isFirst = changedFrom == changedTo;
    changedFrom = isFirst ? from : std::min(changedFrom, from);
    changedTo = isFirst ? to : std::max(changedTo, to);
    return pixels;
}

Color Texture::Sample(float u, float v) const
{
    PictureMemory::Restore(*this);
    if (pixels.empty()) return Clear;
    // Pixel middles lie at halves. In a picture 4 wide, u = 0.5 gives x = 1.5, an even mix of
    // pixels 1 and 2; u = 0 gives -0.5, whose neighbours -1 and 0 are both clamped to pixel 0.
    const float x = Clamp01(u) * float(pixelWidth) - 0.5f, y = Clamp01(v) * float(pixelHeight) - 0.5f;
    const float fx = std::floor(x), fy = std::floor(y);
    const auto pixel = [&](float px, float py) {
        return FromBytes(At(std::clamp(int(px), 0, pixelWidth - 1), std::clamp(int(py), 0, pixelHeight - 1)));
    };
    const Color low = engine::Lerp(pixel(fx, fy), pixel(fx + 1, fy), x - fx);
    const Color high = engine::Lerp(pixel(fx, fy + 1), pixel(fx + 1, fy + 1), x - fx);
    return engine::Lerp(low, high, y - fy);
}

std::vector<Color32> ResizePixels(std::span<const Color32> from, int width, int height, int toWidth, int toHeight)
{
    // Each new pixel is the mean of the area it covers, weighted by alpha so that edges keep their colour.
    std::vector<Color32> to(size_t(toWidth) * size_t(toHeight));
    const float stepX = float(width) / float(toWidth), stepY = float(height) / float(toHeight);
    for (int y = 0; y < toHeight; ++y) {
        // The area is widened to whole pixels, and neighbours may share some: from 5 to 2, the
        // first takes 0 to 2 and the second 2 to 4. When enlarging, each takes at least one.
        const int y0 = int(float(y) * stepY), y1 = std::clamp(int(std::ceil(float(y + 1) * stepY)), y0 + 1, height);
        for (int x = 0; x < toWidth; ++x) {
            const int x0 = int(float(x) * stepX), x1 = std::clamp(int(std::ceil(float(x + 1) * stepX)), x0 + 1, width);
            uint32_t r = 0, g = 0, b = 0, a = 0, count = uint32_t((x1 - x0) * (y1 - y0));
            for (int sy = y0; sy < y1; ++sy)
                for (int sx = x0; sx < x1; ++sx) {
                    const Color32 p = from[size_t(sy) * size_t(width) + size_t(sx)];
                    r += uint32_t(p.r) * p.a;
                    g += uint32_t(p.g) * p.a;
                    b += uint32_t(p.b) * p.a;
                    a += p.a;
                }
            // Where all is transparent the sums are 0 as well, so dividing by 1 gives 0.
            const uint32_t weight = std::max(a, 1u);
            // An opaque red pixel beside a transparent one keeps its red of 255, and its alpha
            // becomes (255 + 1) / 2 = 128.
            to[size_t(y) * size_t(toWidth) + size_t(x)] = {uint8_t(r / weight), uint8_t(g / weight),
                                                           uint8_t(b / weight), uint8_t((a + count / 2) / count)};
        }
    }
    return to;
}

Ref<Sprite> Sprite::Create(Ref<Texture> texture, const SpriteCut& cut, std::string name)
{
    auto* sprite = new Sprite;
    sprite->texture = texture;
    // The size is taken now, in the game's pixels, while `TextureRect` divides by the texture's
    // size at that time: `SetDensity` has to come before the sprite is made.
    sprite->rect = cut.rect.value_or(texture ? Rect{0, 0, float(texture->Width()), float(texture->Height())} : Rect{});
    sprite->pivot = cut.pivot;
    sprite->pixelsPerUnit = cut.pixelsPerUnit;
    sprite->border = cut.border;
    sprite->margin = cut.margin;
    sprite->name = std::move(name);
    return sprite;
}

void Sprite::Destroy(Ref<Sprite> sprite) { delete sprite.Get(); }

Ref<Sprite> Sprite::White()
{
    static Ref<Sprite> white = [] {
        SpriteCut cut;
        // 4 pixels at 4 to the unit make the sprite one unit wide.
        cut.pixelsPerUnit = 4;
        return Create(Texture::Create(4, 4, Color32{}), cut, "White");
    }();
    return white;
}

Bounds Sprite::Bounds() const
{
    const Vec2 size = Size();
    // The middle as seen from the pivot: a sprite of 2 x 1 units with its pivot at the lower left
    // has it at (1, 0.5).
    return {Vec3((Vec2(0.5f, 0.5f) - pivot) * size, 0), Vec3(size, 0)};
}

Rect Sprite::TextureRect() const
{
    if (!texture) return {0, 0, 1, 1};
    const float w = float(texture->Width()), h = float(texture->Height());
    return {rect.x / w, rect.y / h, rect.w / w, rect.h / h};
}

} // namespace engine
