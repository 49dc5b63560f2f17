#pragma once

#include "match/core/match_types.h"

#include <map>
#include <string>
#include <string_view>

// By what a saved entry finds its piece again: scene, names and places among siblings from the root down, and kind.
std::string BuildKey(const Object& object, std::string_view componentType);
// The same wherever siblings have come or gone, and in every scene.
std::string NormalizeUnifiedKeyIgnoringSiblingIndexes(std::string_view key);

// What an author has locked in an editor stays as it is. Each editor keeps its locks under a prefix;
// a file may have come with locks of its own.
inline constexpr const char* DesignLocks = "VRX_F2_EDITOR_LOCK_L"; // and the level, and a _
bool IsPieceLocked(const std::string& prefix, std::string_view key, bool isLockedInFile = false);
void LockPiece(const std::string& prefix, std::string_view key, bool locked);

// Entries of a saved list by their pieces: by the exact key. Where siblings have come or gone, an entry that is left
// over belongs to the one piece that is left over and otherwise called alike.
template <class State>
class StatesByKey {
public:
    template <class Piece>
    StatesByKey(const std::vector<State>& states, const std::vector<Piece>& pieces)
    {
        for (const State& state : states)
            if (!state.key.empty()) exact[state.key] = &state;
        std::map<std::string, const State*> leftOver = exact;
        for (const Piece& piece : pieces)
            if (leftOver.erase(piece.key) == 0) Add(freePieces, piece.key, &piece.key);
        for (const auto& [key, state] : leftOver) Add(freeStates, key, state);
    }
    const State* Find(const std::string& key) const
    {
        if (const auto found = exact.find(key); found != exact.end()) return found->second;
        const std::string loose = NormalizeUnifiedKeyIgnoringSiblingIndexes(key);
        const auto piece = freePieces.find(loose);
        const auto state = freeStates.find(loose);
        return piece != freePieces.end() && piece->second && state != freeStates.end() ? state->second : nullptr;
    }

private:
    template <class T>
    static void Add(std::map<std::string, const T*>& all, const std::string& key, const T* one)
    {
        const auto [at, isNew] = all.emplace(NormalizeUnifiedKeyIgnoringSiblingIndexes(key), one);
        if (!isNew) at->second = nullptr; // two could be meant
    }
    std::map<std::string, const State*> exact, freeStates;
    std::map<std::string, const std::string*> freePieces;
};

// Which editor an object belongs to, by its name and the names above it.
struct RuntimeEditorOwnership {
    enum class Owner { F2, F10, F11, F12 };
    static Owner GetOwner(const Object& object);
    static bool IsTechnicalAimOrHelper(const Object& object);
    static std::string GetHierarchyPathLower(const Object& object); // "/root/.../name"
};
