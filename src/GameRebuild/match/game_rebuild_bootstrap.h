#pragma once

#include "GameRebuild/bot/bot_turn.h"
#include "GameRebuild/cues/cue_on_table.h"
#include "GameRebuild/cues/cue_ratings.h"
#include "GameRebuild/hud/hud_build.h"
#include "GameRebuild/hud/hud_upkeep.h"
#include "GameRebuild/hud/match_audio.h"
#include "GameRebuild/input/aim_line.h"
#include "GameRebuild/input/shot_input.h"
#include "GameRebuild/match/ball_in_hand.h"
#include "GameRebuild/match/black_pocket.h"
#include "GameRebuild/match/eight_ball.h"
#include "GameRebuild/match/frame_pass.h"
#include "GameRebuild/match/life_cycle.h"
#include "GameRebuild/match/match_state.h"
#include "GameRebuild/match/nine_ball.h"
#include "GameRebuild/match/pocketing.h"
#include "GameRebuild/match/prototype_ball.h"
#include "GameRebuild/match/rack.h"
#include "GameRebuild/match/snooker.h"
#include "GameRebuild/match/stroke.h"
#include "GameRebuild/match/table_physics.h"
#include "GameRebuild/match/turn_clock.h"
#include "GameRebuild/online/online_session.h"
#include "GameRebuild/presentation/ball_objects.h"
#include "GameRebuild/presentation/ball_sizes.h"
#include "GameRebuild/presentation/ball_trays.h"
#include "GameRebuild/presentation/match_scene.h"
#include "GameRebuild/presentation/pocket_cover.h"
#include "GameRebuild/presentation/pocket_drop.h"
#include "GameRebuild/results/match_result.h"
#include "GameRebuild/results/match_stats.h"
#include "GameRebuild/results/match_summary.h"
#include "GameRebuild/results/match_trophies.h"

// The match controller. To its callers it is one object; inside, each subject is a room of its own, a base class with
// its own header, fields and folder. Rooms reach each other through `match.`, so one sees where code leaves its room.
class GameRebuildBootstrap final : public engine::Component,
                                   public MatchState,
                                   public LifeCycle,
                                   public FramePass,
                                   public TurnClock,
                                   public Stroke,
                                   public Pocketing,
                                   public Rack,
                                   public EightBall,
                                   public BlackPocket,
                                   public NineBall,
                                   public Snooker,
                                   public BallInHand,
                                   public MatchScene,
                                   public BallSizes,
                                   public BallObjects,
                                   public PocketCover,
                                   public PocketDrop,
                                   public BallTrays,
                                   public ShotInput,
                                   public AimLine,
                                   public BotTurn,
                                   public CueRatings,
                                   public CueOnTable,
                                   public HudBuild,
                                   public HudUpkeep,
                                   public MatchAudio,
                                   public MatchStats,
                                   public MatchTrophies,
                                   public MatchResult,
                                   public MatchSummary,
                                   public OnlineSession {
public:
    GameRebuildBootstrap()
        : MatchState(*this), LifeCycle(*this), FramePass(*this), TurnClock(*this), Stroke(*this), Pocketing(*this),
          Rack(*this), EightBall(*this), BlackPocket(*this), NineBall(*this), Snooker(*this), BallInHand(*this),
          MatchScene(*this), BallSizes(*this), BallObjects(*this), PocketCover(*this), PocketDrop(*this),
          BallTrays(*this), ShotInput(*this), AimLine(*this), BotTurn(*this), CueRatings(*this), CueOnTable(*this),
          HudBuild(*this), HudUpkeep(*this), MatchAudio(*this), MatchStats(*this), MatchTrophies(*this),
          MatchResult(*this), MatchSummary(*this), OnlineSession(*this)
    {
    }

    void Awake() override { CreateMatch(); }
    void Update() override { RunFramePass(); }
    void OnApplicationFocus(bool focused) override
    {
        if (!focused) ResetMobileControlGesturesV191();
    }
};
