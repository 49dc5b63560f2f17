#include "wire/rankings.h"

#include "engine/data/digest.h"

std::string PublicAvatarKey(std::string_view userId)
{
    constexpr size_t Digits = 20;
    return userId.empty() ? "" : engine::Sha256::HexOf("vantrel-weekly-key|" + std::string(userId)).substr(0, Digits);
}
