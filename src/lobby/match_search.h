#pragma once

#include "lobby/match_card.h"

#include <array>
#include <functional>
#include <string>

// The search for an opponent, over the chosen room: this player's card and a second one that waits for its player. When
// he is there, both entry fees flow together, and the table opens.
class ReferenceMatchWaitViewV178 : public engine::Component {
public:
    struct Doors {
        std::function<void()> enter;                        // the found match
        std::function<void(const std::string&)> backToHome; // with what went wrong, or without a word
    };
    ReferenceMatchWaitViewV178(int level, Doors doors) : level(level), doors(std::move(doors)) {}

    void Awake() override;
    void Update() override;
    void OnDestroy() override;

protected:
    // How the opponent is looked for, and what for.
    struct Stakes {
        int64_t fee, winnerPoints;
        const char* feesCaption; // above both fees' sum, or empty
    };
    virtual Stakes AtStake() const;
    virtual void Begin();
    virtual void End();
    virtual std::string Status() const;
    virtual bool MayCancel() const { return true; }
    virtual bool IsLooking() const; // false: the search has ended without an opponent
    void HideQuickMatch();          // then "Cancel" stands in the middle

    int level;
    Doors doors;

private:
    void BuildSearchingCover();
    void Reveal();
    void Animate(float elapsed);
    void Cancel();

    engine::Ref<engine::Object> root, cover, ring, total, reward, cancel, quickMatch;
    engine::Ref<ui::Text> status, countdown; // until a computer sits down
    MatchCard own, other;
    std::array<engine::Ref<engine::Object>, 2> fees;
    std::vector<engine::Subscription> balances;
    float foundAt = -1;
    bool entered = false;
};
