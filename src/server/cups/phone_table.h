#pragma once

#include "server/cups/rolling_balls.h"
#include "server/matches/match.h"
#include "wire/tournaments.h"

#include <optional>

namespace server {

// A table at which people play, as their phones tell of it: how the balls lie in the pixels of the table's picture, and
// how the match stands.
struct PhoneTable {
    PhoneTable(const Match& match, int level); // the level whose table it is

    std::vector<WatchedBall> balls;
    void TellHowItStands(LegendTournamentMatch& match) const;

    // The stroke that rolls there just now; none: it is nothing that a cue could do.
    std::optional<physics::Stroke> StrokeOf(const Match& match) const;
    // The same, played once more. The balls lie as it leaves them afterwards.
    std::optional<RollingBalls> Replay(const Match& match);

private:
    int level, shots = 0;
    std::vector<std::vector<int>> pocketed{2}; // by seat
    std::vector<int> scores{0, 0};
    bool opensFrame = false;
};

} // namespace server
