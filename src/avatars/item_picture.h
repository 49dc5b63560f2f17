#pragma once

#include "engine/core/component.h"
#include "engine/graphics/texture.h"

#include <string>

// Something to wear, on its object's image: as large as it is worn, or as its box allows. Some come from the web, some
// move all the time.
class ItemPicture final : public engine::Component {
public:
    // `onlyWhatIsSeen`: without the empty ground around it that authors have told of.
    ItemPicture(std::string id, engine::Vec2 box, float mostScale, bool onlyWhatIsSeen = false)
        : id(std::move(id)), box(box), mostScale(mostScale), onlyWhatIsSeen(onlyWhatIsSeen)
    {
    }
    void Awake() override { Update(); }
    void Update() override;

private:
    std::string id;
    engine::Vec2 box;
    float mostScale;
    bool onlyWhatIsSeen;
    engine::Ref<engine::Sprite> whole; // of what is shown now
};
