#pragma once

#include "engine/core/math.h"
#include "engine/core/ref.h"

#include <cstddef>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace engine {

class Routine;
struct KeptPicture;

// A picture of RGBA8 pixels, row 0 at the BOTTOM. It goes to the graphics card when it is first drawn, so that
// pictures can be made and read without a window. Pixels stay in memory unless dropped.
class Texture final : public Managed {
public:
    enum class Filter : uint8_t { Point, Bilinear, Trilinear };
    enum class Wrap : uint8_t { Clamp, Repeat, Mirror, MirrorOnce };
    struct Sampling {
        Filter filter = Filter::Bilinear;
        Wrap x = Wrap::Clamp, y = Wrap::Clamp;
        bool mips = false;
        int anisotropy = 1;
        float mipBias = 0;
        bool operator==(const Sampling&) const = default;
    };

    static Ref<Texture> Create(int width, int height, Color32 fill = {0, 0, 0, 0});
    static Ref<Texture> Create(int width, int height, std::vector<Color32> pixels);
    // PNG or JPEG. None, with one log line, when the bytes are damaged or claim a side beyond the limit: that is
    // read before any memory is taken.
    static Ref<Texture> Decode(std::span<const std::byte> file, int longestSide = 16384, std::string name = {});
    // The same on another thread; a routine awaits it, and no frame waits.
    static Routine DecodeAside(std::string file, int longestSide, std::string name, Ref<Texture>& texture);
    static void Destroy(Ref<Texture> texture);
    // From now on `Width` and `Height` tell the size divided by this: a file may hold twice the pixels that the game
    // counts with.
    void SetDensity(float pixelsPerPixel);

    int Width() const { return width; } // as the game counts; a file may hold twice the pixels
    int Height() const { return height; }
    int PixelWidth() const { return pixelWidth; }
    int PixelHeight() const { return pixelHeight; }

    bool HasPixels() const { return !pixels.empty(); }
    std::span<const Color32> Pixels() const { return pixels; }
    std::span<Color32> Edit();                     // the card's copy is renewed before the next drawing
    std::span<Color32> EditRows(int from, int to); // all pixels, of which only these rows will change
    Color32 At(int x, int y) const { return pixels[size_t(y) * size_t(pixelWidth) + size_t(x)]; }
    Color Sample(float u, float v) const; // bilinear, 0 to 1

    std::string name;
    Sampling sampling;

    // For all textures. Halved: those with smaller copies do without the largest. Finely: as each one's anisotropy
    // says.
    static void SetQuality(bool halved, bool finely);

private:
    friend class Gpu;
    friend class PictureMemory;
    friend class RenderTarget;
    Texture() = default;
    ~Texture() override;

    int width = 0, height = 0, pixelWidth = 0, pixelHeight = 0;
    std::vector<Color32> pixels;
    uint32_t gpuName = 0;
    bool outdated = true;
    int changedFrom = 0, changedTo = 0; // rows that the card lacks, when the rest is not outdated
    int sampledFor = 0;                 // which choice of quality
    KeptPicture* kept = nullptr;        // what `PictureMemory` knows of it
};

struct DecodedPicture {
    int width = 0, height = 0;
    std::vector<Color32> pixels; // from the bottom
};
// What `Texture::Decode` does before it makes a texture; for threads that load ahead.
std::optional<DecodedPicture> DecodePicture(std::span<const std::byte> file, int longestSide = 16384);
std::vector<std::byte> EncodePng(int width, int height, std::span<const Color32> pixelsFromBottom);
std::vector<std::byte> EncodeJpeg(int width, int height, std::span<const Color32> pixelsFromBottom, int quality);
std::vector<Color32> ResizePixels(std::span<const Color32> pixels, int width, int height, int toWidth, int toHeight);

// Which part of a texture a sprite shows, and how it stands.
struct SpriteCut {
    struct Border { // what nine-slicing keeps, in pixels
        float left = 0, bottom = 0, right = 0, top = 0;
        bool Any() const { return left > 0 || bottom > 0 || right > 0 || top > 0; }
    };
    std::optional<Rect> rect; // pixels from the lower left; the whole picture when not given
    Vec2 pivot{0.5f, 0.5f};   // fraction of the cut; may lie outside it
    float pixelsPerUnit = 100;
    Border border{};
    Border margin{}; // of a sliced one: what it draws around its place, such as a shadow
};

// A cut of a texture with a pivot and a scale to world units.
class Sprite final : public Managed {
public:
    static Ref<Sprite> Create(Ref<Texture> texture, const SpriteCut& cut = {}, std::string name = {});
    static void Destroy(Ref<Sprite> sprite); // its texture stays
    static Ref<Sprite> White();              // 1 x 1 unit of plain white

    Ref<Texture> Picture() const { return texture; }
    Rect Pixels() const { return rect; }
    Vec2 Size() const { return {rect.w / pixelsPerUnit, rect.h / pixelsPerUnit}; } // world units
    engine::Bounds Bounds() const;
    Vec2 Pivot() const { return pivot; }
    float PixelsPerUnit() const { return pixelsPerUnit; }
    const SpriteCut::Border& Slices() const { return border; }
    const SpriteCut::Border& Margin() const { return margin; }
    Rect TextureRect() const; // 0 to 1

    std::string name;

private:
    Sprite() = default;
    ~Sprite() override = default;
    Ref<Texture> texture;
    Rect rect;
    Vec2 pivot{0.5f, 0.5f};
    float pixelsPerUnit = 100;
    SpriteCut::Border border, margin;
};

} // namespace engine
