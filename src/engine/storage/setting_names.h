#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

std::vector<std::string> SettingsWith(std::string_view beginning); // the names of those that are stored

} // namespace engine
