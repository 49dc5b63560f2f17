#pragma once

#include <array>

// What the menus call the thirteen languages, by their index in the selector.
inline constexpr std::array<const char*, 13> LanguageNames{"Arabic",  "English",  "Spanish", "Kurdish", "Russian",
                                                           "Italian", "French",   "German",  "Turkish", "Portuguese",
                                                           "Chinese", "Japanese", "Korean"};
