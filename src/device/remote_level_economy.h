#pragma once

#include "engine/core/component.h"
#include "engine/core/event.h"
#include "engine/core/per_run.h"
#include "wire/level_economy.h"

#include <map>
#include <string>

// The level table that the game server publishes. Its rows win over the built-in ones, and a price that changes there
// shows here within ten seconds. The last table also counts at the next start, before the server has answered.
class PoolLevelEconomyRemoteV6 final : public engine::Component {
public:
    static constexpr float PollSeconds = 10;

    static void Install();
    static const LevelRow* Find(int level);         // none when the server has told nothing about it
    static bool ApplyJson(const std::string& json); // a whole table or nothing
    // Whoever is connected hears of a new table at once. While that is so nobody asks for it.
    static void TakeFromLink(const std::string& json) { isToldByLink = ApplyJson(json); }
    static void NoteLinkLost() { isToldByLink = false; }
    static engine::Event<> Updated;

    void Awake() override;
    void OnApplicationFocus(bool focused) override { isDue = isDue || focused; }

private:
    engine::Routine PollLoop(); // asks the second server when the first doesn't know
    engine::Routine Fetch(std::string address, bool& isTold);
    engine::Subscription signedIn;
    bool isDue = false; // at once: who has just come wants to see what is true now
    bool hasWarned = false;
    double nextPoll = 0;
    static inline std::map<int, LevelRow> levels;
    static inline bool isToldByLink = false;
    static inline const engine::PerRun run{levels, isToldByLink};
};
