#pragma once

#include "engine/ui/widgets.h"
#include "wire/tournaments.h"

#include <string>
#include <vector>

// One match of a cup: who meets whom, what each has potted, and how it stands. Who may watch it taps it. The player's
// own shines while it waits for him, and its bar tells how long it still does.
class MatchBox final : public engine::Component {
public:
    struct Sizes {
        float width, height, seatWidth, secondSeat, face, flagX, flagWidth, starX, starY, star, nameHeight, ballsY,
            ball, statusUp;
    };
    static const Sizes Regular, Small; // sixteen players need smaller boxes than eight

    MatchBox(const LegendTournamentCup& cup, size_t round, size_t index, const Sizes& sizes)
        : cup(cup), round(round), index(index), sizes(sizes)
    {
    }
    void Awake() override;
    void Update() override;

private:
    void AddSeat(const LegendTournamentMatch& match, size_t side);
    void AddEmptySeat(engine::Ref<engine::Object> seat);
    void AddPottedBalls(const LegendTournamentMatch& match, size_t side);
    void AddStatus(const LegendTournamentMatch& match);

    const LegendTournamentCup cup;
    const size_t round, index;
    const Sizes& sizes;
    std::vector<engine::Ref<engine::Object>> rings; // they turn while somebody is looked for
    engine::Ref<engine::Object> timeLeft;
};
