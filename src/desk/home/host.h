#pragma once

#include "engine/ui/build.h"

#include <vector>

class DeskRooms;
class TypedText;

// Whoever comes into a room is greeted by its host. Two rooms have none.
class DeskHost final : public engine::Component {
public:
    explicit DeskHost(DeskRooms& rooms) : rooms(rooms) {}
    void Awake() override;
    void Update() override;

private:
    void Say(const char* greeting);

    DeskRooms& rooms;
    std::vector<engine::Ref<engine::Sprite>> dance;
    engine::Ref<engine::Object> bubble;
    engine::Ref<ui::Image> figure;
    engine::Ref<TypedText> words;
    int greeted = 0; // the level
};
