#pragma once

#include "engine/ui/build.h"

#include <functional>
#include <string>

// The dark rounded boards and keys of the settings, as over the table. Places are middles, y up.
namespace dark {

// Darkens the whole screen behind what is built in it, and keeps touches from what lies below.
engine::Ref<engine::Object> Shield(engine::Ref<engine::Object> parent, std::string name, const engine::Color& color);

engine::Ref<engine::Object> Board(engine::Ref<engine::Object> parent, std::string name, const ui::Centre& place,
                                  const engine::Color& color, bool isTarget = false);

// One that can stand out as the chosen one of its row.
struct Key {
    engine::Ref<ui::Image> body, inset;
    engine::Ref<ui::Text> caption;
    engine::Ref<engine::Object> check; // only where `AddCheck` made one

    void Show(std::string_view text, bool chosen) const;
};
Key AddKey(engine::Ref<engine::Object> parent, const std::string& name, const std::string& caption,
           const ui::Centre& place, float letters, std::function<void()> press);
Key AddCloseKey(engine::Ref<engine::Object> parent, const std::string& name, const ui::Centre& place, float letters,
                std::function<void()> press);
void AddCheck(Key& key); // a green tick at its upper right corner while it is chosen

} // namespace dark
