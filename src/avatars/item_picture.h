#pragma once

#include "engine/core/component.h"
#include "engine/core/math.h"

#include <string>

// Something to wear, on its object's image: as large as it is worn, or as its box allows. Some come from the web, some
// move all the time.
class ItemPicture final : public engine::Component {
public:
    ItemPicture(std::string id, engine::Vec2 box, float mostScale) : id(std::move(id)), box(box), mostScale(mostScale)
    {
    }
    void Awake() override { Update(); }
    void Update() override;

private:
    std::string id;
    engine::Vec2 box;
    float mostScale;
};
