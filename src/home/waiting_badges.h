#pragma once

#include "engine/core/per_run.h"
#include "engine/ui/widgets.h"

#include <cstdint>
#include <set>
#include <string>
#include <vector>

// A pulsing red dot on each level where somebody is waiting for an opponent right now. The server tells of each change;
// whoever comes to the home later asks.
class VRXLobbyWaitingBadgesV1 final : public engine::Component {
public:
    static constexpr float PollSeconds = 6;

    struct Place {
        int level;
        engine::Ref<engine::Object> dot;
    };
    explicit VRXLobbyWaitingBadgesV1(const std::vector<Place>& places);
    void OnEnable() override;
    void Update() override;

    static void ApplyPush(const std::string& levels, int64_t serverTime); // "4,11"; what is older than the last is late
    static void Apply(const std::string& json);                           // the answer to the question
    static const std::set<int>& Waiting() { return latestWaiting; }

private:
    static engine::Routine Poll();

    struct Badge {
        int level;
        engine::Ref<engine::Object> root;
        engine::Ref<ui::Image> halo, red;
    };
    std::vector<Badge> badges;
    static inline std::set<int> latestWaiting;
    static inline int64_t latestServerTime = 0;
    static inline const engine::PerRun run{latestWaiting, latestServerTime};
};
