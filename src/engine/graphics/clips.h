#pragma once

#include "engine/core/math.h"

#include <array>
#include <functional>
#include <vector>

namespace engine {

// Cuts what is drawn to places on the target, each within those before it. Boxes that stand upright on the screen are
// cut by the scissor; all else marks its pixels in the stencil, one level deeper for each that is nested. Marks of the
// outermost stay there, and the next one takes higher ones: so nobody has to draw a shape once more to wipe them.
class Clips {
public:
    using Paint = std::function<void()>; // draws the shape, at once

    bool PushBox(const std::array<Vec2, 4>& corners); // in clip space. False: it is turned, and needs a shape
    void PushShape(Paint paint);
    void Pop();
    bool IsEmpty() const { return clips.empty(); }

private:
    struct Clip {
        Rect box{};  // pixels of the target
        Paint paint; // of a shape, to take it back
    };
    void Mark(const Paint& paint, bool add) const;
    void Apply() const;

    std::vector<Clip> clips;
    int shapes = 0;             // that cut each other now
    int mark = 0, lastMark = 0; // in the stencil: of the pixels inside them; the highest that any pixel may have
};

} // namespace engine
