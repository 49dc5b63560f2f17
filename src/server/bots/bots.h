#pragma once

#include <cstdint>
#include <string>

namespace server {

// A computer opponent's lasting identity: a name always means the same bot.
struct Bot {
    std::string name, country, avatar; // the last as a phone tells its own
};

constexpr int BotCount = 200;
const Bot& BotNumber(int number);    // 0 to BotCount - 1
std::string BotPublicId(int number); // by which cups and the league know it; no player's is as short

// By how many levels it stands over the weakest that play on the same table, 0 to 4.
constexpr int BotRankAbove(int bot) { return bot % 5; }

int64_t BotWinnerPoints(int bot, int accountLevel); // some way to the next one
struct BotMatches {
    int won, lost;
};
BotMatches MatchesOfBot(int bot, int accountLevel);

// What chance has for a bot on some occasion: the same number each time.
uint32_t BotLuck(int bot, int64_t occasion);

} // namespace server
