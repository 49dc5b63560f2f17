#pragma once

#include <string>
#include <string_view>

namespace engine {

// Puts the content under that name in one step: the bytes are on the disk before the name points to them, so a
// crash at any moment leaves the old file or the new one, whole. `keepOld` names where the old one stays.
bool ReplaceFile(const std::string& path, std::string_view content, const std::string& keepOld = {});

} // namespace engine
