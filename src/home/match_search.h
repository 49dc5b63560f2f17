#pragma once

#include "home/match_card.h"

#include <array>
#include <functional>
#include <string>

struct PoolOnlinePacket;

// The search for an opponent, over the chosen room: this player's card and a second one that waits for its player. When
// he is there, both entry fees flow together, and the table opens.
class ReferenceMatchWaitViewV178 final : public engine::Component {
public:
    struct Doors {
        std::function<void()> enter;                        // the found match
        std::function<void(const std::string&)> backToHome; // with what went wrong, or without a word
    };
    ReferenceMatchWaitViewV178(int level, Doors doors) : level(level), doors(std::move(doors)) {}

    void Awake() override;
    void Update() override;
    void OnDestroy() override;

private:
    void BuildSearchingCover();
    void Reveal(const PoolOnlinePacket& found);
    void Animate(float elapsed);
    void Cancel();

    int level;
    Doors doors;
    engine::Ref<engine::Object> root, cover, ring, total, reward, cancel, quickMatch;
    engine::Ref<ui::Text> status;
    MatchCard own, other;
    std::array<engine::Ref<engine::Object>, 2> fees;
    float foundAt = -1;
    bool entered = false;
};
