#pragma once

#include "engine/core/event.h"
#include "engine/graphics/renderer.h"
#include "engine/text/font.h"
#include "engine/ui/canvas.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace ui {

using engine::Anchor;
using engine::Font;
using engine::Material;
using engine::Sprite;
using engine::Texture;

class Painter;

// Something that a canvas draws in its object's rectangle.
class Graphic : public Component {
public:
    Color color;
    bool isTarget = true;   // takes touches, whatever its alpha: invisible hot spots are common
    Ref<Material> material; // none: plain
    Color stateTint;        // what a button makes of the colour while it is held
    virtual void Paint(Painter& painter) const = 0;
    virtual bool Hits(Vec2 /*local*/) const { return true; } // inside the rectangle already
};

// No sprite: a solid box of its colour.
class Image final : public Graphic {
public:
    enum class Type : uint8_t { Simple, Sliced, Tiled, Filled };
    enum class Fill : uint8_t { Horizontal, Vertical, Radial360 }; // from the left, the bottom, the top

    Ref<Sprite> sprite;
    Type type = Type::Simple;
    Fill fill = Fill::Radial360;
    float fillAmount = 1;
    bool clockwise = true;
    bool keepAspect = false;
    bool fillsCenter = true;
    float hitAlpha = 0; // pixels below this alpha let touches through

    Rect DrawnRect() const; // what keeping the aspect leaves of the rectangle
    void Paint(Painter& painter) const override;
    bool Hits(Vec2 local) const override;
};

class RawImage final : public Graphic {
public:
    Ref<Texture> texture;
    Rect uv{0, 0, 1, 1};
    void Paint(Painter& painter) const override;
};

class Text final : public Graphic {
public:
    // Reading gives what the game wrote; what is shown may be its translation. Writing what stands costs nothing.
    const std::string& Value() const { return source; }
    void SetValue(std::string_view text);
    void SetShown(std::string_view translated);
    static inline int64_t written = 0; // how often any of them got another text
    const std::string& Shown() const { return shown; }
    // What a text will be shown as, for those who measure it before.
    static inline std::string (*Translate)(const Text& text) = nullptr;
    void SetMirrored(bool on) { mirrored = on && !keepsSide; } // what stands at the left is shown at the right
    bool keepsSide = false;                                    // beside its picture, whichever way it is read
    bool foreign = false;                                      // a name or another's words: never translated
    std::string meaning; // what translators read instead, where one English word is several elsewhere

    Ref<Font> font;
    int fontSize = 14;
    bool bold = false, italic = false;
    Anchor alignment = Anchor::UpperLeft;
    bool wraps = true, overflowsDown = false;
    bool bestFit = false;
    int bestFitMin = 10, bestFitMax = 40;
    float lineSpacing = 1;
    bool richText = true;

    float PreferredWidth() const;  // of the text as it will be shown, exact at once
    float PreferredHeight() const; // at the present width
    engine::TextStyle Style() const;
    void Paint(Painter& painter) const override;

private:
    float Shrinkage(const engine::TextStyle& style, Vec2 box) const;
    std::string AboutToShow() const { return Translate ? Translate(*this) : shown; }
    std::string source, shown;
    bool mirrored = false;
};

// A shadow or an outline of the graphic on the same object; several may stand together.
class Shadow final : public Component {
public:
    Color color{0, 0, 0, 0.5f};
    Vec2 offset{1, -1};
    bool outline = false; // on all four sides
    bool alphaFollows = true;
};

// Its own triangles, in the rectangle's units.
class Shape final : public Graphic {
public:
    struct Vertex {
        Vec2 place;
        Color color;
        Vec2 uv{0, 0};
    };
    std::vector<Vertex> triangles; // three each
    Ref<Texture> texture;
    void Paint(Painter& painter) const override;
};

class Button final : public Component, public PointerTarget {
public:
    struct Tints {
        Color normal, highlighted{0.96f, 0.96f, 0.96f}, pressed{0.78f, 0.78f, 0.78f}, selected{0.96f, 0.96f, 0.96f},
            disabled{0.78f, 0.78f, 0.78f, 0.5f};
        float multiplier = 1, fade = 0.1f;
    };
    enum class Transition : uint8_t { None, Tint, Swap };

    Ref<Graphic> graphic; // what the state shows on; found on the same object when not set
    Transition transition = Transition::Tint;
    Tints tints;
    Ref<Sprite> pressedSprite, disabledSprite;
    bool interactable = true;

    // Run in the order in which they were added.
    int OnClick(std::function<void()> call);
    void Remove(int listener);
    void Click(); // from code
    bool IsInteractable() const;
    // A held button is drawn smaller, with all that is on it, but still hit where it was. 1: as it is.
    static float ShownSize(const Object& object);

    void OnEnable() override;
    void LateUpdate() override;
    void PointerDown(const PointerEvent&) override;
    void PointerUp(const PointerEvent&) override;
    void PointerClick(const PointerEvent&) override;
    void PointerEnter(const PointerEvent&) override;
    void PointerExit(const PointerEvent&) override;

private:
    struct Listener {
        int id;
        std::shared_ptr<std::function<void()>> call;
    };
    std::vector<Listener> listeners;
    int nextId = 1;
    void Sink(bool held);
    bool pressed = false, inside = false;
    float depth = 0; // 1: as far as it sinks
    Color shownTint;
    Ref<Sprite> normalSprite;
};

class ScrollView final : public Component, public PointerTarget {
public:
    Ref<Object> content;
    bool horizontal = false, vertical = true;
    enum class Edge : uint8_t { Clamped, Elastic } edge = Edge::Clamped;
    bool inertia = true;
    float deceleration = 0.135f; // speed left after a second
    float wheelStep = 0;         // units for each notch of the mouse's wheel over it; 0: no matter
    engine::Event<Vec2> Changed; // normalised position

    Vec2 Normalized() const; // 0 = bottom / left, 1 = top / right
    void SetNormalized(Vec2 position);
    void Stop() { velocity = {0, 0}; }
    bool IsRolling() const { return glm::length(velocity) > 30; } // so that one sees it

    bool TakesPress() const override { return false; }
    bool TakesDrag() const override { return true; }
    void BeginDrag(const PointerEvent&) override;
    void Drag(const PointerEvent&) override;
    void EndDrag(const PointerEvent&) override;
    void LateUpdate() override;

private:
    void FollowWheel();
    Vec2 velocity{0, 0}, contentStart{0, 0}, pointerStart{0, 0}, last{0, 0};
    bool dragged = false;
};

// The notches of the mouse's wheel for a view: none while the mouse is elsewhere, or something lies over it there.
Vec2 WheelOver(const Object& view);

class InputField final : public Component, public PointerTarget {
public:
    Ref<Text> text, placeholder;
    int limit = 0;
    bool multiline = false, digits = false, hidesOwnText = false;
    bool (*takes)(char32_t) = nullptr; // which letters may be typed; all, unless it is set
    engine::Event<const std::string&> Changed, Ended;
    engine::Event<> Confirmed; // by Enter. A phone's own keyboard only closes by it

    const std::string& Value() const { return value; }
    void SetValue(std::string_view text, bool tell = true);
    void Focus();
    void Unfocus();

    void Update() override;
    void OnDisable() override;
    void PointerClick(const PointerEvent&) override;

private:
    std::string value;
    int caret = 0;
    bool focused = false;
};

} // namespace ui
