#pragma once

#include "engine/core/ref.h"
#include "engine/graphics/texture.h"

#include <cstddef>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class AudioClip;
class Mesh;

// Packaged files by path, without extension and without regard to letter case; "\" reads as "/". The index in
// assets/index.json adds aliases. What is missing gives none, never an exception; misses are remembered, so
// asking every frame is free. What is damaged gives none and one log line. Loaded things are kept and shared.
class Assets {
public:
    static void Open(const std::string& folder);

    static Ref<engine::Texture> Texture(std::string_view path);
    // Decodes pictures on other threads; asking for one of them waits for it. For the moments before a scene opens.
    static void LoadAhead(const std::vector<std::string>& textures);
    // Whether drawing has all of them at hand; what lacks is loaded ahead. So a film needn't begin with holes.
    static bool AreAtHand(const std::vector<std::string>& textures);
    // The picture as a sprite: whole, pivot in its middle, 100 pixels per unit, unless a file "<name>.sprite" beside
    // it says more, all of it optional: {"density": 2, "pixelsPerUnit": 100, "pivot": [0.5, 0.5],
    // "border": [left, bottom, right, top], "cuts": [{"name": "x_0", "rect": [x, y, w, h], "pivot": [0.5, 0.5]}]},
    // in counted pixels from the lower left.
    static Ref<engine::Sprite> Sprite(std::string_view path);
    static std::vector<Ref<engine::Sprite>> Sprites(std::string_view path); // all cuts of a sheet
    static std::vector<Ref<engine::Sprite>> SpritesIn(std::string_view folder);
    static std::optional<std::string> Text(std::string_view path); // .json, .txt
    static Ref<AudioClip> Audio(std::string_view path);
    static Ref<engine::Mesh> Mesh(std::string_view path);
    static std::optional<std::string> FilePath(std::string_view path); // for players of long files
    static std::vector<std::string> List(std::string_view folder);     // paths below it
};

} // namespace engine
