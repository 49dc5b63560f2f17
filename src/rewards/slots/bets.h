#pragma once

#include "wire/slots.h"

#include <optional>
#include <vector>

// The bets that a machine offers, rising in round steps; its lowest and highest are always among them.
std::vector<int64_t> BetLadder(const RemoteSlotsBet& rules, std::optional<int64_t> chosen = {});
int64_t NearestBet(const std::vector<int64_t>& ladder, int64_t wanted); // the lower one of two
