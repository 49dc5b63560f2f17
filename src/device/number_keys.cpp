#include "device/number_keys.h"

#include "device/prefs.h"
#include "engine/storage/preferences.h"

#include <algorithm>
#include <charconv>
#include <limits>
#include <string>

using engine::Preferences;

namespace {

int64_t ReadText(std::string_view key)
{
    const std::string text = Preferences::GetString(key, "0");
    const size_t first = text.find_first_not_of(" \t+");
    int64_t value = 0;
    if (first == text.npos) return 0;
    const auto [end, error] = std::from_chars(text.data() + first, text.data() + text.size(), value);
    const bool whole = std::string_view(end, size_t(text.data() + text.size() - end)).find_first_not_of(" \t") ==
                       std::string_view::npos;
    return error == std::errc() && whole ? std::max<int64_t>(value, 0) : 0;
}

} // namespace

int64_t MirroredCount::Read() const
{
    int64_t largest = 0;
    for (const std::string_view key : texts) largest = std::max(largest, ReadText(key));
    for (const std::string_view key : numbers) largest = std::max<int64_t>(largest, Preferences::GetInt(key));
    return largest;
}

void MirroredCount::Write(int64_t value) const
{
    for (const std::string_view key : texts) VRXPrefsV1::SetString(key, std::to_string(value));
    const int cut = int(std::min<int64_t>(value, std::numeric_limits<int>::max()));
    for (const std::string_view key : numbers) VRXPrefsV1::SetInt(key, cut);
}
