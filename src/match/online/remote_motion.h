#pragma once

#include "match/core/match_types.h"
#include "match/online/remote_contacts.h"
#include "match/online/remote_motion_buffer.h"

#include <functional>
#include <map>

// Shows the opponent's stroke as his device sees it, a moment later: both see the same table, however differently the
// two may calculate. The cue strikes when the ball moves in the pictures that come. Pockets, sounds and the replay hear
// of it as of a stroke that is simulated here.
class RemoteMotion {
public:
    explicit RemoteMotion(GameRebuildBootstrap& match) : match(match), contacts(match) {}

    // False: the stroke brings no pictures, and this device must find out by itself where the balls go.
    bool Begin(const std::string& table, const std::string& shot, std::function<void()> strike);
    void Add(const std::string& table);
    void Update();
    // The stroke ended like this, so long ago. Called each frame until it is true: nothing is left to show.
    bool Finish(const std::string& table, double secondsAgo);
    void Cancel();
    bool MovesBalls() const { return isActive && !strike; }
    bool IsActive() const { return isActive; }
    // How the shooter's device shows a ball that drops now; none once it is gone there, or when no pictures come.
    const PocketVisual* DropOf(int number) const;

private:
    void Strike(const char* why);
    void TellHowItCame() const;
    void ShowBall(PrototypeBall& ball, const PoolOnlineBallState& a, const PoolOnlineBallState& b, float blend);
    std::optional<PocketVisual> DropIn(const PoolOnlineBallState& ball) const;
    void StrikeAlone();
    void GoOnAlone();
    double LeadForJitter() const;

    GameRebuildBootstrap& match;
    PoolRemoteMotionBufferV124 remoteMotionV124;
    RemoteContacts contacts;
    std::function<void()> strike; // until it has happened
    bool isActive = false;
    std::map<int, PocketVisual> drops; // by ball number
    Vec2 cueBallStart{0, 0};
    double starvedSeconds = 0;
    // How unevenly the pictures come, from which follows how long the first ones wait.
    double v191StartLeadSeconds = PoolRemoteMotionBufferV124::MinimumStartLeadSeconds;
    double beganAt = 0, lastSourceTime = 0, lastAcceptedAt = 0, mostJitter = 0;
    int accepted = 0;
    // After the game has slept, a stroke that ended meanwhile isn't shown any more.
    double lastUpdateAt = -1, wokeAt = -100;
};
