#pragma once

#include "GameRebuild/match/match_types.h"

#include <string>

class PoolDonorChatV1063;

// The chat on the screen: its button with the count of unread messages, the bubbles, the list with the line to type
// in, and ten messages that only want a tap.
class ChatWindow final : public engine::Component {
public:
    ChatWindow(GameRebuildBootstrap& match, PoolDonorChatV1063& chat) : match(match), chat(chat) {}
    void Update() override;
    void OnGui() override;
    bool HandlePointerPress(Vec2 screen); // y up; true: the chat has it

private:
    bool IsShown() const;
    void DrawBubble(const std::string& text, Vec2 corner, bool toTheLeft) const;
    void DrawQuickMessages() const;
    void DrawPanel() const;
    void DrawHistory() const;
    void Type();
    void Send();

    GameRebuildBootstrap& match;
    PoolDonorChatV1063& chat;
    std::string input;
    bool typing = false, quickOpen = false;
};
