#pragma once

#include "match/core/match_types.h"

#include <map>
#include <set>
#include <string>
#include <string_view>

// By what a saved entry finds its piece again: scene, names and places among siblings from the root down, and kind.
std::string BuildKey(const Object& object, std::string_view componentType);
// The same wherever siblings have come or gone, and in every scene.
std::string NormalizeUnifiedKeyIgnoringSiblingIndexes(std::string_view key);
std::string KeyOnAnyRoot(std::string_view key); // only the root's own siblings may have

// What an author has locked in an editor stays as it is. Each editor keeps its locks under a prefix;
// a file may have come with locks of its own.
inline constexpr const char* DesignLocks = "VRX_F2_EDITOR_LOCK_L"; // and the level, and a _
bool IsPieceLocked(const std::string& prefix, std::string_view key, bool isLockedInFile = false);
void LockPiece(const std::string& prefix, std::string_view key, bool locked);

// Entries of a saved list by their pieces: by the exact key. An entry that is left over belongs to the one piece that
// is left over and otherwise called alike: where only the root stands elsewhere in its scene, else where siblings have
// come or gone.
template <class State>
class StatesByKey {
public:
    template <class Piece>
    StatesByKey(std::vector<State>& states, const std::vector<Piece>& pieces)
    {
        States left;
        for (State& state : states)
            if (!state.key.empty()) left[state.key] = &state;
        std::set<std::string> free;
        for (const Piece& piece : pieces)
            if (const auto state = left.find(piece.key); state != left.end())
                byPiece.insert(left.extract(state));
            else if (!byPiece.contains(piece.key))
                free.insert(piece.key);
        for (const auto nameOf : {KeyOnAnyRoot, NormalizeUnifiedKeyIgnoringSiblingIndexes}) Match(left, free, nameOf);
    }
    State* Find(const std::string& key) const
    {
        const auto found = byPiece.find(key);
        return found == byPiece.end() ? nullptr : found->second;
    }

private:
    using States = std::map<std::string, State*>;
    void Match(States& left, std::set<std::string>& free, std::string (*nameOf)(std::string_view))
    {
        std::map<std::string, std::vector<std::string>> statesOf, piecesOf;
        for (const auto& [key, state] : left) statesOf[nameOf(key)].push_back(key);
        for (const std::string& key : free) piecesOf[nameOf(key)].push_back(key);
        for (const auto& [name, keys] : statesOf) {
            const auto& pieces = piecesOf[name];
            if (keys.size() != 1 || pieces.size() != 1) continue; // two could be meant
            byPiece[pieces[0]] = left[keys[0]];
            left.erase(keys[0]);
            free.erase(pieces[0]);
        }
    }
    States byPiece;
};

// Which editor an object belongs to, by its name and the names above it.
struct RuntimeEditorOwnership {
    enum class Owner { F2, F10, F11, F12 };
    static Owner GetOwner(const Object& object);
    static bool IsTechnicalAimOrHelper(const Object& object);
    static std::string GetHierarchyPathLower(const Object& object); // "/root/.../name"
};
