#pragma once

#include "engine/ui/build.h"

#include <array>
#include <functional>

class DeskRooms;
class PoolTourManualLayout;

// Below the play buttons: the tabs between tour, league and cups, the weekly rewards and the top players.
class DeskLowerPage final : public engine::Component {
public:
    DeskLowerPage(DeskRooms& rooms, PoolTourManualLayout& layout, engine::Ref<ui::ScrollView> scroll,
                  engine::Ref<engine::Object> screen)
        : rooms(rooms), layout(layout), scroll(scroll), screen(screen)
    {
    }
    void Awake() override;
    void Update() override;

private:
    enum Tab { World, Weekly, Cups };
    void Press(Tab tab);
    void ShowTab(Tab tab);

    DeskRooms& rooms;
    PoolTourManualLayout& layout;
    engine::Ref<ui::ScrollView> scroll;
    engine::Ref<engine::Object> screen; // where the rewards' window opens
    std::array<engine::Ref<engine::Object>, 3> tabs;
    int shown = -1, lastRoom = 1; // the tour goes on where it was left
};
