#pragma once

#include "engine/core/event.h"
#include "engine/core/object.h"
#include "wire/tournaments.h"

#include <deque>
#include <optional>

namespace physics {
struct CaromStroke;
}

// The player's match in a carom cup, as the server has it. The server plays every stroke: it hears how the cue struck,
// and tells how the balls ran. What it tells about turns and points waits here until the table has shown that.
class LegendTournamentCarom final : public engine::Component {
public:
    explicit LegendTournamentCarom(std::string matchId) : matchId(std::move(matchId)) {}
    void Awake() override;
    void Update() override;

    const LegendTournamentCup& Cup() const { return cup; }
    const LegendTournamentMatch& Match() const { return match; }
    int Seat() const { return seat; }
    bool Ready() const; // both are there, and the balls of the last stroke rest
    bool CanShoot() const;
    float ShotSeconds() const { return float(std::max(cup.shotSeconds, 1)); }
    float Remaining() const;                        // of the turn
    bool Busy() const { return stroke || leaving; } // the server has the word
    const std::string& Error() const { return actionError; }

    void SitDown();
    void Fire(const physics::CaromStroke& stroke);
    void GiveUp(); // the cup goes on without him

    std::optional<LegendTournamentCaromShot> TakeShot();                    // the next one to be shown
    bool TakeNews() { return shots.empty() && std::exchange(news, false); } // the records above are others now
    enum class End { None, Played, Gone };                                  // left, canceled, or forgotten
    End HowItEnded() const;
    bool HasLeft() const { return hasLeft; } // by his own wish: no shot is shown to its end

private:
    void Follow();
    void Receive(const std::string& event, const std::string& data);
    void Ask(const char* operation, const TournamentRequest& request = {});

    std::string matchId;
    LegendTournamentCup cup;
    LegendTournamentMatch match;
    std::deque<LegendTournamentCaromShot> shots;
    int seat = 0;
    int64_t playedSequence = 0;
    std::optional<TournamentRequest> stroke; // the own one, until the server shows or tells what has come of it
    bool leaving = false, gone = false, hasLeft = false, news = false, isTimeOver = false;
    std::string actionError;
    engine::Subscription changed, events;
};
