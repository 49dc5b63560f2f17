#pragma once

#include "match/core/match_types.h"

#include <vector>

// Where a thing stands in its parent; a piece of the interface by its anchored place, which holds on every screen.
struct LocalPose {
    Vec3 position{0, 0, 0};
    engine::Quat rotation{1, 0, 0, 0};
    Vec3 scale{1, 1, 1};

    static LocalPose Of(const Object& object);
    void Give(Object& object) const;
    float Turn() const; // in the picture's plane, degrees
    bool operator==(const LocalPose&) const = default;
};

// Moves, turns and sizes things on top of wherever the game puts them. What the game places anew is moved from its new
// place, and what it leaves alone doesn't creep.
class PoseOverlay {
public:
    struct Change {
        Vec3 move{0, 0, 0}; // in the thing's own axes
        float turn = 0;     // degrees
        Vec3 times{1, 1, 1};
    };
    void Set(const Ref<Object>& object, const Change& change);
    // The change by which it stands as wanted: from where the game has it now, or from a place noted earlier.
    void Place(const Ref<Object>& object, const LocalPose& wanted);
    void Place(const Ref<Object>& object, const LocalPose& wanted, const LocalPose& from);
    LocalPose Built(const Object& object) const; // without the change
    void Apply();                                // in each frame, after the game

private:
    struct Entry {
        Ref<Object> object;
        Change change;
        LocalPose built, shown;
        bool isShown = false;
        LocalPose Base() const;
    };
    std::vector<Entry> entries;
};
