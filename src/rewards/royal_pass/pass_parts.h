#pragma once

#include "engine/ui/build.h"
#include "kit/looks.h"
#include "wire/royal_pass.h"

#include <functional>
#include <string>

// What the pages of the seven-day pass are built from: blue cells, brown plates with golden words. One unit is a pixel
// of the sheet.
namespace pass {

inline constexpr engine::Color Gold = engine::Color::Hex(0xffd140), Faint = engine::Color::Hex(0x999999),
                               Foot = engine::Color::Hex(0xe6e6e6), Empty = engine::Color::Hex(0x0a1738);

inline kit::Look Plate(uint32_t top, uint32_t bottom, float radius = 14)
{
    return {.radius = radius, .colors = {{0, engine::Color::Hex(top)}, {1, engine::Color::Hex(bottom)}}};
}
inline const kit::Look Brown = Plate(0x6b4818, 0x432c10, 10), Own = Plate(0x2a55a4, 0x16306a),
                       Other = Plate(0x12254f, 0x0b1838), Claimable = Plate(0x3fa352, 0x237535),
                       Done = Plate(0x2b6b3b, 0x1a4526);

// All places are those of the upper left corner, y down.
engine::Ref<engine::Object> AddPlate(engine::Ref<engine::Object> parent, const std::string& name,
                                     const ui::TopLeft& place, const kit::Look& look);
// Words shrink as far as they can still be read.
engine::Ref<ui::Text> AddWords(engine::Ref<engine::Object> parent, const std::string& name, const std::string& text,
                               float size, const engine::Color& color, const ui::TopLeft& place,
                               engine::Anchor alignment = engine::Anchor::MiddleCenter, int least = 26);

inline constexpr const char *CoinIcon = "vantrelglobal/Texture2D/Coins Symbol",
                            *GoldIcon = "vantrelglobal/Texture2D/Gold_Symbol";

// The reward and the missions of each day, below the tabs. `status` may be empty: nothing is known then.
void BuildRewards(engine::Ref<engine::Object> body, const RoyalPassStatus& status, std::function<void(int day)> claim);
void BuildMissions(engine::Ref<engine::Object> body, const RoyalPassStatus& status, int chosenDay,
                   std::function<void(int day)> choose, std::function<void()> go);

const RoyalPassDay* FindDay(const RoyalPassStatus& status, int day);
std::string MissionsLeft(const RoyalPassDay& day);
bool IsOwnTier(const RoyalPassStatus& status, bool premium);

} // namespace pass
