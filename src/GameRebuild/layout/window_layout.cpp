#include "GameRebuild/layout/window_layout.h"

#include "GameRebuild/layout/saved_record.h"
#include "engine/ui/widgets.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace {

constexpr int SmallestText = 6, LargestText = 180;

std::string PathBelow(const Object& window, const Object& object)
{
    const auto parent = object.Parent();
    return parent.Get() == &window ? object.Name() : PathBelow(window, *parent) + "/" + object.Name();
}

float UsableScale(float scale) { return std::abs(scale) < 0.001f ? 1 : scale; }

void Give(Object& object, const WindowLayout::ElementState& s)
{
    engine::Transform& at = object.transform;
    const Vec2 place = at.AnchoredPosition(), size = at.SizeDelta();
    at.SetAnchoredPosition({s.x.value_or(place.x), s.y.value_or(place.y)});
    if (s.width || s.height)
        at.SetSizeDelta({std::max(s.width.value_or(size.x), 1.0f), std::max(s.height.value_or(size.y), 1.0f)});
    const Vec3 scale = at.LocalScale();
    at.SetLocalScale({UsableScale(s.scaleX.value_or(scale.x)), UsableScale(s.scaleY.value_or(scale.y)), 1});
    if (s.rotationZ) at.SetLocalRotation(engine::TurnZ(*s.rotationZ));
    if (s.alpha) object.GetOrAdd<ui::CanvasGroup>()->alpha = engine::Clamp01(*s.alpha);
    if (const auto text = object.Get<ui::Text>(); text && s.fontSize > 0)
        text->fontSize = std::clamp(s.fontSize, SmallestText, LargestText);
}

} // namespace

std::vector<WindowLayout::Piece> WindowLayout::Pieces(const Object& window)
{
    std::vector<Piece> pieces;
    std::map<std::string, int> seen;
    for (const auto& graphic : window.GetBelow<ui::Graphic>(true)) {
        Object& object = graphic->Owner();
        if (&object == &window || (!pieces.empty() && pieces.back().object.Get() == &object)) continue;
        std::string path = PathBelow(window, object);
        if (const int count = ++seen[path]; count > 1) path += "#" + std::to_string(count);
        pieces.push_back({&object, std::move(path)});
    }
    return pieces;
}

void WindowLayout::Apply(const std::string& file, const Object& window)
{
    const auto saved = ReadSaved<LayoutFile>(file);
    if (!saved || saved->elements.empty()) return;
    const auto pieces = Pieces(window);
    for (const ElementState& state : saved->elements)
        for (const Piece& piece : pieces)
            if (piece.path == state.path) Give(*piece.object, state);
}
