#pragma once

#include <string>

// Both sides on this device, without a fee.
void StartFriendMatch(int level);
// A match that takes no fee here, of a cup or a league or among friends: its table, nothing else.
void EnterMatchWithoutFee(int level);
// Why the player can't play the level for coins now, in words for him; empty when he can.
std::string WhyNoPaidMatch(int level);
// Takes the entry fee and opens the table of the match that the server has found. False: no table, and no fee.
bool EnterFoundMatch(int level);
