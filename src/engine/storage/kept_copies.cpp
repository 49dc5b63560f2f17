#include "engine/storage/kept_copies.h"

#include "engine/data/digest.h"
#include "engine/storage/files.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <vector>

namespace fs = std::filesystem;

namespace engine {

namespace {

constexpr std::chrono::hours Lifetime{24};
constexpr int WritesBetweenTrims = 32;

struct Copy {
    fs::path path;
    fs::file_time_type time;
    uint64_t bytes;
};

// Nor is one of tomorrow: the device's clock was put back.
bool IsFresh(fs::file_time_type time)
{
    const auto age = fs::file_time_type::clock::now() - time;
    return age <= Lifetime && age >= -Lifetime;
}

} // namespace

std::string KeptCopies::PathOf(std::string_view name) const { return folder + "/" + Sha256::HexOf(name); }

bool KeptCopies::Has(std::string_view name) const
{
    std::error_code error;
    const auto time = fs::last_write_time(Files::FullPath(PathOf(name)), error);
    return !error && IsFresh(time);
}

std::optional<std::string> KeptCopies::Read(std::string_view name) const
{
    return Has(name) ? Files::Read(PathOf(name)) : std::nullopt;
}

void KeptCopies::Keep(std::string_view name, std::string_view content)
{
    if (content.empty()) {
        Files::Remove(PathOf(name));
    } else if (content.size() <= limits.bytesEach) {
        // It can be had again, so the game need not wait until the disk has it for certain.
        const fs::path path = Files::FullPath(PathOf(name)), part = path.string() + ".part";
        std::error_code error;
        fs::create_directories(path.parent_path(), error);
        if (std::ofstream(part, std::ios::binary).write(content.data(), std::streamsize(content.size())).flush())
            fs::rename(part, path, error);
        else
            fs::remove(part, error); // the device is full
        if (written++ % WritesBetweenTrims == 0) Trim();
    }
}

void KeptCopies::Trim() const
{
    std::vector<Copy> copies;
    std::error_code error;
    for (const fs::directory_entry& file : fs::directory_iterator(Files::FullPath(folder), error))
        copies.push_back({file.path(), file.last_write_time(error), file.file_size(error)});
    std::ranges::sort(copies, std::greater{}, &Copy::time);
    size_t kept = 0;
    uint64_t bytes = 0;
    for (const Copy& copy : copies) {
        if (IsFresh(copy.time) && kept < limits.files && bytes + copy.bytes <= limits.bytes) {
            ++kept;
            bytes += copy.bytes;
        } else {
            fs::remove(copy.path, error);
        }
    }
}

} // namespace engine
