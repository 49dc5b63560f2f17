// The computer of a phone against itself, in the game.
#include "app/launch.h"
#include "app/startup.h"
#include "device/level_scenes.h"
#include "engine/core/scenes.h"
#include "engine/engine.h"
#include "engine/graphics/gpu.h"
#include "match/bot/bot_turn.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/core/match_dice.h"
#include "match/core/match_events.h"
#include "match/core/prototype_ball.h"
#include "match/core/referee.h"
#include "match/results/match_result.h"
#include "tally.h"

#include <filesystem>
#include <unistd.h>

namespace {

constexpr int LongestMatch = 60 * 60 * 60; // frames: an hour

// Where every ball lies, to the bit, and the score.
void AddUp(const GameRebuildBootstrap& match, Tally& tally)
{
    for (const Ref<PrototypeBall>& ball : match.ballBodies) {
        tally.AddUp(ball->Motor.Position.x);
        tally.AddUp(ball->Motor.Position.y);
        tally.AddUp(int(ball->IsOnTable()));
    }
    for (const MatchTurn side : {Sides.player, Sides.opponent}) tally.AddUp(match.books[side].score);
}

void PlayOne(engine::Engine& engine, const Matches& wanted, Tally& tally)
{
    engine::Scenes::Load(PoolLevelSceneUtility::SceneNameForLevel(wanted.level));
    engine.Step();
    const auto match = engine::FindFirst<GameRebuildBootstrap>(true);
    for (const MatchTurn side : {Sides.player, Sides.opponent})
        if (wanted.skill[side] >= 0) match->bot.botStrength[side].skillPercent = wanted.skill[side];
    rules::TableView before;
    rules::ShotRecord stroke;
    match->events.strokeBegan.Always([&] { before = match->referee.Describe(), stroke = {}; });
    match->events.ballsTouched.Always(
        [&](PrototypeBall& a, PrototypeBall& b) { stroke.NoteBallContact(a.BallNumber, b.BallNumber); });
    match->events.ballPotted.Always([&](PrototypeBall& ball, int pocket) { stroke.NotePot({ball.BallNumber, pocket}); });
    int frames = 0;
    bool shotRan = false;
    while (!match->result.IsMatchFinished() && frames++ < LongestMatch) {
        engine.Step();
        if (!std::exchange(shotRan, match->shotInProgress) || shotRan) continue;
        AddUp(*match, tally);
        tally.CountStroke(before, stroke);
    }
    AddUp(*match, tally);
    const bool isOver = match->result.IsMatchFinished();
    tally.CountMatch(match->books, isOver ? std::optional(match->result.matchStatisticsFinalWinner) : std::nullopt,
                     frames / 60.0);
    tally.planning.insert(tally.planning.end(), match->bot.planningMs.begin(), match->bot.planningMs.end());
}

} // namespace

Tally PlayOnPhone(const Matches& wanted)
{
    const std::string folder = std::filesystem::temp_directory_path() / ("bot-matches-" + std::to_string(getpid()));
    Tally tally;
    {
        engine::Options options;
        options.headless = true;
        options.width = 320;
        options.height = 144;
        options.fixedDelta = 1.0 / 60;
        options.assets = FindAssets();
        options.dataFolder = folder;
        options.hooks = StartupHooks();
        options.scenes = PoolLevelSceneUtility::AllScenes();
        engine::Engine engine(options);
        engine::Gpu::draws = false;
        BotTurn::ThinksOnAnotherThread = false;
        BotTurn::PlaysBothSides = true;
        for (int i = 0; i < wanted.count; ++i) {
            if (wanted.seed) MatchDice::FixedSeed = *wanted.seed + uint32_t(i);
            PlayOne(engine, wanted, tally);
        }
    }
    std::filesystem::remove_all(folder);
    return tally;
}
