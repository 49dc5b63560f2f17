#pragma once

#include <string>
#include <string_view>

// Names and everything else that people have typed: raw Arabic becomes joined letters in drawing order. Translations
// have a shaper of their own, `ArabicKurdishDisplay`: it knows Kurdish letters and always sets lines from the right.
class VRXArabicV1 {
public:
    enum Direction { FromText, LeftToRight, RightToLeft };

    // A text that needs nothing, or is shaped already, comes back as it is.
    static std::string Shape(std::string_view text, Direction ofLine = FromText);
    static bool NeedsShaping(std::string_view text);
    static bool HasArabicPresentationForms(std::string_view text);
};

// For texts that the immediate interface draws.
class ArabicGuiV579 {
public:
    static std::string Fix(std::string_view text) { return VRXArabicV1::Shape(text); }
};

// Names are asked for in every frame, so their shaped forms are kept.
class VRXArabicPlayerNamesFixV1 {
public:
    static std::string FixArabicName(std::string_view name);
};
