#pragma once

#include "engine/core/event.h"
#include "engine/core/object.h"
#include "engine/core/routine.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// One load of a scene. The handle differs for every load, also of the same scene.
struct Scene {
    std::string name;
    int handle = 0;
    bool loaded = false;
    std::vector<Object*> roots;
};

// Scenes are empty names; all content is built by code when "loaded" is raised. At a switch the events run in the order
// in which they stand here, and only then a picture is drawn. After the first the old objects go with their callbacks.
class Scenes {
public:
    static const Scene& Active();
    static const Scene& Kept(); // home of the objects that survive loads; valid and loaded, never active
    static bool CanLoad(std::string_view name);
    static void SetKnown(std::vector<std::string> names);

    // Replaces the active scene at the start of the next frame. False when there is no such scene.
    static bool Load(std::string name);

    static std::vector<Ref<Object>> Roots(const Scene& scene);

    static Event<> Leaving;                                 // the old scene still stands, whole
    static Event<std::string> Unloaded;                     // its name
    static Event<const Scene&, const Scene&> ActiveChanged; // old, new
    static Event<const Scene&> Loaded;

private:
    friend class World;
    static void SwitchIfReady();
};

} // namespace engine
