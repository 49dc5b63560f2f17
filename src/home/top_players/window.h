#pragma once

#include "engine/core/object.h"
#include "engine/ui/widgets.h"

// The window over the home that holds the list of the best players.
class TopPlayersWindow final : public engine::Component {
public:
    static engine::Ref<engine::Object> Open(); // on a canvas of its own, which closing destroys
    void Awake() override;
    void OnDestroy() override;

private:
    void AddWeeklyRewards(engine::Ref<engine::Object> window);
    void ShowWeeklyRewardsV1(bool show);

    engine::Ref<engine::Object> host, rewards, toggle;
    engine::Ref<ui::Text> title;
};
