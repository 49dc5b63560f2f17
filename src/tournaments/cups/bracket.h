#pragma once

#include "engine/ui/widgets.h"
#include "wire/tournaments.h"

// The tree of the cup that the player is in: who meets whom, what each has potted, and who goes on. Beside it the
// prizes, the countdown to the first round, and the way out.
class CupBracket final : public engine::Component {
public:
    static constexpr engine::Vec2 Rows{138, 1062}; // from the tree to the status line

    explicit CupBracket(const LegendTournamentCup& cup) : cup(cup) {}
    void Awake() override;
    void Update() override;

private:
    void AddTree();
    void AddPrizes();
    void AddActions();
    std::string WhatHappens() const;

    LegendTournamentCup cup;
    engine::Ref<ui::Text> countdown, caption, status;
};
