#pragma once

#include "match/core/match_types.h"

#include <memory>
#include <vector>

namespace rules {
struct Ruling;
struct TableView;
} // namespace rules

// What a kind of game decides: `match.discipline->TurnSeconds()` asks the one that is played at this table. What is
// answered here holds for most games; each has a file beside this one, where it answers for itself.
class Discipline {
public:
    explicit Discipline(GameRebuildBootstrap& match) : match(match) {}
    virtual ~Discipline() = default;

    // The rules.
    virtual bool IsOn(const PrototypeBall& ball, MatchTurn side) const = 0; // may be hit first
    virtual bool IsBreak() const = 0;                                       // nobody has struck yet
    virtual void BeginStroke(rules::TableView& table) = 0;                  // tells the judge how things stand
    virtual void CarryOut(const rules::Ruling& ruling) = 0;
    virtual void NotePot(const PrototypeBall&, int /*pocket*/) {}
    virtual bool ComesBack(int ball) const { return ball == 0; } // once it has dropped, or ends the match
    virtual bool PlacesInD() const { return false; }             // a cue ball in hand, not anywhere
    virtual bool BeginsInHand() const { return false; }          // the first stroke does so

    // The turn.
    virtual float TurnSeconds() const;
    virtual void BeginTurn() {}
    virtual void RunOutOfTime(); // the side to play loses its turn, if nothing more

    // A stroke. Mostly this device rolls the balls, and tells the server if there is one.
    virtual bool IsPlayedByServer() const { return false; } // then nothing is rolled or judged here
    virtual void SitDown();                                 // when the table stands
    virtual void Follow();                                  // each frame
    virtual bool UpdateClock();                             // true while the turn goes on and the player may act
    virtual bool MayStrike() const;                         // online
    virtual bool ShowsAim() const;
    virtual float SpeedTimes() const { return 1; } // how much faster the cue ball leaves than usual
    virtual void Strike();                         // as aim, power and spin stand
    virtual bool IsBusy() const { return false; }  // with more than balls that roll here
    virtual bool GiveUp();                         // false: there is nothing to give up

protected:
    GameRebuildBootstrap& match;
};

// One of each kind. `->` leads to the one that the table is for.
class Disciplines {
public:
    explicit Disciplines(GameRebuildBootstrap& match);
    Discipline* operator->() const;

private:
    const GameRebuildBootstrap& match;
    std::vector<std::unique_ptr<Discipline>> all; // in the order of rules::Game
};
