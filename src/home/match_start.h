#pragma once

#include <string>

class PoolAppBootstrap;

// Both sides on this device, without a fee.
void StartFriendMatch(PoolAppBootstrap& app, int level);
// For coins. Gives the reason when it can't be, in words for the player.
std::string StartPaidMatch(PoolAppBootstrap& app, int level);
