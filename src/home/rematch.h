#pragma once

#include "engine/core/event.h"
#include "lobby/match_search.h"
#include "wire/rematch.h"

#include <string>

// A free rematch between the two players of a finished match. The one who wants it invites from the result's page; the
// other is asked wherever his home is. Both must still be there when it begins.
class FriendlyRematch final : public engine::Component {
public:
    static engine::Ref<FriendlyRematch> Ensure();

    void Invite(const std::string& matchId);
    void Withdraw(); // the result is closed
    bool MayInvite() const { return mayInvite; }
    const std::string& Caption() const { return caption; } // how things stand, for the button

    void Awake() override;
    void Update() override;

private:
    void Hear(const std::string& event, const std::string& data);
    void Show(const std::string& text, bool mayInviteNow);
    void ShowInvitation(RematchInvitation invitation);
    void Answer(bool accepts);
    void CloseInvitation();
    void EnableAnswers(bool on);

    std::string caption, outgoingId;
    bool mayInvite = true;
    int asked = 0; // counts up, so that a late answer knows that nobody waits for it
    RematchInvitation incoming;
    engine::Ref<engine::Object> panel;
    engine::Ref<ui::Text> words;
    engine::Subscription events;
};

// Introduces the two once more, and opens their table. So does whoever comes back to a match that he was torn out of.
class RematchWait final : public ReferenceMatchWaitViewV178 {
public:
    using ReferenceMatchWaitViewV178::ReferenceMatchWaitViewV178;
    static bool IsDue();

private:
    Stakes AtStake() const override { return {0, 0, ""}; }
    void Begin() override
    {
        HideQuickMatch();
        Update(); // shows the other one at once: should the match end before the next frame, nobody is looked for
    }
    void End() override {}
};
