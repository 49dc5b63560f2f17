#pragma once

#include "engine/input/input.h"
#include "engine/ui/build.h"
#include "wire/level_rewards.h"

// A drawer at the right of the home: what the player gets for each level of his account. The server gives what has been
// reached as soon as he looks.
class VRXLevelRewardsV1 final : public engine::Component {
public:
    void Awake() override; // makes the button; the drawer comes with its first use
    void Update() override;
    void OnDestroy() override { engine::Input::CloseScreen(this); }

    void Toggle();
    void Close();
    bool IsOpen() const { return open; }
    float HowFarOpen() const { return shown; } // 0 to 1, while it moves too

private:
    void BuildDrawer();
    void Load();
    void Populate(const LevelRewardsStatus& status);
    void ShowLevel(int level);
    void AddRow(const LevelReward& reward, bool isReached, float top);
    void ShowStatus(const std::string& message);

    engine::Ref<engine::Object> button, drawer, levelLine, list, thumb;
    engine::Ref<ui::ScrollView> scroll;
    engine::Ref<ui::Text> statusText;
    bool open = false;
    float shown = 0, way = 0;
};
