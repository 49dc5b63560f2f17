#pragma once

#include <optional>
#include <string>
#include <string_view>

// A game server may scramble its answers about the slots and the wheel, so that they are not read by chance. The same
// steps backwards give the text again. `GameApi` does so: nobody else need know of it.
class SGWCodec {
public:
    static std::string Decode(std::string_view scrambled);
    static std::optional<std::string> DecodeOrRaw(std::string_view body); // none: no JSON either way
    static bool LooksLikeJson(std::string_view text);
};
