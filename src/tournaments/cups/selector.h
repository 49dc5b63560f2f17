#pragma once

#include "engine/core/per_run.h"
#include "engine/ui/canvas.h"
#include "wire/tournaments.h"

#include <string>
#include <vector>

// The cups on offer as a row of cards, three at a time, in the order in which one reads. A card tells what a cup asks
// for and pays; its green button leads to the question whether the player really wants to enter.
class CupSelector final : public engine::Component {
public:
    static constexpr engine::Vec2 Rows{120, 920}; // from the title to the last card's end

    explicit CupSelector(bool hasTabs) : hasTabs(hasTabs) {}
    void Awake() override;
    void Update() override;

private:
    void AddCards(const std::vector<std::string>& ids);
    void AddCard(const std::string& id, int place, int seen);
    void AddEntry(engine::Ref<engine::Object> card, const std::string& id, const LegendTournamentCup* cup);
    void FadeSide(int direction);
    void AddArrow(int direction);
    void AddTabs();
    void Page(int direction);

    const bool hasTabs;
    engine::Ref<engine::Object> cards;
    float firstX = 0;                  // on the sheet
    static inline int page = 0;        // the first card that is seen; kept while the game runs
    static inline float slideFrom = 0; // where the cards of a new page come from
    static inline float slideSince = 0;
    static inline const engine::PerRun run{page, slideFrom, slideSince};
};
