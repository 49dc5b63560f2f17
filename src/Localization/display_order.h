#pragma once

#include <string>
#include <string_view>

// Arabic and Kurdish translations as they are drawn. Unlike `VRXArabicV1`, which shapes what people have typed, it
// knows the Kurdish letters, sets every line from the right, keeps signs with their numbers and has no lam-alef.
class ArabicKurdishDisplay {
public:
    // Any text may pass: without Arabic, or shaped already, it comes back as it is.
    static std::string Fix(std::string_view text);
};
