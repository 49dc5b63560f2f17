#pragma once

#include "engine/core/object.h"
#include "engine/ui/events.h"

#include <vector>

namespace ui {

using engine::Color;
using engine::Component;
using engine::Object;
using engine::Rect;
using engine::Ref;
using engine::Vec2;
using engine::Vec3;

// Root of a piece of the interface, laid over the whole screen. Its object's rectangle is the screen in the canvas's
// own units, and one unit is `ScaleFactor` pixels. Higher orders lie on top and are hit first; among equals, the one
// made or moved last.
class Canvas final : public Component {
public:
    enum class Scaling : uint8_t {
        Pixels,      // a unit is a pixel
        MatchHeight, // the screen is always as high as the reference
        MatchHalf,   // half way between matching width and height
        Expand,      // the whole reference is always seen
    };

    void SetScaling(Scaling scaling, Vec2 reference);
    void SetSortingOrder(int order); // signed 16-bit
    int SortingOrder() const { return order; }
    float ScaleFactor() const;
    float ScaleOn(Vec2 screen) const; // the same on a screen of that many pixels
    Vec2 Size() const;                           // in units
    Ref<Canvas> Another(std::string name) const; // an empty one just above, with the same units
    bool takesTouches = true;                    // a canvas without a hit tester takes none

    // All enabled ones, lowest first.
    static std::vector<Ref<Canvas>> Overlays();
    static void LayOutAll();
    static void DrawAll();

    void OnEnable() override;

private:
    void LayOut(); // the object's rectangle is the screen, in units
    Scaling scaling = Scaling::Pixels;
    Vec2 reference{1280, 720};
    int order = 0;
    int64_t stacked = 0; // when it was made or moved
};

// Fades, switches off or lets touches through a whole subtree.
class CanvasGroup final : public Component {
public:
    float alpha = 1;
    bool interactable = true, blocksTouches = true, ignoresParents = false;
};

// Clips what lies below to its rectangle, hits included.
class RectMask final : public Component {};
// Clips what lies below to the alpha of this object's image.
class ShapeMask final : public Component {
public:
    bool showsImage = true;
    float threshold = 0.01f;
};

// Object on a new canvas of its own; `kept` ones survive scene loads.
Ref<Canvas> CreateCanvas(std::string name, Canvas::Scaling scaling, Vec2 reference, int order, bool kept = false);

// A point of the screen (pixels from the lower left) in the rectangle's own space, and whether it lies inside.
Vec2 ScreenToLocal(const Object& rect, Vec2 screen);
bool RectContains(const Object& rect, Vec2 screen);
// All that lies under a point, topmost first, as the event system sees it.
std::vector<Ref<Object>> HitsAt(Vec2 screen);
bool IsDrawn(const Object& object); // false while the canvas around it waits for its pictures
bool IsOverUi(int finger);

} // namespace ui
