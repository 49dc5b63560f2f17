#pragma once

#include "device/game_api.h"

#include <cstdint>
#include <string>
#include <string_view>

// What all rewards say alike.
std::string WhyNot(const GameApi::Answer& answer); // the server has not done what the player asked for

inline constexpr const char *CoinSign = "🪙", *GoldSign = "🏅", *GemSign = "💎";
std::string Received(int64_t amount, std::string_view sign = CoinSign); // "You just received 🪙 200."
std::string LostBet(int64_t amount, std::string_view sign = CoinSign);
std::string GotCue(const std::string& name);
std::string ClaimedDay(int day); // of the seven-day pass
