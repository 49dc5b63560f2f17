/*
 * Keeps the player's files below one folder, which `Open` makes and locks against a second game.
 * The methods that take a path inside it go through `FullPath`, which gives an empty string for a
 * path that leads out, or when no folder is open. They report failure by what they return; `Open`
 * throws `FolderInUse` when the lock is taken.
 */
#include "engine/storage/files.h"

#include "engine/data/log.h"
#include "engine/storage/replace_file.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <filesystem>
#include <fstream>
#include <utility>

namespace engine {

namespace fs = std::filesystem;

namespace {

std::string folder; // none: nothing can be kept
// The lock lasts as long as this descriptor is open; -1 is none.
int lock = -1;

} // namespace

void Files::Open(const std::string& path)
{
    // Gives up the old lock first: opening the same folder twice would otherwise collide with the
    // game's own.
    Close();
    folder = path;
    std::error_code error;
    fs::create_directories(folder, error);
    if (error) LogError("The player's folder cannot be made: " + folder + ": " + error.message());
    // O_CLOEXEC keeps the descriptor from programs this one starts, which could hold the lock
    // after the game has ended.
    lock = ::open((folder + "/lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    // Does not wait. Only a lock that another holds stops the game; where locking fails for other
    // reasons, it goes on without.
    if (lock >= 0 && ::flock(lock, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
        Close();
        throw FolderInUse("Another game keeps its files in " + path);
    }
}

void Files::Close()
{
    if (lock >= 0) ::close(std::exchange(lock, -1));
    folder.clear();
}

const std::string& Files::Folder() { return folder; }

std::string Files::FullPath(std::string_view path)
{
    // Resolves the dots before the check: "a/../b" is "b" and passes, "a/../../b" is "../b" and is
    // refused.
    const fs::path inside = fs::path(path).lexically_normal();
    if (folder.empty() || inside.is_absolute() || (!inside.empty() && *inside.begin() == "..")) return {};
    return (fs::path(folder) / inside).string();
}

bool Files::Exists(std::string_view path)
{
    std::error_code error;
    const std::string full = FullPath(path);
    return !full.empty() && fs::exists(full, error);
}

std::optional<std::string> Files::Read(std::string_view path)
{
    const std::string full = FullPath(path);
    std::error_code error;
    // Keeps out folders, which some systems let a stream open like files.
    if (full.empty() || !fs::is_regular_file(full, error)) return {};
    std::ifstream file(full, std::ios::binary);
    if (!file) return {};
    return std::string(std::istreambuf_iterator<char>(file), {});
}

bool Files::Write(std::string_view path, std::string_view content)
{
    const std::string full = FullPath(path);
    if (full.empty()) return false;
    std::error_code error;
    // The error is left aside: without the folder, the writing below fails and says so.
    fs::create_directories(fs::path(full).parent_path(), error);
    return ReplaceFile(full, content);
}

bool Files::Write(std::string_view path, std::span<const std::byte> content)
{
    return Write(path, std::string_view(reinterpret_cast<const char*>(content.data()), content.size()));
}

bool Files::Append(std::string_view path, std::string_view content)
{
    const std::string full = FullPath(path);
    std::ofstream file(full, std::ios::binary | std::ios::app);
    // Flushed here, so that the result covers handing the data to the system, not just filling the
    // buffer. Unlike `Write`, this makes no folders.
    return !full.empty() && file.write(content.data(), std::streamsize(content.size())).flush().good();
}

bool Files::Remove(std::string_view path)
{
    std::error_code error;
    const std::string full = FullPath(path);
    // False also when there was nothing to remove.
    return !full.empty() && fs::remove(full, error);
}

bool Files::Rename(std::string_view from, std::string_view to)
{
    std::error_code error;
    const std::string a = FullPath(from), b = FullPath(to);
    if (a.empty() || b.empty()) return false;
    fs::rename(a, b, error);
    return !error;
}

bool Files::Copy(std::string_view from, std::string_view to)
{
    const auto content = Read(from);
    // By way of `Write`, so missing folders on the way to `to` are made.
    return content && Write(to, *content);
}

std::vector<std::string> Files::List(std::string_view path)
{
    std::vector<std::string> names;
    std::error_code error;
    // A folder that is missing or refused gives an empty list.
    for (const auto& entry : fs::directory_iterator(FullPath(path), error)) names.push_back(entry.path().filename());
    // The system lists a folder in no particular order.
    std::sort(names.begin(), names.end());
    return names;
}

int64_t Files::Size(std::string_view path)
{
    std::error_code error;
    const auto size = fs::file_size(FullPath(path), error);
    return error ? -1 : int64_t(size);
}

} // namespace engine
