#include "wire/bot_face.h"

#include "engine/data/text.h"

#include <cstdint>
#include <cstdlib>

std::string BotFace(std::string_view name)
{
    constexpr const char* Faces[] = {"avatar_blackKing",  "avatar_royalKing",  "avatar_urbanKing", "avatar_streetKing",
                                     "avatar_darkPrince", "avatar_goldenKing", "avatar_sharpKing", "avatar_wildKing",
                                     "avatar_youngKing",  "avatar_classicKing"};
    uint32_t hash = 0; // over the units of UTF-16, wrapping
    for (size_t at = 0; at < name.size();) {
        const char32_t c = engine::NextCharacter(name, at);
        if (c >= 0x10000) hash = hash * 31 + (0xD800 + ((c - 0x10000) >> 10));
        hash = hash * 31 + (c >= 0x10000 ? 0xDC00 + ((c - 0x10000) & 0x3FF) : c);
    }
    constexpr uint32_t WithoutPositive = 0x80000000;
    return Faces[hash == WithoutPositive ? 0 : size_t(std::abs(int32_t(hash)) % 10)];
}
