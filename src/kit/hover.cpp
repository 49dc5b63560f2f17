#include "kit/hover.h"

#include "engine/input/input.h"
#include "engine/ui/canvas.h"

bool IsUnderMouse(const engine::Object& object)
{
    const engine::Vec2 mouse = engine::Input::MousePosition();
    if (!ui::RectContains(object, mouse)) return false;
    const auto hits = ui::HitsAt(mouse);
    return !hits.empty() && hits.front()->IsBelow(object);
}
