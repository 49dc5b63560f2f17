#pragma once

#include "engine/ui/widgets.h"

#include <string>

// What a home shows of a level's room, wherever it shows it.
namespace home {

// Of the room that two levels share: with "_MenuImage" behind it, its picture. Not for the league, which is no room.
std::string PathOfRoom(int level);
engine::Ref<engine::Sprite> AimSignOf(int level); // whether its table helps to aim

// The stand with the cups that can be won there, and on its plaque how many the player has.
void ShowTrophyStand(ui::Image& stand, ui::Text& plaque, int level);
std::string EarnedTrophies(int level); // "3 / 14"

} // namespace home
