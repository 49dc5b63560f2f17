#pragma once

#include <string>
#include <string_view>

// What the server may refuse, and what players read of it. Whoever adds a refusal adds a row to `Refusals`, and its
// words to `assets/Localization`.
struct Refusal {
    std::string_view code; // as it travels; without any words it is a sentence, and reads as it comes
    // Windows are of different age, and have words of their own for the same. What a window lacks, it says in general.
    const char *shop = nullptr, *avatars = nullptr, *recharge = nullptr, *rewards = nullptr, *online = nullptr,
               *desk = nullptr;

    constexpr bool operator==(const Refusal&) const = default;
    constexpr bool IsSentence() const { return *this == Refusal{code}; }
};

inline constexpr Refusal Refusals[] = {
    // For cues, prints and celebrations the shop's words travel, not the code: earlier phones show them as they come.
    {.code = "need_coins",
     .shop = "NEED COINS",
     .avatars = "Not enough Coins",
     .recharge = "NOT ENOUGH C",
     .rewards = "NOT ENOUGH COINS"},
    {.code = "need_gold", .shop = "NEED GOLD", .avatars = "Not enough Gold", .rewards = "NOT ENOUGH GOLD"},
    {.code = "already_owned", .shop = "ALREADY OWNED"},
    {.code = "avatar_not_found",
     .shop = "NOT OWNED",
     .avatars = "This avatar is not available yet",
     .recharge = "BUY CUE FIRST"},
    {.code = "avatar_unavailable", .shop = "UNAVAILABLE", .avatars = "This avatar is not available yet"},
    {.code = "unavailable", .shop = "UNAVAILABLE", .avatars = "This avatar is not available yet"},
    {.code = "STARTER CUE"},
    {.code = "RANK "}, // and its number
    {.code = "FULL", .recharge = "BATTERY FULL"},
    {.code = "NOT PAID", .recharge = "CANNOT RECHARGE"},

    {.code = "game_disabled", .rewards = "GAME IS OFF"},
    {.code = "invalid_bet", .rewards = "SERVER ERROR"},
    {.code = "too_soon", .rewards = "SERVER ERROR"},
    {.code = "unknown_spin", .rewards = "SERVER ERROR"},
    {.code = "FREE_COINS_COOLDOWN", .rewards = "Your next free coins are not ready yet."},
    {.code = "INVALID_REQUEST", .rewards = "Your next free coins are not ready yet."},
    {.code = "DAILY_SPIN_COOLDOWN", .rewards = "Your next spin is not ready yet."},
    {.code = "This reward is not ready yet."},

    {.code = "account_banned",
     .shop = "ACCOUNT BLOCKED",
     .avatars = "Account is blocked",
     .rewards = "ACCOUNT BLOCKED",
     .online = "Account banned."},
    {.code = "invalid_game_token", .shop = "AUTH TOKEN FAILED", .desk = "SESSION EXPIRED - SIGN IN AGAIN"},
    {.code = "auth_invalid", .online = "Game login session expired. Please sign in again."},
    {.code = "auth_required",
     .rewards = "PLEASE SIGN IN",
     .online = "Game login session expired. Please sign in again."},
    {.code = "client_update_required", .online = "UPDATE REQUIRED"},
    {.code = "server_busy", .online = "Game account service is unavailable. Please try again."},
    {.code = "too_many_requests", .online = "Game account service is unavailable. Please try again."},
    {.code = "server_error", .shop = "SERVER ERROR"},
    {.code = "too_long", .shop = "SERVER ERROR"},

    {.code = "level_locked", .online = "Unable to start match. Please try again."},
    {.code = "match_already_active", .online = "A match is already active. Please try again."},
    {.code = "match_session_active", .online = "A match is already active. Please try again."},
    {.code = "match_not_resumable", .online = "Could not load account."},
    {.code = "tournament_already_active", .online = "A tournament is already active."},

    {.code = "tournaments_unavailable", .online = "Tournaments are not available right now"},
    {.code = "cup_disabled", .online = "Currently unavailable"},
    {.code = "cup_configuration_required", .online = "Not available yet"},
    {.code = "mode_engine_unavailable", .online = "Not available yet"},
    {.code = "This tournament is not available."},
    {.code = "You are already entered in a tournament."},
    {.code = "A match is already active."},
    {.code = "Not enough Coins."},
    {.code = "Not enough G. You need G 500."},
    {.code = "Weekly match limit reached."},
    {.code = "The match is over."},
    {.code = "It is not your turn."},
    {.code = "This match cannot be watched."},
    {.code = "Game account service is unavailable. Please try again."},

    {.code = "The opponent is offline.", .online = "Opponent is offline"},
    {.code = "The opponent is busy.", .online = "Opponent is busy"},
    {.code = "You are busy.", .online = "A tournament is already active."},
    {.code = "The match has expired.", .online = "Invitation expired"},
    {.code = "The invitation has expired.", .online = "Invitation expired"},

    // The phone's own, when it hasn't come as far as the server.
    {.code = "Log in first", .shop = "LOGIN REQUIRED", .avatars = "Please log in first"},
    {.code = "Account verification failed", .shop = "AUTH TOKEN FAILED"},
    {.code = "Connection failed. Try again."},
    {.code = "Contacting server..."},
};

// By its code or the shop's words; the number of all: an older or a newer server says something else.
constexpr size_t RowOfRefusal(std::string_view told)
{
    size_t row = 0;
    while (row < std::size(Refusals) && told != Refusals[row].code &&
           (!Refusals[row].shop || told != Refusals[row].shop))
        ++row;
    return row;
}
constexpr bool IsRefusal(std::string_view told) { return RowOfRefusal(told) < std::size(Refusals); }
constexpr const Refusal* FindRefusal(std::string_view told)
{
    return IsRefusal(told) ? &Refusals[RowOfRefusal(told)] : nullptr;
}

// As the player reads it: `InWords(answer.error, &Refusal::shop, "SERVER ERROR")`.
std::string InWords(std::string_view told, const char* Refusal::*window, std::string_view otherwise);

// Names a row, by whichever of the two is sent. Without a row it doesn't compile.
struct RefusalCode {
    const char* text;
    consteval RefusalCode(const char* text) : text(text)
    {
        if (!IsRefusal(text)) throw "this refusal has no row in `Refusals`";
    }
    operator std::string() const { return text; }
};
