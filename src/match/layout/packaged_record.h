#pragma once

#include "engine/data/log.h"
#include "engine/data/record.h"
#include "engine/storage/assets.h"

// What authors have packaged under that name; none when there is no such file or it can't be read. Each of the two
// leaves its line in the log, the second with the reason behind it; an empty line stays away.
template <class T>
std::optional<T> ReadPackaged(std::string_view name, std::string_view ifMissing, std::string ifUnreadable)
{
    const auto text = engine::Assets::Text(name);
    if (!text) {
        if (!ifMissing.empty()) engine::LogWarning(ifMissing);
        return {};
    }
    auto read = engine::FromJson<T>(*text);
    if (!read && !ifUnreadable.empty()) engine::LogWarning(ifUnreadable + read.error.message);
    return std::move(read.record);
}
