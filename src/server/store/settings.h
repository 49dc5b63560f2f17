#pragma once

#include "server/store/database.h"

#include <optional>
#include <string>
#include <string_view>

namespace server {

// What the server itself remembers from one run to the next: single values, by name.
std::optional<std::string> ReadSetting(Database& database, std::string_view name);
void KeepSetting(Database& database, std::string_view name, std::string_view value);

} // namespace server
