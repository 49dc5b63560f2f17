#pragma once

#include <string>
#include <string_view>

// Arabic and Kurdish as they are drawn. Texts are drawn letter by letter from the left, as they stand, so letters are
// joined and lines put into display order before: translations, names and chat alike.
class VRXArabicV1 {
public:
    enum Direction { FromText, LeftToRight, RightToLeft };

    // A text that needs nothing, or is shaped already, comes back as it is.
    static std::string Shape(std::string_view text, Direction ofLine = FromText);
    static bool NeedsShaping(std::string_view text);
    static bool HasArabicPresentationForms(std::string_view text);
};

// For translations, whose lines always run from the right, even if they begin with a Latin name.
class ArabicKurdishDisplay {
public:
    static std::string Fix(std::string_view text) { return VRXArabicV1::Shape(text, VRXArabicV1::RightToLeft); }
};

// For what people typed, where the immediate interface draws it.
class ArabicGuiV579 {
public:
    static std::string Fix(std::string_view text) { return VRXArabicV1::Shape(text); }
};

// Names are asked for in every frame, so their shaped forms are kept.
class VRXArabicPlayerNamesFixV1 {
public:
    static std::string FixArabicName(std::string_view name);
};
