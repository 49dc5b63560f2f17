#pragma once

#include "engine/core/math.h"

#include <string>
#include <tuple>
#include <vector>

class PoolDonorChatV1063;

// All that was said, the newest at the bottom: own lines at the right, the opponent's at the left. A finger scrolls it.
class ChatHistory {
public:
    explicit ChatHistory(const PoolDonorChatV1063& chat) : chat(chat) {}
    void Draw(const engine::Rect& list);
    void Press(const engine::Rect& list, engine::Vec2 at);
    void Scroll(); // each frame
    void ShowNewest() { scrolled = speed = 0; }

private:
    struct Written {
        std::string text;
        engine::Vec2 size;
        int column;
        bool fromOpponent;
    };
    void Write(float widest);

    const PoolDonorChatV1063& chat;
    std::vector<Written> lines;                              // newest first
    std::tuple<int, float, float, float, std::string> basis; // what they were written from
    float height = 0;                                        // of them all, in units
    float scrolled = 0, speed = 0, hidden = 0;               // from the newest line up; how much the view hides
    int finger = -1;
};
