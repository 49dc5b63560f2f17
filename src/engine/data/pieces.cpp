#include "engine/data/pieces.h"

#include <algorithm>

std::vector<std::string> engine::Split(std::string_view text, char separator)
{
    std::vector<std::string> pieces;
    for (size_t from = 0; from <= text.size();) {
        const size_t to = std::min(text.find(separator, from), text.size());
        if (to > from) pieces.emplace_back(text.substr(from, to - from));
        from = to + 1;
    }
    return pieces;
}

std::string engine::Join(const std::vector<std::string>& pieces, char separator)
{
    std::string text;
    for (const std::string& piece : pieces) (text.empty() ? text : text += separator) += piece;
    return text;
}
