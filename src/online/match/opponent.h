#pragma once

#include "shop/cue_database.h"
#include "wire/player_profile.h"

#include <string>
#include <vector>

struct PoolOnlinePacket;

// Who sits opposite in an online match, as far as that player shows it. It may change during the match.
struct OnlineOpponent {
    bool isBot = false;
    int skillPercent = -1, level = 1;
    std::string name, cueId;
    std::vector<std::string> ownedCues; // the one in his hand among them
    CueStats cue;
    std::string tablePrintId;
    std::string id;
    PlayerProfile profile;
    int64_t winnerPoints = 0;
    int matchesWon = 0, matchesLost = 0, bestScore = 0;

    static OnlineOpponent From(const PoolOnlinePacket& found);
    void Remember() const;                     // for the screens that read it from the preferences
    void BringCuePictures() const;             // as often as one likes
    bool Hear(const PoolOnlinePacket& packet); // false: it tells nothing about the opponent

private:
    void TakeCue(const PoolOnlinePacket& packet);
    void TakeOwnedCues(const std::string& idsCsv);
};
