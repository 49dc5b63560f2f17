#pragma once

#include "engine/data/flat_record.h"
#include "wire/celebrations.h"
#include "wire/messages.h"
#include "wire/player_profile.h"

#include <string>
#include <string_view>
#include <vector>

// Every ordinary message between game and server is this one flat record, told apart by `type`. A type fills the
// fields it needs; the rest keep what a new record has, and -1 means "none" for seats and ratings.
struct PoolOnlinePacket {
    std::string type, clientBuildIdV204, clientPlatformV204;
    int rulesNumber = 0, trophyCloudVersion = 0, profileHistoryVersion = 0;
    std::vector<std::string> historyRows;
    bool historyDone = false;
    std::string tournamentID, tournamentCup, mode;
    int tournamentStage = 0;
    bool assist = false;
    std::string connectionId, playerId, publicId, email, authToken, ticket, authProvider, deviceId, playerName,
        photoUrl, cueId, cueResource, tablePrintId, ownedPrintIdsCsv, selectedPrintId;
    PlayerProfile profile, opponent; // "country", "opponentCountry"
    int cuePower = -1, cueSpin = -1, cueAim = -1, level = 0;
    bool friendMode = false;
    std::string friendCode, matchId, match_id;
    int seat = -1, fromSeat = -1, turnSeat = 0;
    std::string opponentId, opponentName, opponentCueIdsCsv;
    int64_t opponentWinner = 0;
    int opponentAccountLevel = 0, opponentAvatarId = 0, opponentMatchesPlayed = 0, opponentMatchesWon = 0,
        opponentMatchesLost = 0, opponentMatchesDrawn = 0, opponentBestScore = 0;
    std::string avatarType, avatarBase, opponentAvatarType, opponentAvatarBase, opponentPhotoUrl, avatarPayload,
        opponentAvatarPayload;
    int seq = 0;
    std::string idshoot;
    // A hello tells with `re` that the game comes back by itself, and with `touched` that the player has done more than
    // look at it.
    bool re = false, touched = false, clear = false, betGold = false, league = false, joined = false, started = false,
         black = false, giveup = false;
    int activePlayer = -1, winnerID = -1, levelID = 0;
    std::string productID, playFriendByCode, playFriend;
    float aimX = 0, aimY = 0, power = 0, spinX = 0, spinY = 0, cueX = 0, cueY = 0;
    bool cueBallPlacementV1165 = false, cueBallPlacementConfirmedV1165 = false;
    int blackPocket = -1, shotCuePowerStatV18 = -1, isBot = 0;
    bool hasBotSkillPctV1 = false;
    int botSkillPctV1 = 0;
    std::string status, gameState, reason;
    int winnerSeat = -1;
    std::string message, val, stateJson;
    int64_t coins = 0, gold = 0, winner = 0;
    bool clientHasWinnerV182 = false, clientHasCoinsV182 = false, clientHasGoldV182 = false, clientHasWins = false,
         clientHasDraws = false, clientHasLosses = false, clientHasBestScore = false;
    int accountLevel = 0;
    int64_t winnerPointsAwarded = 0, winnerCoinsAwarded = 0;
    bool hasSettlementReceiptV1 = false;
    int64_t settlementNetDeltaV1 = 0;
    std::string result;
    int avatarId = 0, matchesPlayed = 0, matchesWon = 0, matchesLost = 0, matchesDrawn = 0, bestScore = 0;
    std::string inventoryCsv, selectedCueId, catalogJson;
    std::vector<PoolCelebrationInventoryItem> celebrationInventory;
    int64_t serverTime = 0, registeredAtMs = 0;

    FLAT_RECORD(PoolOnlinePacket,
                (engine::Flat<&PoolOnlinePacket::profile>(), engine::Flat<&PoolOnlinePacket::opponent>("opponent")),
                type, clientBuildIdV204, clientPlatformV204, rulesNumber, trophyCloudVersion, profileHistoryVersion,
                historyRows, historyDone, tournamentID, tournamentCup, mode, tournamentStage, assist, connectionId,
                playerId, publicId, email, authToken, ticket, authProvider, deviceId, playerName, photoUrl, cueId,
                cueResource, tablePrintId, ownedPrintIdsCsv, selectedPrintId, cuePower, cueSpin, cueAim, level,
                friendMode, friendCode, matchId, match_id, seat, fromSeat, turnSeat, opponentId, opponentName,
                opponentCueIdsCsv, opponentWinner, opponentAccountLevel, opponentAvatarId, opponentMatchesPlayed,
                opponentMatchesWon, opponentMatchesLost, opponentMatchesDrawn, opponentBestScore, avatarType,
                avatarBase, opponentAvatarType, opponentAvatarBase, opponentPhotoUrl, avatarPayload,
                opponentAvatarPayload, seq, idshoot, re, touched, clear, betGold, league, joined, started, black,
                giveup, activePlayer, winnerID, levelID, productID, playFriendByCode, playFriend, aimX, aimY, power,
                spinX, spinY, cueX, cueY, cueBallPlacementV1165, cueBallPlacementConfirmedV1165, blackPocket,
                shotCuePowerStatV18, isBot, hasBotSkillPctV1, botSkillPctV1, status, gameState, reason, winnerSeat,
                message, val, stateJson, coins, gold, winner, clientHasWinnerV182, clientHasCoinsV182,
                clientHasGoldV182, clientHasWins, clientHasDraws, clientHasLosses, clientHasBestScore, accountLevel,
                winnerPointsAwarded, winnerCoinsAwarded, hasSettlementReceiptV1, settlementNetDeltaV1, result, avatarId,
                matchesPlayed, matchesWon, matchesLost, matchesDrawn, bestScore, inventoryCsv, selectedCueId,
                catalogJson, celebrationInventory, serverTime, registeredAtMs)
};

// Pictures of what is going on, many a second: the next one makes up for one that gets lost.
inline bool IsStream(std::string_view type) { return type == message::Aim || type == message::ShotState; }
inline constexpr size_t LongestMessage = 1'048'576; // in units of UTF-16, either way

// The packet without the fields that a new packet has anyway; `always` names those that the reader must find even so.
std::string ToShortJson(const PoolOnlinePacket& packet, const std::vector<std::string_view>& always = {});

// What `message::ShotState` sends instead of the whole packet, twenty times a second while balls roll.
struct PoolOnlineShotStatePacket {
    std::string type = message::ShotState, matchId, match_id;
    int fromSeat = -1, seq = 0;
    std::string idshoot;
    int64_t serverTime = 0;
    std::string stateJson;
    RECORD(PoolOnlineShotStatePacket, type, matchId, match_id, fromSeat, seq, idshoot, serverTime, stateJson)
};

// The answer to a request for a socket ticket.
struct WsTicketResponseV85 {
    bool ok = false;
    std::string ticket;
    int expiresInMs = 0;
    std::string error;
    RECORD(WsTicketResponseV85, ok, ticket, expiresInMs, error)
};
