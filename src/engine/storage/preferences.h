#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The platform's store of small values under one name space: whole numbers, floats, texts. Held in memory, written
// as a whole. A default counts only when the key is absent; a value of another type
// reads as the default. Game code writes through its own layer over this one.
class Preferences {
public:
    static void Open(const std::string& file); // a damaged file: its last good copy, one log line
    static bool Has(std::string_view key);
    enum class Kind : uint8_t { None, Int, Float, String };
    static Kind KindOf(std::string_view key);
    static std::vector<std::string> KeysFrom(std::string_view beginning); // all that begin so
    static int GetInt(std::string_view key, int otherwise = 0);
    static float GetFloat(std::string_view key, float otherwise = 0);
    static std::string GetString(std::string_view key, std::string_view otherwise = {});
    static void SetInt(std::string_view key, int value);
    static void SetFloat(std::string_view key, float value);
    static void SetString(std::string_view key, std::string_view value);
    static void Delete(std::string_view key);
    static void DeleteAll();
    // Both write everything in one step. False: not on the disk, try again later.
    static bool Save();                                                // waits for the disk: for pause and quit
    static void SaveInBackground(std::function<void(bool)> done = {}); // tells the main thread how it went
    static unsigned Version(); // grows with each change: whoever caches what it read compares it
};

} // namespace engine
