#pragma once

#include "engine/core/object.h"
#include "engine/data/record.h"

#include <optional>
#include <string>
#include <vector>

namespace classic {

// One thing of the shop's page that stands elsewhere than it was built. What is left out stays as it was.
struct LayoutItem {
    std::string id; // its path below the page, of cards by their slot: "SHOP TITLE", "CUE CARDS/0/DONOR PRODUCT NAME"
    std::optional<float> x, y, w, h, sx, sy, rz;
    bool active = true;
    RECORD(LayoutItem, id, x, y, w, h, sx, sy, rz, active)
};

std::vector<LayoutItem> LoadLayout(); // what an author has saved, else what comes with the game
void SaveLayout(const std::vector<LayoutItem>& items);
void ApplyLayout(engine::Object& page);
std::string IdOf(const engine::Object& page, const engine::Object& object);

} // namespace classic
