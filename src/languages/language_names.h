#pragma once

#include "languages/phrase_table.h"

#include <array>

// What the menus call the languages, by their index in the selector.
inline constexpr std::array LanguageNames{"Arabic", "English", "Spanish",    "Kurdish", "Russian",  "Italian", "French",
                                          "German", "Turkish", "Portuguese", "Chinese", "Japanese", "Korean"};
static_assert(LanguageNames.size() == LanguageCodes.size());
