#include "kit/signs.h"

#include "kit/button.h"
#include "kit/looks.h"

using engine::Color;

namespace kit {

namespace {

const Look Disc{.radius = 1000,
                .colors = {{0, Color::Hex(0x5cb2f5)}, {0.48f, Color::Hex(0x2a78d6)}, {1, Color::Hex(0x1554b0)}},
                .rim = looks::Gold,
                .rimWidth = 5,
                .line = 1,
                .light = 1.7f,
                .gloss = 0.22f,
                .shadow = {4, 8, 0.45f}};

} // namespace

ui::Picture Lock() { return {"VRXMobileApkTour16V355052/lock", {}, true}; }

ui::Made RoundArrow(int side, std::function<void()> press)
{
    return {[=](engine::Object& object) {
        Wear(object, Disc)->isTarget = true;
        object.Add<ui::Button>()->OnClick(press);
        AddClickSound(object);
        const float size = object.transform.LocalRect().h;
        const auto arrow =
            ui::Build(&object, {"TRIANGLE", ui::Empty{}, ui::Centre{0, 0, size, size}})->Add<ui::Shape>();
        arrow->isTarget = false;
        const engine::Vec2 way{float(side) * size, size};
        for (const engine::Vec2 corner : {engine::Vec2(-0.13f, 0.19f), {-0.13f, -0.19f}, {0.2f, 0}})
            arrow->triangles.push_back({corner * way, engine::White});
    }};
}

} // namespace kit
