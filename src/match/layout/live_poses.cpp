/*
 * Keeps listed objects of the venue at an offset from where the game puts them. Awake turns the
 * packaged file into a map of changes by key, ResolveMissing walks the scene to tie each change to
 * a living object, and LateUpdate applies the tied ones every frame. A pose whose object is gone
 * counts as missing again and is searched for anew.
 */
#include "match/layout/live_poses.h"

#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/graphics/camera.h"
#include "engine/ui/widgets.h"
#include "match/core/prototype_ball.h"
#include "match/layout/design_element.h"
#include "match/layout/design_layout.h"
#include "match/layout/packaged_record.h"
#include "match/layout/piece_keys.h"

#include <algorithm>

using LivePoses = VRXMobileLevel15SceneLivePoseV3520;

namespace {

constexpr float ResolveEvery = 0.75f;
const std::string Locks = DesignLocks + std::to_string(LivePoses::Level) + "_";

std::string Escaped(std::string_view name)
{
    // Keeps names from being mistaken for the path's own marks: "A/B#1" becomes "A%2FB%231". The
    // percent sign is escaped too, so a name that really holds "%2F" stays distinct.
    std::string out;
    for (const char c : name) {
        if (c == '%')
            out += "%25";
        else if (c == '/')
            out += "%2F";
        else if (c == '#')
            out += "%23";
        else
            out += c;
    }
    return out;
}

std::string PathOf(const Object& object)
{
    const auto parent = object.Parent();
    // Counts only earlier siblings of the same name, so others may come and go without changing
    // the path. The third "Cue" under the first root "Table" gives "Table#0/Cue#2".
    int earlier = 0;
    for (const auto& sibling : parent ? parent->Children() : engine::Scenes::Roots(object.InScene())) {
        if (sibling.Get() == &object) break;
        earlier += sibling->Name() == object.Name();
    }
    return (parent ? PathOf(*parent) + "/" : std::string()) + Escaped(object.Name()) + "#" + std::to_string(earlier);
}

bool IsAdjustable(const Object& object)
{
    if (!object.IsActiveInHierarchy() || object.Get<engine::Camera>() || object.GetAbove<PrototypeBall>()) return false;
    return object.Get<engine::Renderer>() || object.Get<ui::Graphic>() || object.Get<RuntimeDesignElement>();
}

} // namespace

std::string LivePoses::KeyOf(const Object& object)
{
    // A design id is preferred because it doesn't depend on where the object hangs.
    const auto element = object.Get<RuntimeDesignElement>();
    return element ? "design:" + element->DesignId() : "path:" + PathOf(object);
}

void LivePoses::Awake()
{
    // The empty second argument means that an absent file leaves no line in the log; only an
    // unreadable one does.
    const auto file = ReadPackaged<PoseFile>("VRXMobileSceneLiveOverrides/Level15", {},
                                             "VRX V35.20: invalid mobile-only visual pose resource: ");
    if (!file || file->level != Level || file->mode != "MOBILE") return;
    for (const PoseEntry& entry : file->elements) {
        if (entry.key.empty()) continue;
        PoseOverlay::Change change;
        if (entry.move) change.move = entry.positionOffset;
        if (entry.rotate) change.turn = entry.rotationOffsetZ;
        if (entry.scale) change.times = entry.scaleRatio;
        // With a key listed twice, the first entry stands and the later one is ignored.
        poses.try_emplace(entry.key, change);
    }
}

void LivePoses::ResolveMissing()
{
    const auto look = [this](const Object& object) {
        if (!IsAdjustable(object)) return;
        const auto found = poses.find(KeyOf(object));
        // The first match in the walk keeps the pose; further objects with the same key are passed
        // over.
        if (found == poses.end() || found->second.object) return;
        const auto element = object.GetAbove<RuntimeDesignElement>();
        // A locked piece stays missing on purpose: the search comes by again and picks it up once
        // it is unlocked. The lock has a key of its own, from DesignLayout, not the pose's key.
        if ((element && element->locked) || IsPieceLocked(Locks, DesignLayout::KeyOf(object))) return;
        found->second.object = const_cast<Object*>(&object);
        places.Set(found->second.object, found->second.change);
    };
    for (const auto& root : engine::Scenes::Roots(engine::Scenes::Active())) root->Walk(look);
}

// A window that opens again is made of new objects.
void LivePoses::LateUpdate()
{
    const auto isMissing = [](const auto& pose) { return !pose.second.object; };
    // Walking the whole scene is costly, so it happens at most every 0.75 seconds, and not at all
    // while each pose has its object. Unscaled time keeps the search going when game time is
    // slowed or stopped.
    if (engine::Time::Unscaled() >= nextResolveTime && std::ranges::any_of(poses, isMissing)) {
        nextResolveTime = engine::Time::Unscaled() + ResolveEvery;
        ResolveMissing();
    }
    places.Apply();
}
