#pragma once

#include "engine/core/object.h"
#include "engine/engine.h"
#include "engine/input/input.h"

#include <chrono>
#include <deque>
#include <functional>
#include <map>
#include <random>
#include <set>
#include <string>
#include <vector>

// Fingers without a plan, several times a second. Mostly they tap a key that can be seen, best one that they seldom
// had: so they get everywhere. Otherwise they tap anywhere, drag, strike, type, press the back key or leave the game
// for a moment. Whatever the server has sent by then comes in the very frame in which they act.
class RandomFingers {
public:
    RandomFingers(engine::Engine& engine, uint32_t seed) : engine(engine), chance(seed), taste(chance()) {}

    void Act();    // one deed, and the frames up to the next one
    void Wander(); // the same, but rather back than ahead
    void Rest(int frames);
    int Below(int limit) { return int(chance() % uint32_t(limit)); } // the same on every machine
    bool IsIn(int times) { return Below(times) == 0; }               // once in so many times

    static bool CanTap(const std::string& name); // nothing lies over it
    std::string LastDeeds() const;
    const std::set<std::string>& Screens() const { return screens; } // that were seen
    const std::map<std::string, int>& Taps() const { return taps; }  // by kind of key

    std::chrono::milliseconds lateness{0}; // of the server's answers
    std::function<void()> meanwhile;       // what others do while these fingers rest

private:
    struct Key {
        engine::Ref<engine::Object> object;
        std::string kind;
        double weight;
    };
    std::vector<Key> KeysInSight() const;
    void Note(const std::string& deed);
    double LikingOf(const std::string& kind) const;
    engine::Ref<engine::Object> ChooseKey();
    void TapKey();
    void TapTwoKeys();
    void TapAnywhere();
    void TapBesideTable(); // where a match draws keys by itself
    void TapAt(engine::Vec2 at);
    void Drag(engine::Vec2 from, engine::Vec2 to);
    void DragAnywhere();
    void GoBack();
    void HurryOut();
    void Watch();
    void Strike();
    void Type();
    void Leave();
    void FollowWay();
    void ChangeLanguage();
    void ResizeScreen();
    engine::Vec2 Anywhere();
    void StepAsAnswersCome();

    engine::Engine& engine;
    std::mt19937 chance;
    const uint32_t taste;
    std::map<std::string, int> taps;
    std::set<std::string> screens;
    std::deque<std::string> deeds;
};
