#pragma once

#include "engine/core/component.h"
#include "engine/core/event.h"
#include "engine/graphics/render_target.h"

#include <functional>

namespace engine {

// Looks along +z from where it stands.
class Camera final : public Component {
public:
    bool orthographic = true;
    float halfHeight = 5; // world units, when orthographic
    float fieldOfView = 60;
    float near = 0.3f, far = 1000;
    bool clears = true;
    Color background{0, 0, 0, 1};
    uint32_t layers = 0xffffffffu; // bit n: draws objects of layer n
    int depth = 0;                 // cameras draw in this order
    bool isMain = false;
    Rect viewport{0, 0, 1, 1}; // fraction of the target
    Ref<RenderTarget> target;  // none: the screen
    bool isSolid = false;      // what is nearer hides the rest, and bodies their own backs; its target must know depths

    // The one marked as main, else the enabled one of greatest depth.
    static Ref<Camera> Main();

    float Aspect() const;
    Rect PixelRect() const;
    Mat4 View() const;
    Mat4 Projection() const;
    // Screen points are pixels from the lower left; z is the distance in front of the camera.
    Vec3 WorldToScreen(Vec3 world) const;
    Vec3 ScreenToWorld(Vec3 screen) const;
    Vec3 WorldToViewport(Vec3 world) const;
    Vec3 ViewportToWorld(Vec3 viewport) const;

    void Render(); // draws now, out of turn

    static Event<Camera&> Begins;
    static Event<Camera&> Ended;
    static void RenderAll();
};

// What all of the game is drawn on, before it is shown on the window.
Ref<RenderTarget> Surface();
// Gives away the picture that the screen shows; the next one is drawn elsewhere. Room for that takes time, which
// `PrepareToKeepSurface` spends in an earlier frame.
Ref<RenderTarget> KeepSurface();
void PrepareToKeepSurface();

// The finished picture, interface included. Ask at the end of a frame.
Ref<Texture> CopyScreen(int longestSide = 0);

} // namespace engine
