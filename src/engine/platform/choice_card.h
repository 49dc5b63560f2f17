#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace engine::platform {

struct TypedChoice {
    std::string placeholder;
    int limit = 0;                     // in letters; 0: none
    bool (*takes)(char32_t) = nullptr; // which letters; all, unless it is set
};

// Stands on a desktop where the phone's own dialogs would: a few choices, and a field to type another one. Nothing is
// the answer when the player turns away, or when the next card opens.
void AskChoice(const std::string& title, const std::vector<std::string>& choices, const TypedChoice& other,
               std::function<void(std::optional<std::string>)> done);

} // namespace engine::platform
