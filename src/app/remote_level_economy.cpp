#include "app/remote_level_economy.h"

#include <algorithm>

const PoolLevelEconomyRemoteV6::Row* PoolLevelEconomyRemoteV6::Find(int level)
{
    const auto found = rows.find(std::clamp(level, 1, 16));
    return found == rows.end() ? nullptr : &found->second;
}

void PoolLevelEconomyRemoteV6::SetRow(int level, std::optional<Row> row)
{
    if (row)
        rows[level] = *row;
    else
        rows.erase(level);
}
