#pragma once

#include "engine/ui/widgets.h"
#include "wire/tournaments.h"

#include <vector>

// The tree of the cup that the player is in: who meets whom, what each has potted, and who goes on. Beside it the
// prizes, the countdown to the first round, and the way out.
class CupBracket final : public engine::Component {
public:
    static constexpr engine::Vec2 Stage{1250, 1080}, Rows{100, 1076}; // from the tree to the status line

    explicit CupBracket(const LegendTournamentCup& cup) : cup(cup) {}
    void Awake() override;
    void Update() override;

private:
    struct Sizes;
    void AddTree();
    void AddMatch(size_t round, size_t index, const engine::Rect& box);
    void AddSeat(engine::Ref<engine::Object> box, const std::string& uid, const std::string& winner, float x,
                 bool isFuture);
    void AddPottedBalls(engine::Ref<engine::Object> box, const LegendTournamentMatch& match, size_t seat, float x);
    void AddPrizes();
    void AddActions();
    std::string WhatHappens() const;

    LegendTournamentCup cup;
    const Sizes* sizes = nullptr;
    engine::Ref<engine::Object> frame, tree;
    std::vector<engine::Ref<engine::Object>> rings; // they turn while somebody is looked for
    engine::Ref<ui::Text> countdown, caption, status;
};
