#include "match/layout/pose_overlay.h"

#include <algorithm>
#include <cmath>

namespace {

bool IsSame(Vec3 a, Vec3 b)
{
    const Vec3 apart = a - b;
    return glm::dot(apart, apart) < 1e-8f;
}
bool IsSame(const engine::Quat& a, const engine::Quat& b) { return std::abs(glm::dot(a, b)) > 0.999999f; }

float Ratio(float wanted, float from) { return std::abs(from) < 1e-5f ? 1 : wanted / from; }

} // namespace

LocalPose LocalPose::Of(const Object& object)
{
    const engine::Transform& at = object.transform;
    return {at.IsRect() ? Vec3(at.AnchoredPosition(), 0) : at.LocalPosition(), at.LocalRotation(), at.LocalScale()};
}

float LocalPose::Turn() const
{
    return std::remainder(2 * std::atan2(rotation.z, rotation.w) * engine::RadToDeg, 360.0f);
}

void LocalPose::Give(Object& object) const
{
    engine::Transform& at = object.transform;
    if (at.IsRect())
        at.SetAnchoredPosition(Vec2(position));
    else
        at.SetLocalPosition(position);
    at.SetLocalRotation(rotation);
    at.SetLocalScale(scale);
}

// Each part that still stands as this overlay left it has kept its base.
LocalPose PoseOverlay::Entry::Base() const
{
    LocalPose now = LocalPose::Of(*object);
    if (!isShown) return now;
    if (IsSame(now.position, shown.position)) now.position = built.position;
    if (IsSame(now.rotation, shown.rotation)) now.rotation = built.rotation;
    if (IsSame(now.scale, shown.scale)) now.scale = built.scale;
    return now;
}

void PoseOverlay::Set(const Ref<Object>& object, const Change& change)
{
    const auto known = std::ranges::find(entries, object, &Entry::object);
    if (known != entries.end())
        known->change = change;
    else
        entries.push_back({.object = object, .change = change});
}

LocalPose PoseOverlay::Built(const Object& object) const
{
    for (const Entry& entry : entries)
        if (entry.object.Get() == &object) return entry.Base();
    return LocalPose::Of(object);
}

void PoseOverlay::Place(const Ref<Object>& object, const LocalPose& wanted) { Place(object, wanted, Built(*object)); }

void PoseOverlay::Place(const Ref<Object>& object, const LocalPose& wanted, const LocalPose& from)
{
    const engine::Quat turn = glm::inverse(from.rotation) * wanted.rotation;
    Set(object, {.move = glm::inverse(from.rotation) * (wanted.position - from.position),
                 .turn = 2 * std::atan2(turn.z, turn.w) * engine::RadToDeg,
                 .times = {Ratio(wanted.scale.x, from.scale.x), Ratio(wanted.scale.y, from.scale.y),
                           Ratio(wanted.scale.z, from.scale.z)}});
}

void PoseOverlay::Apply()
{
    std::erase_if(entries, [](const Entry& entry) { return !entry.object; });
    for (Entry& entry : entries) {
        entry.built = entry.Base();
        const LocalPose wanted{entry.built.position + entry.built.rotation * entry.change.move,
                               entry.built.rotation * engine::TurnZ(entry.change.turn),
                               entry.built.scale * entry.change.times};
        wanted.Give(*entry.object);
        entry.shown = LocalPose::Of(*entry.object);
        entry.isShown = true;
    }
}
