/*
 * Builds the set of callbacks through which the right-hand fan reads and changes the opponent's
 * cue. Three of them ask anew at each call whether an online session runs, so one set serves both
 * ways of playing.
 */
#include "match/fan/opponent_cues.h"

#include "device/doors.h"
#include "match/bot/bot_turn.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/cues/cue_on_table.h"
#include "match/cues/cue_ratings.h"
#include "match/fan/cue_fan.h"
#include "match/online/online_session.h"

CuesOfSide OpponentCues(GameRebuildBootstrap& match)
{
    // It holds the match by reference, so the match must outlive the callbacks.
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
                // Online the press is dropped before it can touch the computer's cue.
                if (isOnline()) return;
                match.cue.botCue.SelectBotCueV593(id);
                // Comes after the selection, so that it works from the new cue.
                match.cueRatings.ResolveSelectedCueStats();
            },
        .followsMouse = !IsPhone()};
}
