#pragma once

#include <string>
#include <string_view>

// A computer opponent without an avatar of its own shows the face that follows from its name: the same on every phone
// and in every list.
std::string BotFace(std::string_view name);
