#pragma once

#include <string>
#include <string_view>

// Texts that are made up of a known beginning and a number or name ("Level 12"), and how long ago something was
// ("5 minutes ago"). Anything else comes back as it is.
std::string TranslateDynamicCore(std::string_view text, int language);
