#pragma once

#include "match/core/match_types.h"
#include "wire/player_profile.h"

#include <cstdint>
#include <string>

// What a player's card tells about one side. Who sits opposite on the same device plays on this player's account; -1
// stands for what nobody has told.
struct MatchProfileData {
    std::string displayName, gender, registered, displayId;
    PlayerProfile profile;
    bool isBot = false;
    int level = 1, wins = 0, losses = 0;
    int trophiesWon = 0, trophiesTotal = -1;
    int64_t victoryPoints = -1;
    int64_t bestScore = -1; // balls potted ever; by a bot, in this match
};
MatchProfileData BuildMatchProfileData(const GameRebuildBootstrap& match, MatchTurn side);
