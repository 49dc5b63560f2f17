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
    virtual void NoteRemoteStroke(const PerSide<int>& /*scoreBefore*/) {}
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

    // What is seen of it.
    virtual const char* Name() const { return "POOL"; }      // in the log
    virtual int ScoreOf(MatchTurn side) const;               // between the players' names
    virtual Ref<Sprite> PlateBall(MatchTurn side) const = 0; // beside a name, under the score
    struct Prize {
        int64_t winners = 0, coins = 0;
    };
    virtual Prize ToWin() const;
    virtual bool HasTrays() const { return true; }           // for potted balls; else points count
    virtual bool HintsBallsOn() const { return true; }       // by rings around them
    virtual int WinningBall() const { return 0; }            // 0: no single one
    virtual bool IsLostByFouls() const { return false; }     // once the match is over
    virtual bool ListsPots() const { return false; }         // the summary does, by value, and the points that are left
    virtual bool SharesMovedStarts() const { return false; } // where an author moved the balls, all devices have them
    virtual Vec2 TableScale(Vec2 usual) const { return usual; }
    virtual void AddPieces() {} // what no other kind of table has
    virtual void DressBall(PrototypeBall& ball) const;
    struct Arrows {
        float cueLength = 1, cueWidth = 1, target = 1; // to the usual ones
    };
    virtual Arrows AimArrows(bool isBestCue) const;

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
