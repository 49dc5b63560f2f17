#pragma once

#include <string>
#include <vector>

// The computer brings up to three cues, the most eye-catching ones of the shop among them, and takes the next one
// with each of its turns; the next match goes on where the last one stopped.
class BotCue {
public:
    std::string Current();
    void AdvanceBotCueV593();
    const std::vector<std::string>& Choices();
    void SelectBotCueV593(const std::string& cueId); // one of them

private:
    void EnsureBotCueChoicesV593();
    void Take(size_t index);
    std::vector<std::string> botCueChoicesV593;
    size_t activeBotCueIndexV593 = 0;
};
