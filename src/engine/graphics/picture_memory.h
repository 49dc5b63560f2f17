#pragma once

#include "engine/graphics/texture.h"

#include <functional>
#include <memory>
#include <unordered_map>

namespace engine {

// Keeps pictures that can be had again, from a file or by painting them. They leave memory once the card has them, and
// the card when it holds too many that nobody draws; they come back by themselves.
class PictureMemory {
public:
    using Read = std::function<std::vector<Color32>()>; // the same pixels each time
    // `order` begins to bring them without waiting: then drawing does without the picture until the card has it,
    // instead of stopping the game.
    static void Add(Texture& texture, Read read, std::function<void()> order = {});
    static Ref<Texture> Painted(int width, int height, Read paint); // when somebody first looks at it
    // A spare thread begins at once, and whoever looks before it is done helps it. `paint` fills whole rows, the lowest
    // of which is the second argument; it holds all that it needs. Once painted, the pixels stay.
    using PaintRows = std::function<void(std::span<Color32>, int)>;
    static Ref<Texture> PaintedAhead(int width, int height, PaintRows paint);
    static void Forget(Texture& texture); // it is gone, or another picture from now on

    static void Restore(const Texture& texture); // whoever looks at pixels asks first
    // For code that looks at them in the middle of play: they stay in memory as long as the result lives.
    [[nodiscard]] static std::shared_ptr<void> Hold(const Texture& texture);

    // False while a picture is still on its way, in the drawing of frames; all others wait for it.
    static bool IsReady(Texture& texture);
    static inline bool drawingWaits = true;
    static bool IsOpaque(const Texture& texture);              // known once the card has it
    static bool GoToCard(Texture& texture, size_t& bytesLeft); // as far as those reach; true when all of it is there
    static void FreeUnused();                                  // now and then
    static void ForgetCard();                                  // it is closed, and all that it held

private:
    friend class Gpu;
    static std::unordered_map<const Texture*, KeptPicture>& All();
    static bool Drawn(Texture& texture); // true when its sampling isn't that of the last time
    static void SetOpaque(const Texture& texture, bool opaque);
};

} // namespace engine
