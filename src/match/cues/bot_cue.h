#pragma once

#include <string>
#include <vector>

// The computer plays with up to three cues, the most eye-catching ones of the shop among them, and takes the next one
// with each of its turns; the next match goes on where the last one stopped. A cue that the player picks for it comes
// into play at once, and holds through its next turn.
class BotCue {
public:
    std::string Current();
    void AdvanceBotCueV593();
    void SelectBotCueV593(const std::string& cueId);
    const std::vector<std::string>& Owned(); // what the player may pick from; the same in all matches on this device

private:
    void EnsureBotCueChoicesV593();
    void EnsureOpponentCueInventoryV198();

    std::vector<std::string> botCueChoicesV593, opponentCueInventoryIdsV198;
    size_t activeBotCueIndexV593 = 0;
    std::string picked;
    bool isPickNew = false; // no turn has begun with it yet
    float nextLook = 0;
};
