#pragma once

#include <filesystem>
#include <string>

namespace engine::platform {

// Where a desktop's owner keeps his "Pictures" or "Videos": in his language they have other names. It may be missing.
std::filesystem::path OwnersFolder(const std::string& name);

} // namespace engine::platform
