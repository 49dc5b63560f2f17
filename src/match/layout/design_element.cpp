/*
 * Gives a piece of the match screen a lasting id, a record of how it was built and one sorting
 * order, whatever kind of object it is. Awake fixes the id and Start takes the baseline, to which
 * ResetToBaseline can later return the piece. Both capture and reset end by setting the anchor to
 * the current local position. Sorting goes through a renderer, the group of cues or a canvas, in
 * this order.
 */
#include "match/layout/design_element.h"

#include "engine/data/text.h"
#include "engine/ui/canvas.h"

#include <algorithm>

using engine::Renderer;
using engine::WorldText;

// Climbs to the root and puts the steps together on the way back. The sibling index tells pieces
// of the same name apart, so the order of building is part of the id.
std::string RuntimeDesignElement::BuildHierarchyId(const Object& object)
{
    const std::string step = object.Name() + "#" + std::to_string(object.SiblingIndex());
    return object.Parent() ? BuildHierarchyId(*object.Parent()) + "/" + step : "scene:" + step;
}

void RuntimeDesignElement::SetVisualSize(Vec2 size)
{
    constexpr float Least = 0.01f; // from nothing it could not grow again
    const auto renderer = Owner().Get<SpriteRenderer>();
    if (!renderer || !renderer->sprite) return;
    // The scale is the wanted size over the picture's own: for a picture of 2 by 4 units, a size
    // of 1 by 1 gives 0.5 by 0.25.
    const Vec2 scale = glm::max(size, Vec2(Least, Least)) / renderer->sprite->Size();
    const Vec3 old = Pose().LocalScale();
    Pose().SetLocalScale({std::copysign(scale.x, old.x), std::copysign(scale.y, old.y), old.z});
}

void RuntimeDesignElement::CaptureBaseline()
{
    Baseline now{Pose().LocalPosition(), Pose().LocalScale(), Pose().LocalRotation(), GetSortingOrder(),
                 Owner().IsActive()};
    if (const auto picture = Owner().Get<SpriteRenderer>()) {
        now.sprite = picture->sprite;
        now.color = picture->color;
    }
    if (const auto text = Owner().Get<WorldText>()) {
        now.text = text->Text();
        now.characterSize = text->characterSize;
    }
    baseline = now;
    SyncRuntimeAnchorFromCurrent();
}

void RuntimeDesignElement::ResetToBaseline()
{
    // Before Start or CaptureBaseline there is nothing to return to, and the piece stays as it is.
    if (!baseline) return;
    const Baseline& was = *baseline;
    Pose().SetLocalPosition(was.position);
    Pose().SetLocalScale(was.scale);
    Pose().SetLocalRotation(was.rotation);
    SetSortingOrder(was.sortingOrder);
    Owner().SetActive(was.active);
    if (const auto picture = Owner().Get<SpriteRenderer>()) {
        if (was.sprite) picture->sprite = was.sprite;
        picture->color = was.color;
    }
    if (const auto text = Owner().Get<WorldText>()) {
        text->SetText(was.text);
        text->characterSize = was.characterSize;
    }
    SyncRuntimeAnchorFromCurrent();
}

Vec3 RuntimeDesignElement::GetRuntimeAnchorWorldPosition() const
{
    const auto parent = Owner().Parent();
    // The anchor is local to the parent; for a root, local and world position are the same.
    return parent ? parent->transform.PointToWorld(runtimeAnchorLocalPosition) : runtimeAnchorLocalPosition;
}

std::vector<Ref<SpriteRenderer>> RuntimeDesignElement::CuesOfGroup() const
{
    const bool isGroup = engine::ToUpper(Owner().Name()).find("CUES ALL STICKS GROUP") != std::string::npos;
    return isGroup ? Owner().GetBelow<SpriteRenderer>(true) : std::vector<Ref<SpriteRenderer>>{};
}

int RuntimeDesignElement::GetSortingOrder() const
{
    if (const auto own = Owner().Get<Renderer>()) return own->SortingOrder();
    if (const auto cues = CuesOfGroup(); !cues.empty())
        return (*std::ranges::max_element(cues, {}, [](const auto& cue) { return cue->SortingOrder(); }))
            ->SortingOrder();
    const auto canvas = Owner().Get<ui::Canvas>();
    return canvas ? canvas->SortingOrder() : 0;
}

void RuntimeDesignElement::SetSortingOrder(int order)
{
    if (const auto own = Owner().Get<Renderer>()) return own->SetSortingOrder(order);
    // Must be taken before the loop, since GetSortingOrder reads the same cues that the loop
    // changes. With cues at 5, 7 and 9, order 12 shifts them by 3 to 8, 10 and 12, which keeps
    // their order among themselves.
    const int by = order - GetSortingOrder();
    for (const auto& cue : CuesOfGroup()) cue->SetSortingOrder(cue->SortingOrder() + by);
    if (const auto canvas = Owner().Get<ui::Canvas>()) canvas->SetSortingOrder(order);
}
