#pragma once

#include "engine/ui/build.h"
#include "table/rules/levels.h"
#include "wire/trophies.h"

#include <array>
#include <vector>

// What trophies a level offers, which of them the player has, and how to earn the rest. Over the whole home.
class VRXMobileLevelTrophiesV1 final : public engine::Component {
public:
    static void Open(int level); // with the panel open already: shows that level

    void Awake() override;
    void SelectLevel(int level);

private:
    struct Tab {
        engine::Ref<engine::Object> back;
        engine::Ref<ui::Image> star;
        engine::Ref<ui::Text> number;
    };
    void BuildTabs(engine::Ref<engine::Object> panel);
    void RebuildLevelTrophies();
    void AddTile(int index);
    void DressTile(int index, bool isChosen);
    void ShowDescription(int index);

    int level = 1;
    engine::Ref<engine::Object> grid;
    engine::Ref<ui::Image> stand;
    engine::Ref<ui::Text> plaque, levelText, count, description;
    std::array<Tab, rules::VenueCount> tabs;
    std::vector<engine::Ref<engine::Object>> tiles;
    engine::Subscription changed;
};
