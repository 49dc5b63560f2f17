/*
 * Keeps a stack of clips and turns it into scissor and stencil state. Boxes are stored already cut
 * by the box around them; shapes are painted into the stencil, and pixels that equal the current
 * mark are inside. Each push and pop ends in Apply, which sets the state for what is drawn next.
 */
#include "engine/graphics/clips.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

namespace {

Rect Common(const Rect& a, const Rect& b)
{
    const float left = std::max(a.x, b.x), low = std::max(a.y, b.y);
    return {left, low, std::max(std::min(a.Right(), b.Right()) - left, 0.0f),
            std::max(std::min(a.Top(), b.Top()) - low, 0.0f)};
}

} // namespace

bool Clips::PushBox(const std::array<Vec2, 4>& corners)
{
    GLint port[4] = {};
    glGetIntegerv(GL_VIEWPORT, port);
    std::array<Vec2, 4> p;
    // From -1..1 to pixels: 0.5 in a viewport 800 wide becomes 600.
    for (size_t i = 0; i < 4; ++i) p[i] = (corners[i] * 0.5f + 0.5f) * Vec2(port[2], port[3]);
    const auto near = [](float a, float b) { return std::abs(a - b) < 0.01f; };
    // The first side may run up or across, so quarter turns pass too.
    const bool isUpright =
        (near(p[0].x, p[1].x) && near(p[1].y, p[2].y)) || (near(p[0].y, p[1].y) && near(p[1].x, p[2].x));
    if (!isUpright) return false;
    const Vec2 low = glm::round(glm::min(glm::min(p[0], p[1]), glm::min(p[2], p[3]))),
               high = glm::round(glm::max(glm::max(p[0], p[1]), glm::max(p[2], p[3])));
    Rect box{low.x, low.y, high.x - low.x, high.y - low.y};
    const auto outer = std::find_if(clips.rbegin(), clips.rend(), [](const Clip& c) { return !c.paint; });
    if (outer != clips.rend()) box = Common(outer->box, box);
    clips.push_back({box, nullptr});
    Apply();
    return true;
}

void Clips::PushShape(Paint paint)
{
    constexpr int MostNested = 15;
    // The stencil holds 8 bits. Wiping waits until no shape is in force, and the scissor must be
    // off, as it would limit glClear.
    if (shapes == 0 && lastMark + MostNested > 255) {
        glDisable(GL_SCISSOR_TEST);
        glClear(GL_STENCIL_BUFFER_BIT);
        lastMark = 0;
        Apply();
    }
    // Mark needs the state of the surrounding shape, so the counts change afterwards. If lastMark
    // is 4, an outermost shape gets 5 and one nested in it 6; after both are popped, the next
    // outermost gets 7.
    Mark(paint, true);
    mark = shapes++ == 0 ? lastMark + 1 : mark + 1;
    lastMark = std::max(lastMark, mark);
    clips.push_back({{}, std::move(paint)});
    Apply();
}

void Clips::Pop()
{
    if (clips.empty()) return;
    const Clip clip = std::move(clips.back());
    clips.pop_back();
    if (clip.paint) {
        // Lowers the inner pixels again, so that the outer shape is whole; its paint must
        // therefore still draw the same area.
        if (shapes > 1) Mark(clip.paint, false);
        --shapes;
        --mark;
    }
    Apply();
}

void Clips::Mark(const Paint& paint, bool add) const
{
    const bool isOutermost = shapes == 0;
    glEnable(GL_STENCIL_TEST);
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    // Nested shapes touch only pixels that equal the mark. Once raised, a pixel no longer matches,
    // so overlapping parts of a shape count once.
    glStencilFunc(isOutermost ? GL_ALWAYS : GL_EQUAL, isOutermost ? lastMark + 1 : mark, 0xff);
    glStencilOp(GL_KEEP, GL_KEEP, isOutermost ? GL_REPLACE : add ? GL_INCR : GL_DECR);
    paint();
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
}

void Clips::Apply() const
{
    const auto box = std::find_if(clips.rbegin(), clips.rend(), [](const Clip& c) { return !c.paint; });
    if (box == clips.rend()) {
        glDisable(GL_SCISSOR_TEST);
    } else {
        glEnable(GL_SCISSOR_TEST);
        glScissor(GLint(box->box.x), GLint(box->box.y), GLsizei(box->box.w), GLsizei(box->box.h));
    }
    if (shapes == 0) {
        glDisable(GL_STENCIL_TEST);
    } else {
        glEnable(GL_STENCIL_TEST);
        glStencilFunc(GL_EQUAL, mark, 0xff);
    }
}

} // namespace engine
