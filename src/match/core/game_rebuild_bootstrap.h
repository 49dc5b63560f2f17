#pragma once

#include "engine/core/component.h"
#include "match/core/match_state.h"

#include <memory>

class AimLine;
class BallInHand;
class BallObjects;
class BallSizes;
class BallTrays;
class BlackPocket;
class BotTurn;
class ContactSounds;
class CueOnTable;
class CueRatings;
class Disciplines;
class EightBall;
class FramePass;
class HudBuild;
class HudUpkeep;
class LifeCycle;
class MatchAudio;
class MatchResult;
struct MatchDice;
struct MatchEvents;
class MatchScene;
class MatchStats;
class MatchSummary;
class MatchTrophies;
class NineBall;
class OnlineSession;
class PocketCover;
class PocketDrop;
class Pocketing;
class Rack;
class Referee;
class ShotInput;
class Snooker;
class Stroke;
class TurnClock;

// The match controller: the state that many rooms share, and a door to each room. Whoever speaks to a room includes
// that room's header and no other, so a change inside a room stays there.
class GameRebuildBootstrap final : public engine::Component, public MatchState {
    struct Rooms;
    std::unique_ptr<Rooms> rooms;

public:
    GameRebuildBootstrap();
    ~GameRebuildBootstrap() override;

    MatchDice& dice;
    MatchEvents& events;
    LifeCycle& lifeCycle;
    FramePass& framePass;
    TurnClock& clock;
    Stroke& stroke;
    Pocketing& pocketing;
    Referee& referee;
    const Disciplines& discipline; // the kind of game that is played here
    Rack& rack;
    EightBall& eightBall;
    BlackPocket& blackPocket;
    NineBall& nineBall;
    Snooker& snooker;
    BallInHand& ballInHand;
    MatchScene& scene;
    BallSizes& ballSizes;
    BallObjects& balls;
    PocketCover& pocketCover;
    PocketDrop& pocketDrop;
    BallTrays& trays;
    ShotInput& shotInput;
    AimLine& aimLine;
    BotTurn& bot;
    CueRatings& cueRatings;
    CueOnTable& cue;
    HudBuild& hud;
    HudUpkeep& hudUpkeep;
    MatchAudio& audio;
    ContactSounds& contactSounds;
    MatchStats& statistics;
    MatchTrophies& trophyWatch;
    MatchResult& result;
    MatchSummary& summary;
    OnlineSession& online;

    void Awake() override;
    void Update() override;
    void OnApplicationFocus(bool focused) override;
};
