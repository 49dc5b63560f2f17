#pragma once

#include "engine/core/component.h"
#include "engine/graphics/material.h"
#include "engine/graphics/texture.h"

#include <string>
#include <vector>

namespace engine {

class Font;
struct TextStyle;
class Batch;

// What stands in the world and is drawn by cameras. All kinds share one list per camera, sorted by layer, order,
// queue, distance and creation; there is no depth buffer between them.
class Renderer : public Component {
public:
    int sortingLayer = 0;
    void SetSortingOrder(int value) { sortingOrder = int16_t(std::clamp(value, -32768, 32767)); }
    int SortingOrder() const { return sortingOrder; }

    // Not drawn although it counts as enabled: others read from "enabled" whether the thing is to be seen.
    bool forcedOff = false;
    // World bounds, whether it is drawn or not.
    virtual engine::Bounds Bounds() const = 0;
    // Some camera drew it in the last frame.
    bool WasVisible() const;

    Ref<Material> material;   // none: the kind's own
    MaterialValues overrides; // values for this renderer alone

    virtual void Draw(Batch& batch) const = 0; // called for those that a camera sees

private:
    friend class Camera;
    int16_t sortingOrder = 0;
    mutable int64_t drawnInFrame = -1;
};

class SpriteRenderer final : public Renderer {
public:
    enum class Mode : uint8_t { Simple, Sliced, Tiled };

    Ref<Sprite> sprite;
    Color color;
    bool flipX = false, flipY = false;
    Mode mode = Mode::Simple;
    Vec2 size{1, 1}; // for sliced and tiled

    engine::Bounds Bounds() const override;
    void Draw(Batch& batch) const override;
};

// A mesh with a material; the lit balls are such.
class MeshRenderer final : public Renderer {
public:
    Ref<Mesh> mesh;
    engine::Bounds Bounds() const override;
    void Draw(Batch& batch) const override;
};

class LineRenderer final : public Renderer {
public:
    std::vector<Vec3> points; // local
    bool closed = false;
    float width = 0.1f; // world units, whatever the object's scale
    Color color;
    engine::Bounds Bounds() const override;
    void Draw(Batch& batch) const override;
};

enum class Anchor : uint8_t {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight
};

// Text in the world. Em height = font size x character size x 0.1 local units.
class WorldText final : public Renderer {
public:
    // Reading gives what the game wrote; what is shown may be its translation.
    const std::string& Text() const { return source; }
    void SetText(std::string_view text);
    void SetShown(std::string_view translated);
    static inline int64_t written = 0; // how often any of them got another text
    const std::string& Shown() const { return shown; }
    bool foreign = false; // a name or another's words: never translated

    Ref<Font> font;
    int fontSize = 13;
    float characterSize = 1;
    Color color;
    Anchor anchor = Anchor::UpperLeft;
    Anchor alignment = Anchor::UpperLeft; // only its column counts
    float lineSpacing = 1;
    bool bold = false, italic = false, richText = true;

    engine::Bounds Bounds() const override;
    void Draw(Batch& batch) const override;

private:
    TextStyle Style() const;
    Vec2 Corner(Vec2 size) const;
    std::string source, shown;
};

} // namespace engine
