#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Copies of what came from a server, so that it need not come again at the next start: the newest ones, none older than
// a day.
class KeptCopies {
public:
    struct Limits {
        size_t files;
        uint64_t bytes, bytesEach;
    };
    KeptCopies(std::string folder, Limits limits) : folder(std::move(folder)), limits(limits) {}

    std::optional<std::string> Read(std::string_view name) const;
    bool Has(std::string_view name) const;
    void Keep(std::string_view name, std::string_view content); // an empty one goes

private:
    std::string PathOf(std::string_view name) const;
    void Trim() const;

    std::string folder;
    Limits limits;
    int written = 0;
};

} // namespace engine
