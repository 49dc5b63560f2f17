#pragma once

#include "tournaments/cups/overlay.h"
#include "wire/tournaments.h"

// The end of a cup: its two best, what they have won, and fireworks before the trophy.
class CupWinnersCard final : public CupDialog {
public:
    explicit CupWinnersCard(const LegendTournamentCup& cup) : cup(cup) {}

private:
    void Build() override;
    void AddPlace(engine::Ref<engine::Object> frame, const std::string& uid, const char* place, int64_t prize, float y);
    void Share(ui::Text& caption);

    LegendTournamentCup cup;
};

// Five bursts of white sparks that rise one after the other, again and again.
class LegendCupFireworksV168 final : public engine::Component {
public:
    void Awake() override;
    void Update() override;

private:
    engine::Ref<ui::Shape> sparks;
    float started = 0;
};
