#pragma once

#include "engine/ui/build.h"
#include "kit/plate.h"

#include <functional>
#include <string>

// What the profile at a desk is built of. Its pages count from the upper left corner of 1920 x 1080.
namespace profile_desk {

using engine::Color;
using engine::Object;
using engine::Ref;

inline const std::string Art = "AvatarPlus/Page/";
inline constexpr Color Gold = Color::Hex(0xf5be00), TabGold = Color::Hex(0xecbe05), Quiet = Color::Hex(0x9fb0c4),
                       CoinBlue = Color::Hex(0x8fb2ff), GoldText = Color::Hex(0xffd95a);

// Letters with a shadow; they shrink down to half their size before they are cut off.
ui::Made Words(std::string text, float size, const Color& color = engine::White,
               engine::Anchor alignment = engine::Anchor::MiddleCenter);

enum class Plate : uint8_t { Panel, Dark, Card, Chosen, Owned, Asleep, Blue, Gold, Go, Leave, Grey, Track };
kit::Look LookOf(Plate plate, float radius);
void Dress(Object& object, Plate plate, float radius);
ui::Piece Ground(std::string name, Plate plate, float radius, const ui::Centre& place); // with a shadow below

// A button on such a plate. One that is chosen is golden.
Ref<Object> AddKey(Ref<Object> parent, const std::string& name, const std::string& caption, Plate plate,
                   const ui::Centre& place, float letters, std::function<void()> press);
Ref<Object> AddRoundKey(Ref<Object> parent, const std::string& picture, const ui::Centre& place,
                        std::function<void()> press);

// White paper with a tip at its left side.
Ref<ui::Text> AddSpeechBubble(Ref<Object> parent, const std::string& name, const ui::Centre& place, float letters,
                              float tip);

// A golden ring before a blue stage, for a figure to stand in: that is what it gives. The other one has the player's
// avatar, as others see it.
Ref<Object> AddMedal(Ref<Object> parent, const std::string& name, const ui::Centre& place);
void AddAvatarMedal(Ref<Object> parent, const std::string& name, const ui::Centre& place);

// A golden rim that shows at once while the mouse is over the card.
void AddHotRim(Ref<Object> card);

} // namespace profile_desk
