#pragma once

#include "engine/core/event.h"

#include <string>
#include <string_view>

// The trophies that the signed-in account has earned, on this device and, by the server's copy, on all others. It
// follows the account by itself; without one it is empty.
class VRXTrophyStoreV12 {
public:
    static bool IsEarned(int level, std::string_view id);
    static int64_t EarnedAt(int level, std::string_view id); // 0: not yet
    static int CountForLevel(int level);
    // False: earned before, or nobody is signed in. Times are the server's, in Unix seconds.
    static bool Award(int level, const std::string& id, int64_t at);

    static std::string ExportCloudV1(); // always the same text for the same trophies
    // Takes over what the server knows, all or nothing. Of two times the earlier one counts.
    static bool MergeCloudV1(const std::string& json, int64_t now);

    static engine::Event<> Changed;
};
