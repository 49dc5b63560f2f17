#pragma once

#include <optional>
#include <string>
#include <string_view>

// A game server may scramble the rules of the slots and the state of the wheel, so that they are not read by chance.
// The same steps backwards give the text again.
class SGWCodec {
public:
    static std::string Decode(std::string_view scrambled);
    static std::optional<std::string> DecodeOrRaw(std::string_view body); // none: no JSON either way
    static bool LooksLikeJson(std::string_view text);
};
