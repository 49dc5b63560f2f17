#pragma once

#include <cstddef>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Two games in one folder would overwrite each other's balances.
struct FolderInUse : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The player's own folder. Paths are relative to it; nothing outside can be reached. A file is written beside and
// renamed over the old one: whenever the game dies, the old or the new text is there, whole.
class Files {
public:
    static void Open(const std::string& folder); // throws FolderInUse
    static void Close();                         // nothing is read or written until it is opened again
    static const std::string& Folder();

    static bool Exists(std::string_view path);
    static std::optional<std::string> Read(std::string_view path);
    static bool Write(std::string_view path, std::string_view content);
    static bool Write(std::string_view path, std::span<const std::byte> content);
    static bool Append(std::string_view path, std::string_view content);
    static bool Remove(std::string_view path);
    static bool Rename(std::string_view from, std::string_view to);
    static bool Copy(std::string_view from, std::string_view to);
    static std::vector<std::string> List(std::string_view folder);
    static int64_t Size(std::string_view path);         // -1: none
    static std::string FullPath(std::string_view path); // empty when it leads outside
};

} // namespace engine
