#include "online/session/server_words.h"

std::string InWords(std::string_view reason, std::string_view otherwise)
{
    constexpr struct {
        std::string_view reason, sentence;
    } Sentences[] = {
        {"account_banned", "Account banned."},
        {"tournament_already_active", "A tournament is already active."},
        {"match_already_active", "A match is already active. Please try again."},
        {"match_session_active", "A match is already active. Please try again."},
        {"auth_invalid", "Game login session expired. Please sign in again."},
        {"auth_required", "Game login session expired. Please sign in again."},
        {"server_busy", "Game account service is unavailable. Please try again."},
    };
    for (const auto& known : Sentences)
        if (known.reason == reason) return std::string(known.sentence);
    return std::string(otherwise);
}
