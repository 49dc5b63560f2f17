/*
 * Turns a camera's pose and lens into matrices, converts points between world, viewport and
 * screen, and draws what the camera sees. Render picks the renderers in view, sorts them into one
 * list and draws them through the shared Batch onto its own target or, without one, the common
 * Surface. For the surface, StillWorld may stand in for the front of that list, and drawing goes
 * on behind it. RenderAll runs the enabled cameras by rising depth, so later ones lie over earlier
 * ones.
 */
#include "engine/graphics/camera.h"

#include "engine/core/clocks.h"
#include "engine/core/object.h"
#include "engine/graphics/batch.h"
#include "engine/graphics/change_meter.h"
#include "engine/graphics/renderer.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/still_world.h"
#include "engine/graphics/touched.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <tuple>

namespace engine {

Event<Camera&> Camera::Begins, Camera::Ended;

Ref<Camera> Camera::Main()
{
    // A camera that is marked but disabled is passed over. Among equal depths the first one found
    // wins, and with none enabled the result is empty.
    Ref<Camera> best;
    for (const Ref<Camera>& camera : FindAll<Camera>()) {
        if (!camera->Enabled()) continue;
        if (camera->isMain) return camera;
        if (!best || camera->depth > best->depth) best = camera;
    }
    return best;
}

Rect Camera::PixelRect() const
{
    const float w = float(target ? target->Width() : Screen::Width());
    const float h = float(target ? target->Height() : Screen::Height());
    return {viewport.x * w, viewport.y * h, viewport.w * w, viewport.h * h};
}

float Camera::Aspect() const
{
    const Rect pixels = PixelRect();
    // A viewport without height counts as square, which spares a division by zero.
    return pixels.h > 0 ? pixels.w / pixels.h : 1;
}

// Maps the world to a space in which x runs right, y up and z away from the viewer.
Mat4 Camera::View() const
{
    // The rightmost matrix acts first: the world is moved until the camera stands at the origin,
    // then turned back. The scale of the pose plays no part.
    const Mat4 turn = glm::mat4_cast(glm::inverse(Pose().Rotation()));
    Mat4 back(1);
    back[3] = Vec4(-Pose().Position(), 1);
    return turn * back;
}

Mat4 Camera::Projection() const
{
    const float aspect = Aspect();
    Mat4 m(0);
    // Near lands on -1 and far on 1. With halfHeight 5 and aspect 2, a point at x = 10 lands on 1,
    // the right edge.
    if (orthographic) {
        m[0][0] = 1 / (halfHeight * aspect);
        m[1][1] = 1 / halfHeight;
        m[2][2] = 2 / (far - near);
        m[3][2] = -(far + near) / (far - near);
        m[3][3] = 1;
    } else {
        const float f = 1 / std::tan(fieldOfView * 0.5f * DegToRad);
        m[0][0] = f / aspect;
        m[1][1] = f;
        m[2][2] = (far + near) / (far - near);
        // Puts the distance into w, and the division by w then makes far things small. It is +1
        // because the camera looks along +z.
        m[2][3] = 1;
        m[3][2] = -2 * far * near / (far - near);
    }
    return m;
}

Vec3 Camera::WorldToViewport(Vec3 world) const
{
    const Vec4 seen = View() * Vec4(world, 1);
    const Vec4 clip = Projection() * seen;
    // A point in the camera's own plane has w = 0 in perspective; dividing by 1 keeps the result
    // finite. The z returned is the distance in the view, not the clip depth, so ViewportToWorld
    // can take it back.
    const float w = clip.w == 0 ? 1 : clip.w;
    return {clip.x / w * 0.5f + 0.5f, clip.y / w * 0.5f + 0.5f, seen.z};
}

Vec3 Camera::ViewportToWorld(Vec3 point) const
{
    const Mat4 projection = Projection();
    // Undoes the division by w, which was the distance in perspective. With halfHeight 5 and
    // aspect 2, viewport x = 0.75 becomes 0.5 / 0.1 = 5 units to the right. In perspective, z = 0
    // gives the camera's own position.
    const float w = orthographic ? 1 : point.z;
    const Vec3 seen((point.x * 2 - 1) * w / projection[0][0], (point.y * 2 - 1) * w / projection[1][1], point.z);
    return Pose().Position() + Pose().Rotation() * seen;
}

Vec3 Camera::WorldToScreen(Vec3 world) const
{
    const Vec3 p = WorldToViewport(world);
    const Rect r = PixelRect();
    return {r.x + p.x * r.w, r.y + p.y * r.h, p.z};
}

Vec3 Camera::ScreenToWorld(Vec3 screen) const
{
    const Rect r = PixelRect();
    return ViewportToWorld({(screen.x - r.x) / r.w, (screen.y - r.y) / r.h, screen.z});
}

namespace {

struct Drawn {
    const Renderer* renderer;
    // Compared from left to right: layer, order within it, queue, distance, id. The id settles
    // ties, since std::sort promises no order among equals.
    std::tuple<int, int, int, float, int32_t> key;
};

bool IsInView(const Camera& camera, const Mat4& view, const Bounds& bounds)
{
    // Perspective cameras skip the test and draw all that passed the other checks.
    if (!camera.orthographic) return true;
    const Vec3 center = Vec3(view * Vec4(bounds.center, 1));
    // Half the diagonal, so turning about the view axis can't push a corner out of reach. Bounds
    // of 6 by 8 reach 5: with halfHeight 5, a center at y = 10.5 is out, since 5.5 > 5. Depth
    // isn't tested.
    const float reach = glm::length(Vec2(bounds.size)) * 0.5f;
    const bool isBeside = std::abs(center.x) - reach > camera.halfHeight * camera.Aspect() ||
                          std::abs(center.y) - reach > camera.halfHeight;
    return !isBeside;
}

// What the camera sees, the lowest first. Each call fills the same list anew.
const std::vector<Drawn>& ListSeen(const Camera& camera, const Mat4& view)
{
    static std::vector<Drawn> list;
    list.clear();
    for (Component* c : FindComponents(
             typeid(Renderer), [](Component& o) { return dynamic_cast<Renderer*>(&o) != nullptr; }, false)) {
        const auto* r = static_cast<const Renderer*>(c);
        // The shift binds before the &: a renderer on layer 3 needs bit 3 of the mask.
        if (!r->Enabled() || r->forcedOff || !(camera.layers >> r->Owner().Layer() & 1)) continue;
        if (!IsInView(camera, view, r->Bounds())) continue;
        const float distance = (view * Vec4(r->Pose().Position(), 1)).z;
        const int queue = r->material ? r->material->queue : 3000;
        // What covers comes last, unless the card itself sees what is hidden: then it is spared that.
        const float turn = camera.isSolid ? distance : -distance;
        // At distances 10 and 4, the keys -10 and -4 put the farther one first; a solid camera
        // sorts 4 before 10.
        list.push_back({r, {r->sortingLayer, r->SortingOrder(), queue, turn, r->InstanceId()}});
    }
    std::sort(list.begin(), list.end(), [](const Drawn& a, const Drawn& b) { return a.key < b.key; });
    return list;
}

// Shows the kept picture of what stands still, and tells how much of the list is done with it.
size_t ShowStill(RenderTarget& onto, const std::vector<Drawn>& list)
{
    // One digest for each renderer, in the order of the list, so the number returned can serve as
    // an index into it.
    static std::vector<uint64_t> digests;
    digests.clear();
    for (const Drawn& drawn : list)
        digests.push_back(Batch::Shared().DigestOf([&](Batch& into) { drawn.renderer->Draw(into); }));
    return StillWorld::ShowAgain(onto, digests);
}

void Wipe(const Camera& camera, const Rect& pixels)
{
    const Color& ground = camera.background;
    if (!camera.isSolid) glEnable(GL_SCISSOR_TEST); // solid bodies have their picture for themselves
    glScissor(GLint(pixels.x), GLint(pixels.y), GLsizei(pixels.w), GLsizei(pixels.h));
    // Color is multiplied by alpha because blending here expects it so, as Gpu::Blend sets it.
    glClearColor(ground.r * ground.a, ground.g * ground.a, ground.b * ground.a, ground.a);
    glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    glDisable(GL_SCISSOR_TEST);
}

} // namespace

void Camera::Render()
{
    const Ref<RenderTarget> onto = target ? target : Surface();
    // Leaves before Begins is raised, so a handler never sees a beginning without its Ended.
    if (!onto) return;
    Begins.Raise(*this);

    // Taken after Begins, so that a handler can still move the camera for this picture.
    const Mat4 view = View(), whole = Projection() * view;
    const std::vector<Drawn>& list = ListSeen(*this, view);
    for (const Drawn& drawn : list) drawn.renderer->drawnInFrame = clocks.frame;
    Batch& batch = Batch::Shared();
    batch.Begin(whole);
    // A kept picture takes the place of wiping, so it suits only a camera that clears and draws on
    // the surface.
    const bool keepsStill = !target && clears && StillWorld::IsWanted();
    const size_t first = keepsStill ? ShowStill(*onto, list) : 0;
    const size_t keepsAfter = keepsStill ? StillWorld::KeepsAfter() : 0;

    // Measured on what is really drawn on; PixelRect would go by Screen when there is no target.
    const Rect pixels{viewport.x * float(onto->Width()), viewport.y * float(onto->Height()),
                      viewport.w * float(onto->Width()), viewport.h * float(onto->Height())};
    const auto drawOnto = [&] {
        onto->Use();
        glViewport(GLint(pixels.x), GLint(pixels.y), GLsizei(pixels.w), GLsizei(pixels.h));
    };
    drawOnto();
    if (clears && first == 0) {
        Wipe(*this, pixels);
        if (!target) Touched::Everywhere();
    }

    ChangeMeter::inWorld = true;
    Touched::isShown = !target;
    // Solid bodies rely on depth instead of blending. The usual state comes back below, after the
    // last batch has ended.
    if (isSolid) {
        glEnable(GL_DEPTH_TEST);
        glEnable(GL_CULL_FACE);
        glDisable(GL_BLEND);
    }
    for (size_t i = first; i < list.size();) {
        list[i].renderer->Draw(batch);
        // Here i counts the renderers done. With keepsAfter 12 the picture is kept once number 11
        // has drawn; 0 never matches, as i is already raised. The batch ends first, and target and
        // viewport are set again before the rest.
        if (++i != keepsAfter) continue;
        batch.End();
        StillWorld::Keep(*onto);
        drawOnto();
        batch.Begin(whole);
    }
    batch.End();
    Touched::isShown = true;
    if (!target && (!orthographic || viewport != Rect{0, 0, 1, 1})) Touched::Everywhere();
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    ChangeMeter::inWorld = false;
    if (isSolid) { // nobody needs to know again what was nearer: a card that works in tiles saves writing it
        constexpr GLenum Depths[] = {GL_DEPTH_STENCIL_ATTACHMENT};
        // Works on the framebuffer that is bound, so it has to come while this target still is.
        glInvalidateFramebuffer(GL_FRAMEBUFFER, 1, Depths);
    }
    if (target) target->Resolve(viewport);
    Ended.Raise(*this);
}

void Camera::RenderAll()
{
    auto cameras = FindAll<Camera>();
    std::erase_if(cameras, [](const Ref<Camera>& c) { return !c->Enabled(); });
    // Stable, so cameras of equal depth keep the order in which they were found.
    std::stable_sort(cameras.begin(), cameras.end(), [](const auto& a, const auto& b) { return a->depth < b->depth; });
    // The list was filtered beforehand: a camera disabled during this pass still draws, and only
    // an emptied reference is skipped.
    for (const Ref<Camera>& camera : cameras)
        if (camera) camera->Render();
}

Ref<Texture> CopyScreen(int longestSide)
{
    const Ref<RenderTarget> surface = Surface();
    if (!surface) return {};
    int width = surface->Width(), height = surface->Height();
    auto pixels = surface->Read();
    // Blending leaves odd alpha on the surface, and the copy should be opaque.
    for (Color32& p : pixels) p.a = 255;
    if (const int side = std::max(width, height); longestSide > 0 && side > longestSide) {
        // Keeps the proportions: 1920 by 1080 with longestSide 960 becomes 960 by 540. Smaller
        // pictures are never enlarged, and 0 means full size.
        const int w = width * longestSide / side, h = height * longestSide / side;
        pixels = ResizePixels(pixels, width, height, w, h);
        width = w;
        height = h;
    }
    return Texture::Create(width, height, std::move(pixels));
}

} // namespace engine
