#pragma once

#include "engine/core/component.h"
#include "engine/core/rooms.h"
#include "match/core/match_state.h"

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
class OnlineSession;
class PocketCover;
class PocketDrop;
class Pocketing;
class Rack;
class Referee;
class ShotInput;
class Stroke;
class TurnClock;

// The match controller: the state that many rooms share, and a door to each room. Whoever speaks to a room includes
// that room's header and no other, so a change inside a room stays there. A new room is named twice here, and its
// header included where they are made.
class GameRebuildBootstrap final : public engine::Component, public MatchState {
    engine::Rooms rooms;
    template <class Room>
    Room& Make();

public:
    GameRebuildBootstrap();
    ~GameRebuildBootstrap() override;

    // In the order in which they are made.
    MatchDice& dice = Make<MatchDice>();
    MatchEvents& events = Make<MatchEvents>();
    LifeCycle& lifeCycle = Make<LifeCycle>();
    FramePass& framePass = Make<FramePass>();
    TurnClock& clock = Make<TurnClock>();
    Stroke& stroke = Make<Stroke>();
    Pocketing& pocketing = Make<Pocketing>();
    Referee& referee = Make<Referee>();
    const Disciplines& discipline = Make<Disciplines>(); // the kind of game that is played here
    Rack& rack = Make<Rack>();
    BlackPocket& blackPocket = Make<BlackPocket>();
    BallInHand& ballInHand = Make<BallInHand>();
    MatchScene& scene = Make<MatchScene>();
    BallSizes& ballSizes = Make<BallSizes>();
    BallObjects& balls = Make<BallObjects>();
    PocketCover& pocketCover = Make<PocketCover>();
    PocketDrop& pocketDrop = Make<PocketDrop>();
    BallTrays& trays = Make<BallTrays>();
    ShotInput& shotInput = Make<ShotInput>();
    AimLine& aimLine = Make<AimLine>();
    BotTurn& bot = Make<BotTurn>();
    CueRatings& cueRatings = Make<CueRatings>();
    CueOnTable& cue = Make<CueOnTable>();
    HudBuild& hud = Make<HudBuild>();
    HudUpkeep& hudUpkeep = Make<HudUpkeep>();
    MatchAudio& audio = Make<MatchAudio>();
    ContactSounds& contactSounds = Make<ContactSounds>();
    MatchStats& statistics = Make<MatchStats>();
    MatchTrophies& trophyWatch = Make<MatchTrophies>();
    MatchResult& result = Make<MatchResult>();
    MatchSummary& summary = Make<MatchSummary>();
    OnlineSession& online = Make<OnlineSession>();

    void Awake() override;
    void Update() override;
    void OnApplicationFocus(bool focused) override;
};
