#pragma once

#include "GameRebuild/match/match_types.h"

#include <map>
#include <string>
#include <string_view>

// By what a saved entry finds its piece again: scene, names and places among siblings from the root down, and kind.
std::string BuildKey(const Object& object, std::string_view componentType);
// The same wherever siblings have come or gone, and in every scene.
std::string NormalizeUnifiedKeyIgnoringSiblingIndexes(std::string_view key);

// Entries of a saved list by their piece: by the exact key, else by the normalised one where only one entry has it.
template <class State>
class StatesByKey {
public:
    explicit StatesByKey(const std::vector<State>& states)
    {
        for (const State& state : states) {
            if (state.key.empty()) continue;
            exact[state.key] = &state;
            const auto [at, isNew] = loose.emplace(NormalizeUnifiedKeyIgnoringSiblingIndexes(state.key), &state);
            if (!isNew) at->second = nullptr;
        }
    }
    const State* Find(const std::string& key) const
    {
        if (const auto found = exact.find(key); found != exact.end()) return found->second;
        const auto found = loose.find(NormalizeUnifiedKeyIgnoringSiblingIndexes(key));
        return found == loose.end() ? nullptr : found->second;
    }

private:
    std::map<std::string, const State*> exact, loose;
};

// Which editor an object belongs to, by its name and the names above it.
struct RuntimeEditorOwnership {
    enum class Owner { F2, F10, F11, F12 };
    static Owner GetOwner(const Object& object);
    static bool IsTechnicalAimOrHelper(const Object& object);
    static std::string GetHierarchyPathLower(const Object& object); // "/root/.../name"
};
