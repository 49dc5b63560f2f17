#pragma once

#include "engine/core/object.h"
#include "engine/core/scenes.h"

#include <array>
#include <string>
#include <typeindex>
#include <unordered_map>
#include <unordered_set>
#include <vector>

namespace engine {

// Components with one kind of callback, by order number; equal numbers stay in the order in which they were made.
// What comes during a pass is called from the next pass on, what goes is passed over.
class CallList {
public:
    void Add(Component* component, int order) { added.push_back({component, order}); }
    template <class Call>
    void Each(Call call)
    {
        TakeAdded();
        ++depth;
        for (size_t i = 0; i < entries.size(); ++i)
            if (Component* c = entries[i].component; !IsDead(*c)) call(*c);
        --depth;
    }
    // Dead ones are only passed over until this is called, before their memory goes.
    void Purge(bool startedToo = false);

private:
    struct Entry {
        Component* component;
        int order;
    };
    static bool IsDead(const Component& component);
    void TakeAdded();
    std::vector<Entry> entries, added;
    int depth = 0;
};

// All components of one class, in the order in which they were made; dead ones until the frame's end.
struct TypeBucket {
    size_t number;
    std::vector<Component*> members;
};

// What the world keeps between calls: who exists, who is called when, and the indexes that make searching cheap.
struct WorldState {
    std::unordered_map<std::string, std::vector<Object*>> byName;
    std::unordered_map<std::type_index, std::unique_ptr<TypeBucket>> byType;
    std::vector<TypeBucket*> buckets;
    // Which classes answer a search: known ones, and those not asked yet because they had no member.
    struct Query {
        std::vector<TypeBucket*> matching, unknown;
        size_t seen = 0;
    };
    std::unordered_map<std::type_index, Query> queries;

    CallList starts, fixedUpdates, updates, lateUpdates, guis, applications;
    std::vector<Object*> dyingObjects;
    std::vector<std::pair<Object*, Component*>> dyingComponents;

    Scene kept{"DontDestroyOnLoad", 1, true, {}};
    std::unique_ptr<Scene> active = std::make_unique<Scene>(Scene{"", 2, true, {}});
    int nextSceneHandle = 3;
    std::string wantedScene;
    std::unordered_set<std::string> knownScenes;
    bool isInFront = true;

    void NameObject(Object& object);
    void ForgetName(Object& object);
    void Purge(); // drops the dead from all lists and indexes
    std::unordered_set<std::string> namesOfDead;
    std::unordered_set<TypeBucket*> classesOfDead;
    std::array<CallList*, 6> Lists() { return {&starts, &fixedUpdates, &updates, &lateUpdates, &guis, &applications}; }
};
WorldState& State();
void EndAllRoutines(); // with the world

// Runs a callback; what it throws is logged and goes no further.
template <class Call>
void Guarded(Call call)
{
    try {
        call();
    } catch (const std::exception& e) {
        LogListenerFailure(e.what());
    }
}

} // namespace engine
