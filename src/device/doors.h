#pragma once

#include "engine/core/event.h"
#include "engine/core/frame.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

class GameRebuildBootstrap;
class PoolAppBootstrap;

// What the command line asks for beside the phone's game. Nothing of it is set on a phone.
struct Launch {
    static inline bool desk = false;   // the game as players at a desk see it
    static inline bool author = false; // function keys open editors
    static inline std::string scene;   // one that the home doesn't lead to
    static inline std::string link;    // the address that the game was started by
    static inline int level = 0;       // which table to open, and against whom
    static inline bool bot = false;
};

// The doors by which the rooms around the game enter: pages for a desk, the authors' editors, the older game. The game
// never includes them. On a phone nobody stands behind the doors, and all is as ever. They are asked when something is
// built, never in each frame.
struct Doors {
    // Whoever answers with something has done it, and the game does nothing of its own. Call them through `Ask`.
    static inline std::function<engine::Ref<engine::Component>(PoolAppBootstrap&)> buildHome;
    static inline std::function<engine::Ref<engine::Component>(std::string_view section)> openShop;
    static inline std::function<engine::Ref<engine::Object>()> openProfile;
    static inline std::function<bool()> signIn;
    static inline std::function<bool(GameRebuildBootstrap&)> playComputersTurn; // up to its stroke

    // Every room hears of it.
    static inline engine::Event<GameRebuildBootstrap&> matchBuilt;

    static inline std::map<std::string, std::function<void()>> scenes; // by name, each with what fills it
    static inline std::vector<engine::StartupHook> hooks;

    template <class Answer, class... Args>
    static Answer Ask(const std::function<Answer(Args...)>& door, std::type_identity_t<Args>... args)
    {
        return door ? door(args...) : Answer{};
    }
};

// A room opens the doors that it needs for this launch.
using Room = void (*)();

#ifdef VANTREL_PHONE_ONLY
constexpr bool IsPhone() { return true; }
#else
inline bool IsPhone() { return !Launch::desk; }
#endif

// A place or a size that a phone has, and the one that a desk has instead: a table with two columns.
template <class T>
struct PhoneOrDesk {
    T phone, desk;
    constexpr const T& Here() const { return IsPhone() ? phone : desk; }
};
