#pragma once

#include "device/doors.h"
#include "match/core/match_panel.h"
#include "match/panels/chat_history.h"
#include "match/panels/match_chat.h"

#include <string>

// The chat on the screen: its button with the count of unread messages, the bubbles under the names, and the panel in
// the right strip with all that was said, ten messages that only want a tap, and a line to type in. The panel covers
// neither cloth nor pockets on a phone.
class ChatWindow final : public engine::Component, public MatchPanel {
public:
    ChatWindow(GameRebuildBootstrap& match, PoolDonorChatV1063& chat) : MatchPanel(match), match(match), chat(chat) {}
    void Update() override;
    void OnGui() override;
    bool HandlePointerPress(Vec2 screen) override;
    // While one reads or writes, the table takes no touches. What is left of the panel then is only a line.
    bool HasInput() const override;

private:
    using Bubble = PoolDonorChatV1063::Bubble;
    bool IsShown() const;
    bool GivesWay() const; // on a tablet the windows of effects and prints need its room
    void CloseTransientPanels();
    float PanelTop() const;
    Rect HistoryPlace() const;
    bool ShowsQuickMessages() const; // there is no room for them over a keyboard
    void DrawToggle() const;
    void DrawBubbles(const Bubble& own, const Bubble& opponents) const;
    void DrawBubble(const Bubble& bubble, Vec2 at) const;
    void DrawPanel();
    void DrawQuickMessages() const;
    void DrawTextRow() const;
    void BeginByKey();
    void Type();
    void Send();

    GameRebuildBootstrap& match;
    PoolDonorChatV1063& chat;
    ChatHistory history{chat};
    const bool hasButton = IsPhone(); // at a desk there is always a line to write in, and Enter leads there
    std::string input;
    bool typing = false, keyboardOpened = false;
    bool historyOpen = true, quickOpen = true;
    float slide = 0; // 0: the panel is away, 1: it stands
};
