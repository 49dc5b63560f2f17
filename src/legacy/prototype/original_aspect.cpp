/*
 * Fits the camera's viewport to targetAspect each frame, leaving bars at the sides of a wider
 * screen or above and below on a narrower one.
 */
#include "legacy/prototype/original_aspect.h"

#include "engine/core/object.h"
#include "engine/graphics/screen.h"

void PoolOriginalAspect::Update()
{
    const float screen = float(engine::Screen::Width()) / float(engine::Screen::Height()),
                share = targetAspect / screen;
    // At 1920 x 1080 share is 0.95 / 1.78 = 0.53, so the picture starts at 0.23 of the width.
    Owner().Get<engine::Camera>()->viewport = share < 1
                                                  ? engine::Rect{(1 - share) / 2, 0, share, 1}
                                                  : engine::Rect{0, (1 - 1 / share) * verticalAlignment, 1, 1 / share};
}
