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
    // What he says in the league's room, where another league than the server's has moved in.
    static inline const char* leagueGreeting = nullptr;

private:
    void Say(const char* greeting);
    void Dance();
    void MoveMouth();

    DeskRooms& rooms;
    PoolTourManualLayout& layout;
    std::vector<engine::Ref<engine::Sprite>> dance;
    engine::Ref<engine::Object> bubble;
    engine::Ref<ui::Image> figure;
    engine::Ref<ui::RawImage> chin, mouth; // the skin behind the mouth, and the mouth itself
    engine::Ref<TypedText> words;
    int greeted = 0; // the level
    const char* said = nullptr;
    std::string spoken; // the language
    float step = 0, nextBlink = 0, mouthOpen = 1;
};
