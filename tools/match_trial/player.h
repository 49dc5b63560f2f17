#pragma once

#include "game/touch_player.h"
#include "words.h"

#include <optional>

class PoolOnlineRuntime;

// Inside one of the two games: somebody signs in, looks for a match, plays it by touch and goes home. He tells the
// trial what he sees, and at each moment that counts he waits for its word.
class Player {
public:
    explicit Player(Order order);
    void Live(); // until the trial ends him

private:
    void Enter();
    void Frame();
    void Frames(double seconds);
    bool Until(const char* what, double seconds, const std::function<bool()>& holds);
    void Tap(const std::string& name);
    void Press(const std::string& name);
    bool PressIfThere(const char* key);

    void Tell(Word word) const;
    Wish Hear() const;
    void Reach(const std::string& moment);
    void Sleep();

    void Watch();
    void WatchStroke(const GameRebuildBootstrap& match);
    void WatchTable(const GameRebuildBootstrap& match);
    void WatchNotice(const GameRebuildBootstrap& match);
    void WatchResult(const GameRebuildBootstrap& match);
    void LookAround(); // at home
    bool SeesToRematch();
    static bool CanPress(const char* name);
    int WinnerOnCard() const;
    bool IsSentHome();
    void TakeTurn(GameRebuildBootstrap& match);

    const Order order;
    std::unique_ptr<engine::Engine> engine;
    std::optional<Wish> heardAsleep; // it counts when he wakes up
    std::string matchId;
    int seat = 0;
    bool hasOpened = false, hasClaimed = false, hasEnded = false; // the table, a result, the match
    bool asksAgain = false;                                       // for a rematch, as the trial wishes
    bool wasRolling = false, isOwnStroke = false, hasFallen = false, comesBack = false;
    int rollingFrames = 0, quietFrames = 0, abandonedFrames = 0, homeFrames = 0;
    std::string table; // as last told
    std::string reads; // why he can't play
    double tellsNoticeAt = 0;
    std::optional<double> finishedAt;
};
