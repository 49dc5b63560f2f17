#include "wire/reward_codec.h"

#include "engine/data/text.h"

#include <algorithm>

namespace {

// Shared with the server. The mask must not turn a closing bracket into an opening one.
constexpr size_t ChunkSize = 5;
constexpr char32_t XorKey = 0x11;

std::u32string Letters(std::string_view text)
{
    std::u32string letters;
    for (size_t at = 0; at < text.size();) letters += engine::NextCharacter(text, at);
    return letters;
}

std::string Text(const std::u32string& letters)
{
    std::string text;
    for (const char32_t letter : letters) engine::AppendCharacter(text, letter);
    return text;
}

} // namespace

std::string SGWCodec::Decode(std::string_view scrambled)
{
    std::u32string letters = Letters(scrambled);
    std::reverse(letters.begin(), letters.end());
    for (size_t at = 0; at < letters.size(); at += ChunkSize) letters[at] ^= XorKey;
    return Text(letters);
}

std::optional<std::string> SGWCodec::DecodeOrRaw(std::string_view body)
{
    if (LooksLikeJson(body)) return std::string(body); // a scrambled one ends with another sign
    std::string decoded = Decode(body);
    return LooksLikeJson(decoded) ? std::optional(std::move(decoded)) : std::nullopt;
}

bool SGWCodec::LooksLikeJson(std::string_view text)
{
    text = engine::Trim(text);
    return text.size() >= 2 &&
           ((text.front() == '{' && text.back() == '}') || (text.front() == '[' && text.back() == ']'));
}
