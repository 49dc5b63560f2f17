#pragma once

#include "desk/layout/store.h"

#include <vector>

class DeskRooms;
class TypedText;

// Whoever comes into a room is greeted by its host. Two rooms have none.
class DeskHost final : public engine::Component {
public:
    DeskHost(DeskRooms& rooms, PoolTourManualLayout& layout) : rooms(rooms), layout(layout) {}
    void Awake() override;
    void Update() override;
    PoolTourManualLayout::Piece Words() const;

private:
    void Say(const char* greeting);
    void Dance();

    DeskRooms& rooms;
    PoolTourManualLayout& layout;
    std::vector<engine::Ref<engine::Sprite>> dance;
    engine::Ref<engine::Object> bubble;
    engine::Ref<ui::Image> figure;
    engine::Ref<TypedText> words;
    int greeted = 0;    // the level
    std::string spoken; // the language
    float step = 0, nextBlink = 0;
};
