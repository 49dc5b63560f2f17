#pragma once

#include "engine/graphics/texture.h"

#include <string_view>

// The round flag of a language, painted when it is first asked for; none for a code that is none of ours.
engine::Ref<engine::Texture> LanguageFlag(std::string_view code);
