#pragma once

#include "lobby/match_card.h"
#include "match/results/last_match.h"

#include <functional>
#include <string>

// A player's level and how far it is to the next one, while winner points are added.
struct PoolMatchResultProgressV1 {
    int rank = 1;
    float fill = 0;
    static PoolMatchResultProgressV1 Sample(int64_t before, int64_t after, int initialRank, float progress);
};

// After a match the home shows over its room who won and what: both players' cards, the prize that goes to the winner,
// and the levels that grow with it.
class NormalMatchResultV181 final : public engine::Component {
public:
    static engine::Ref<NormalMatchResultV181> ShowPending(engine::Object& home, std::function<void()> onReturn);

    NormalMatchResultV181(NormalMatchSnapshotV181 match, std::function<void()> onReturn)
        : match(std::move(match)), onReturn(std::move(onReturn))
    {
    }
    void KeepForNextHome() const { LastMatch::Leave(match); }
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

private:
    void BuildWinnerBadge();
    void BuildRewards();
    void BuildButtons();
    void BuildReplayIcon();
    void Share();
    void Leave();

    NormalMatchSnapshotV181 match;
    std::function<void()> onReturn;
    engine::Ref<engine::Object> root, rays, coins, winners;
    engine::Ref<ui::Text> shareCaption, rematchCaption;
    engine::Ref<ui::Button> rematch;
    MatchCard own, other;
    float shownAt = 0, rewardsAside = -100;
    bool coinsFlew = false;
};
