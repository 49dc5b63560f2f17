#pragma once

#include "engine/ui/build.h"
#include "wire/royal_pass.h"

#include <functional>
#include <string>

// What the pages of the seven-day pass are built from: dark plates with round corners and golden words.
namespace pass {

inline constexpr engine::Color Gold{1, 0.82f, 0.25f}, Panel{0.05f, 0.06f, 0.07f}, Header{0.3f, 0.2f, 0.08f},
    HeaderMax{0.42f, 0.28f, 0.04f}, Cell{0.1f, 0.1f, 0.12f}, CellLocked{0.06f, 0.06f, 0.07f},
    BasicTier{0.1f, 0.42f, 0.7f}, Claimable{0.16f, 0.52f, 0.22f}, Done{0.12f, 0.3f, 0.16f},
    DarkText{0.1f, 0.07f, 0.02f}, Off{0.25f, 0.25f, 0.25f};

// All places are those of the upper left corner, y down.
engine::Ref<engine::Object> AddPlate(engine::Ref<engine::Object> parent, const std::string& name,
                                     const engine::Color& color, const ui::TopLeft& place, int corner = 8);
// Words shrink down to two thirds of their size before anything is cut off.
engine::Ref<ui::Text> AddWords(engine::Ref<engine::Object> parent, const std::string& name, const std::string& text,
                               float size, const engine::Color& color, const ui::TopLeft& place,
                               engine::Anchor alignment = engine::Anchor::MiddleCenter);
engine::Ref<ui::Button> AddButton(engine::Ref<engine::Object> parent, const std::string& name, const std::string& text,
                                  float size, const engine::Color& color, const ui::TopLeft& place,
                                  std::function<void()> click);

inline constexpr const char *CoinIcon = "vantrelglobal/Texture2D/Coins Symbol",
                            *GoldIcon = "vantrelglobal/Texture2D/Gold_Symbol";

// The reward and the missions of each day, below the tabs. `status` may be empty: nothing is known then.
void BuildRewards(engine::Ref<engine::Object> body, const RoyalPassStatus& status, std::function<void(int day)> claim);
void BuildMissions(engine::Ref<engine::Object> body, const RoyalPassStatus& status, int chosenDay,
                   std::function<void(int day)> choose, std::function<void()> go);

const RoyalPassDay* FindDay(const RoyalPassStatus& status, int day);
bool IsOwnTier(const RoyalPassStatus& status, bool premium);

} // namespace pass
