#pragma once

#include "device/game_api.h"
#include "engine/core/event.h"
#include "engine/core/object.h"

#include <functional>
#include <string>

// What the game server shall do once for the signed-in account: sell something, pay a gift, turn a wheel. An errand is
// on the disk before it leaves. When its answer gets lost, it is asked again by itself, under the same id: it is never
// done twice, and whoever waits for it hears in the end what came of it.
class Errands {
public:
    // A refusal is an answer, too. `GameApi::NoAnswer` is none: the errand is still under way, and `heard` runs once
    // more when it is settled. Whoever sends the same wish meanwhile joins it, so that trying again is always safe.
    using Heard = std::function<void(const GameApi::Answer&)>;
    // `heard` runs only while `who` is there.
    static void Send(const std::string& path, const std::string& json, engine::Ref<engine::Object> who, Heard heard);
    static bool IsUnderWay(std::string_view path);

    // Settles what an earlier run of the game left open. What never reached the server isn't done any more.
    static void TakeUp();

    // What the account has after an errand, as the link tells it: also after a refusal, and before anybody hears the
    // answer. Empty: an older server doesn't say.
    static inline engine::Event<const std::string&> AccountTold;
    // Each errand that the server has answered, however long ago it began. What it changes on this device belongs here,
    // not into `heard`: who asked may be gone.
    struct Settled {
        std::string path, json; // the wish
        GameApi::Answer answer;
        bool isHeard = false; // by somebody who waits; else nobody tells the player
    };
    static inline engine::Event<const Settled&> AnySettled;
};
