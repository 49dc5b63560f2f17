#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>

// The level table that the game server publishes; its rows win over the built-in one.
class PoolLevelEconomyRemoteV6 {
public:
    struct Row {
        int64_t winnerRequired = 0, entryCost = 0, winnerCoins = 0, winnerPoints = 0;
        std::string currency = "C"; // "G": the fee is paid in gold
    };
    static const Row* Find(int level); // none when the server has told nothing about it
    static void SetRow(int level, std::optional<Row> row);

private:
    static inline std::map<int, Row> rows;
};
