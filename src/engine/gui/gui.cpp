#include "engine/gui/gui.h"

#include "engine/core/frame.h"
#include "engine/data/log.h"
#include "engine/graphics/batch.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/shapes.h"
#include "engine/input/input.h"
#include "engine/ui/events.h"

#include <algorithm>
#include <unordered_map>

namespace gui {

using engine::Batch;
using engine::BatchVertex;
using engine::Mat4;
using engine::Screen;
using engine::Vec3;
using engine::Vec4;

namespace {

struct Pass {
    Event event = Event::Repaint;
    int finger = 0;
    Vec2 position{0, 0}; // pixels, y down
    bool used = false;
    Color color;
    Mat4 matrix{1};
    Vec2 origin{0, 0}; // of the innermost clip that moved it
    int member = 0;
    bool isDeaf = false; // the pointer is outside the view that everything now lies in
} pass;
std::unordered_map<int, int> depths; // by component
bool suspended = false;

Mat4 Around(Vec2 pivot, const Mat4& change)
{
    Mat4 to(1), back(1);
    to[3] = Vec4(pivot, 0, 1);
    back[3] = Vec4(-pivot, 0, 1);
    return to * change * back;
}

Mat4 PixelsOfScreen() // y down
{
    Mat4 pixels(1);
    pixels[0][0] = 2 / float(Screen::Width());
    pixels[1][1] = -2 / float(Screen::Height());
    pixels[3] = {-1, 1, 0, 1};
    return pixels;
}

Vec2 Placed(float x, float y) { return Vec2(pass.matrix * Vec4(x + pass.origin.x, y + pass.origin.y, 0, 1)); }

std::array<Vec2, 4> Corners(const Rect& r) // lower left, upper left, upper right, lower right as seen
{
    return {Placed(r.x, r.Top()), Placed(r.x, r.y), Placed(r.Right(), r.y), Placed(r.Right(), r.Top())};
}

void Quad(const Rect& place, const Rect& uv, Ref<Texture> texture, const Color& tint)
{
    if (pass.event != Event::Repaint) return;
    const auto c = Corners(place);
    const engine::Color32 color = engine::ToBytes(tint * pass.color);
    Batch::Shared().Quad({BatchVertex{Vec3(c[0], 0), {uv.x, uv.y}, color},
                          BatchVertex{Vec3(c[1], 0), {uv.x, uv.Top()}, color},
                          BatchVertex{Vec3(c[2], 0), {uv.Right(), uv.Top()}, color},
                          BatchVertex{Vec3(c[3], 0), {uv.Right(), uv.y}, color}},
                         texture);
}

} // namespace

Event Current() { return pass.event; }
Vec2 Pointer() { return Vec2(glm::inverse(pass.matrix) * Vec4(pass.position, 0, 1)) - pass.origin; }
int Finger() { return pass.finger; }
bool IsUsed() { return pass.used; }
void Use() { pass.used = true; }
void SetDepth(int depth) { depths[pass.member] = depth; }
void SetColor(const Color& tint) { pass.color = tint; }
void SetMatrix(const Mat4& matrix) { pass.matrix = matrix; }
const Mat4& CurrentMatrix() { return pass.matrix; }

void ScaleAround(Vec2 scale, Vec2 pivot)
{
    Mat4 change(1);
    change[0][0] = scale.x;
    change[1][1] = scale.y;
    pass.matrix = pass.matrix * Around(pivot, change);
}

void TurnAround(float degrees, Vec2 pivot)
{
    pass.matrix = pass.matrix * Around(pivot, glm::mat4_cast(engine::TurnZ(degrees)));
}

Clip::Clip(const Rect& view, float scrolled) : Clip(view)
{
    pass.isDeaf = wasDeaf || !(pass.event == Event::Repaint ? Hovers(view) : Contains(view));
    pass.origin.y -= scrolled;
}

Clip::Clip(const Rect& rect) : before(pass.origin), wasDeaf(pass.isDeaf)
{
    if (pass.event == Event::Repaint) Batch::Shared().PushClip(Corners(rect));
}

Clip::~Clip()
{
    pass.origin = before;
    pass.isDeaf = wasDeaf;
    if (pass.event == Event::Repaint) Batch::Shared().PopClip();
}

void Fill(const Rect& rect, const Color& color) { Quad(rect, {0, 0, 1, 1}, {}, color); }

void Draw(const Rect& rect, Ref<Texture> texture, const Rect& uv, const Color& tint)
{
    if (texture) Quad(rect, uv, texture, tint);
}

void DrawFitted(const Rect& rect, Ref<Texture> texture, const Color& tint)
{
    if (!texture) return;
    const Vec2 size(float(texture->Width()), float(texture->Height()));
    const Vec2 shown = size * std::min(rect.w / size.x, rect.h / size.y);
    Quad({rect.x + (rect.w - shown.x) / 2, rect.y + (rect.h - shown.y) / 2, shown.x, shown.y}, {0, 0, 1, 1}, texture,
         tint);
}

void DrawSliced(const Rect& r, Ref<Texture> texture, const Borders& b, const Color& tint)
{
    if (!texture) return;
    const float w = float(texture->Width()), h = float(texture->Height());
    const float x[] = {0, b.left, r.w - b.right, r.w}, y[] = {0, b.top, r.h - b.bottom, r.h};
    const float u[] = {0, b.left / w, 1 - b.right / w, 1}, v[] = {1, 1 - b.top / h, b.bottom / h, 0};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            Quad({r.x + x[column], r.y + y[row], x[column + 1] - x[column], y[row + 1] - y[row]},
                 {u[column], v[row + 1], u[column + 1] - u[column], v[row] - v[row + 1]}, texture, tint);
}

void Rounded(const Rect& rect, const Color& color, int radius)
{
    const float border = std::min(float(radius), std::min(rect.w, rect.h) / 2);
    if (rect.w >= 2 && rect.h >= 2)
        DrawSliced(rect, engine::RoundedBox(int(border))->Picture(), {border, border, border, border}, color);
}

void Line(Vec2 from, Vec2 to, float width, const Color& color)
{
    if (pass.event != Event::Repaint || from == to) return;
    // White with clear long edges; the width counts between their middles.
    static const auto soft = [] {
        const auto texture = Texture::Create(1, 6, {255, 255, 255, 255});
        const auto pixels = texture->Edit();
        pixels[0].a = pixels[5].a = 0;
        return texture;
    }();
    const Vec2 along = glm::normalize(to - from), across = Vec2(-along.y, along.x) * (width / 2 * 6 / 4);
    const engine::Color32 tint = engine::ToBytes(color * pass.color);
    const auto corner = [&](Vec2 at, float v) { return BatchVertex{Vec3(Placed(at.x, at.y), 0), {0.5f, v}, tint}; };
    Batch::Shared().Quad(
        {corner(from - across, 0), corner(from + across, 1), corner(to + across, 1), corner(to - across, 0)}, soft);
}

void Ring(Vec2 middle, float radius, float width, const Color& color)
{
    const int parts = std::clamp(int(radius), 12, 64);
    const auto at = [&](int part) {
        const float angle = 2 * engine::Pi * float(part) / float(parts);
        return middle + radius * Vec2(std::cos(angle), std::sin(angle));
    };
    for (int part = 0; part < parts; ++part) Line(at(part), at(part + 1), width, color);
}

void Label(const Rect& rect, std::string_view text, const engine::TextStyle& style)
{
    if (pass.event != Event::Repaint || text.empty()) return;
    const engine::TextLayout& layout = engine::LayOut(text, style, rect.Size(), glm::length(Vec2(pass.matrix[1])));
    // Layouts run y up from the rectangle's lower left corner.
    const Vec2 corner = glm::round(Vec2(rect.x, rect.Top()));
    for (const engine::GlyphQuad& q : layout.quads)
        Quad({corner.x + q.place.x, corner.y - q.place.Top(), q.place.w, q.place.h}, q.uv, engine::GlyphPage(q.page),
             q.color);
}

Vec2 Measure(std::string_view text, const engine::TextStyle& style, float width)
{
    return engine::MeasureText(text, style, width);
}
bool Contains(const Rect& rect) { return !pass.isDeaf && rect.Contains(Pointer()); }

bool Covers(const Rect& rect, Vec2 screen)
{
    const Vec4 page = glm::inverse(pass.matrix) * Vec4(screen.x, float(Screen::Height()) - screen.y, 0, 1);
    return !pass.isDeaf && rect.Contains(Vec2(page) - pass.origin);
}

bool Hovers(const Rect& rect) { return Covers(rect, engine::Input::MousePosition()); }

bool Button(const Rect& rect, std::string_view text, const engine::TextStyle& style, Ref<Texture> plate)
{
    if (plate) Draw(rect, plate);
    Label(rect, text, style);
    if (pass.event == Event::Repaint || pass.used || !Contains(rect)) return false;
    Use();
    return pass.event == Event::Up;
}

void TakeScreen(engine::RenderTarget& into)
{
    const auto surface = engine::Surface();
    if (pass.event != Event::Repaint || !surface) return;
    Batch::Shared().End();
    into.TakeFrom(*surface);
    surface->Use();
    engine::RenderTarget::Clear(true);
    Batch::Shared().Begin(PixelsOfScreen());
}

void Suspend(bool on) { suspended = on; }

void RunAll()
{
    if (suspended) return;
    struct Member {
        engine::Ref<engine::Component> component;
        int depth;
    };
    std::vector<Member> members;
    engine::World::ForEachGui([&](engine::Component& c) { members.push_back({&c, depths[c.InstanceId()]}); });
    if (members.empty()) return;
    std::stable_sort(members.begin(), members.end(),
                     [](const Member& a, const Member& b) { return a.depth < b.depth; });
    const auto run = [](const Member& member, const Pass& fresh) {
        if (!member.component || !member.component->IsActiveAndEnabled()) return;
        pass = fresh;
        pass.member = member.component->InstanceId();
        try {
            member.component->OnGui();
        } catch (const std::exception& e) {
            engine::LogException(e.what());
        }
    };

    if (const auto surface = engine::Surface()) {
        surface->Use();
        Batch::Shared().Begin(PixelsOfScreen());
        for (auto member = members.rbegin(); member != members.rend(); ++member) run(*member, {}); // back to front
        Batch::Shared().End();
    }

    const std::vector<engine::Touch> touches(engine::Input::Touches().begin(), engine::Input::Touches().end());
    for (const engine::Touch& touch : touches) {
        Pass fresh;
        fresh.event = touch.phase == engine::TouchPhase::Began   ? Event::Down
                      : touch.phase == engine::TouchPhase::Ended ? Event::Up
                                                                 : Event::Drag;
        if (touch.phase == engine::TouchPhase::Stationary || touch.phase == engine::TouchPhase::Cancelled) continue;
        fresh.finger = touch.id;
        fresh.position = {touch.position.x, float(Screen::Height()) - touch.position.y};
        bool used = false;
        for (const Member& member : members) { // front to back, until somebody takes it
            run(member, fresh);
            if (used = pass.used; used) break;
        }
        if (used) ui::EventSystem::CancelPress(touch.id);
    }
    pass = {};
}

} // namespace gui
