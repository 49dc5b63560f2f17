#pragma once

#include "engine/ui/widgets.h"

// Where the cups stand on the home's page: between its head and its tabs, before the same ground as all. They scroll
// with the page, and a tap on the head leads back to the rooms.
class DeskCups final : public engine::Component {
public:
    DeskCups(engine::Object& screen, engine::Ref<ui::ScrollView> scroll) : screen(screen), scroll(scroll) {}
    void Awake() override;
    void Update() override;

private:
    bool IsHeadTapped() const;

    engine::Object& screen;
    engine::Ref<ui::ScrollView> scroll;
    engine::Ref<engine::Object> ground;
};
