#include "server/sessions/account_message.h"

#include "engine/data/pieces.h"
#include "wire/level_economy.h"
#include "wire/packet.h"

namespace server {

PoolOnlinePacket DescribeAccount(const Account& account)
{
    PoolOnlinePacket packet;
    packet.playerId = account.userId;
    packet.publicId = account.publicId;
    packet.playerName = account.displayName;
    packet.email = account.email;
    packet.registeredAtMs = account.registeredAtMs;
    packet.winner = account.winner;
    packet.coins = account.coins;
    packet.gold = account.gold;
    packet.accountLevel = AccountLevelOf(account.winner, account.coins);
    packet.matchesWon = account.matchesWon;
    packet.matchesLost = account.matchesLost;
    packet.matchesDrawn = account.matchesDrawn;
    packet.bestScore = account.bestScore;
    packet.avatarId = 1; // less than 1 would clear the avatar that the player chose
    packet.inventoryCsv = engine::Join(account.ownedCues, ',');
    packet.selectedCueId = account.selectedCue;
    packet.ownedPrintIdsCsv = engine::Join(account.ownedPrints, ',');
    packet.selectedPrintId = account.selectedPrint;
    packet.celebrationInventory = account.celebrations;
    packet.trophyCloudVersion = 1;
    return packet;
}

std::string AccountText(const PoolOnlinePacket& packet)
{
    static const std::vector<std::string_view> always = [] {
        std::vector<std::string_view> names{
            "winner",    "coins",    "gold",        "matchesWon",      "matchesLost",      "matchesDrawn",
            "bestScore", "photoUrl", "catalogJson", "selectedPrintId", "ownedPrintIdsCsv", "celebrationInventory"};
        for (const engine::Field& field : PlayerProfile::RecordFields()) names.push_back(field.name);
        return names;
    }();
    return ToShortJson(packet, always);
}

} // namespace server
