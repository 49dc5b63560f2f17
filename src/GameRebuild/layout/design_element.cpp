#include "GameRebuild/layout/design_element.h"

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
    const Vec2 scale = glm::max(size, Vec2(Least, Least)) / renderer->sprite->Size();
    const Vec3 old = Pose().LocalScale();
    Pose().SetLocalScale({std::copysign(scale.x, old.x), std::copysign(scale.y, old.y), old.z});
}
