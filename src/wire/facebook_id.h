#pragma once

#include <string_view>

// The number of a profile on that network: at most twenty digits, not all of them 0.
inline bool IsFacebookId(std::string_view id)
{
    return id.size() <= 20 && id.find_first_not_of("0123456789") == id.npos && id.find_first_not_of('0') != id.npos;
}
