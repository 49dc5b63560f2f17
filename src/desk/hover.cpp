/*
 * Finds out whether the mouse rests on an object, and by that turns three warm outlines on and off
 * in every frame.
 */
#include "desk/hover.h"

#include "engine/input/input.h"

bool IsUnderMouse(const engine::Object& object)
{
    const engine::Vec2 mouse = engine::Input::MousePosition();
    if (!ui::RectContains(object, mouse)) return false;
    // A window above the object would be the front hit, and it is not below the object.
    const auto hits = ui::HitsAt(mouse);
    return !hits.empty() && hits.front()->IsBelow(object);
}

void GlowOnHover::Awake()
{
    constexpr engine::Color Warm = engine::Color::Hex(0xffe08a);
    for (const float reach : {9.0f, 6.0f, 3.0f}) {
        const auto edge = Owner().Add<ui::Shadow>();
        edge->outline = true;
        // The wider, the fainter: 0.1 at 9, 0.15 at 6 and 0.3 at 3.
        edge->color = Warm.WithAlpha(0.9f / reach);
        edge->offset = {reach, reach};
        edges.push_back(edge);
    }
    Update();
}

void GlowOnHover::Update()
{
    const bool on = IsUnderMouse(Owner());
    for (const auto& edge : edges) edge->SetEnabled(on);
}
