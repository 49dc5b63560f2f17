#include "GameRebuild/fan/opponent_cues.h"

#include "GameRebuild/bot/bot_turn.h"
#include "GameRebuild/cues/cue_on_table.h"
#include "GameRebuild/cues/cue_ratings.h"
#include "GameRebuild/fan/cue_fan.h"
#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "GameRebuild/online/online_session.h"
#include "app/doors.h"

CuesOfSide OpponentCues(GameRebuildBootstrap& match)
{
    const auto isOnline = [&match] { return match.online.OnlineGameplaySessionActiveV1(); };
    return {
        .isAtRight = true,
        .list = [&match, isOnline]() -> std::vector<std::string> {
            if (isOnline()) return match.online.OpponentCues();
            // Two friends at one device play with the same cue.
            if (!match.bot.playedByComputer[MatchTurn::Opponent]) return {};
            return match.cue.botCue.Owned();
        },
        .inUse = [&match, isOnline] { return isOnline() ? match.online.OpponentCue() : match.cue.botCue.Current(); },
        .choose =
            [&match, isOnline](const std::string& id) {
                if (isOnline()) return;
                match.cue.botCue.SelectBotCueV593(id);
                match.cueRatings.ResolveSelectedCueStats();
            },
        .followsMouse = !IsPhone()};
}
