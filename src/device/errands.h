#pragma once

#include "device/game_api.h"
#include "engine/core/event.h"
#include "engine/core/object.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

// What the game server shall do once for the signed-in account: sell something, pay a gift, turn a wheel. An errand is
// on the disk before it leaves. When its answer gets lost, it is asked again by itself, under the same id: it is never
// done twice, and whoever waits for it hears in the end what came of it.
class Errands {
public:
    // A refusal is an answer, too. The error `StillAsking` is none: the player has waited long enough and may do
    // something else, while the errand goes on by itself. `heard` then runs once more in the end. It ends with
    // `GameApi::NoAnswer` when nothing was done and nothing will be: then, and only then, he has to try again. Whoever
    // sends the same wish meanwhile joins it.
    using Heard = std::function<void(const GameApi::Answer&)>;
    static constexpr const char* StillAsking = "Contacting server...";
    // `heard` runs only while `who` is there.
    static void Send(const std::string& path, const std::string& json, engine::Ref<engine::Object> who, Heard heard);
    static std::vector<std::string> UnderWay(std::string_view path); // the wishes, in JSON
    static bool IsUnderWay(std::string_view path) { return !UnderWay(path).empty(); }

    // Settles what an earlier run of the game left open. What never reached the server isn't done any more.
    static void TakeUp();
    // One that an earlier version of the game began in a way of its own, under the id that it gave. For the signed-in
    // account, before `TakeUp`.
    static void TakeOver(const std::string& id, const std::string& path, const std::string& json);

    // What the account has after an errand, as the link tells it: also after a refusal, and before anybody hears the
    // answer. Empty: an older server doesn't say.
    static inline engine::Event<const std::string&> AccountTold;
    // Each errand that has ended, however long ago it began. What it changes on this device belongs here, not into
    // `heard`: who asked may be gone.
    struct Settled {
        std::string path, json; // the wish
        GameApi::Answer answer; // `NoAnswer`: it never came to the server, and nothing was done
        bool isHeard = false;   // by somebody who waits; else `app/errand_news.cpp` tells the player
    };
    static inline engine::Event<const Settled&> AnySettled;
};
