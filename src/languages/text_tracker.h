#pragma once

#include "engine/ui/widgets.h"

#include <string>
#include <string_view>

// Shows all texts of canvases and of the world in the player's language, whoever wrote them. Names of people and what
// somebody types stay as they are; Arabic in them is only shaped.
void ApplyLanguageToTexts();
void FollowTexts(); // the same right before each drawing, as often as it takes
// For whoever measures a text before that.
std::string ToShowInPlayersLanguage(const ui::Text& text);
// What is handed to other programs: they join Arabic letters by themselves.
std::string ToCopyInPlayersLanguage(std::string_view text);
