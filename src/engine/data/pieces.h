#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Lists as text, the pieces apart by one character. Empty pieces are left out.
std::vector<std::string> Split(std::string_view text, char separator);
std::string Join(const std::vector<std::string>& pieces, char separator);

} // namespace engine
