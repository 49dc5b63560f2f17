#pragma once

#include "settings/dark_panel.h"

// The window over the home that holds the list of the best players. It closes with its cross and with the back key.
class TopPlayersWindow final : public engine::Component {
public:
    static engine::Ref<engine::Object> Open(); // on a canvas of its own, which closing destroys
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

private:
    void AddWeeklyRewards(engine::Ref<engine::Object> window);
    void ShowWeeklyRewardsV1(bool show);

    engine::Ref<engine::Object> host, rewards;
    dark::Key toggle;
};
