#include "match/hud/link_notice.h"

#include "engine/core/time.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/shapes.h"
#include "engine/gui/gui.h"
#include "kit/button.h"
#include "kit/layers.h"
#include "kit/news_strip.h"
#include "kit/window.h"
#include "languages/language_selector.h"
#include "match/core/frame_pass.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/hud/match_cover.h"
#include "match/online/online_session.h"
#include "match/presentation/match_page.h"
#include "match/results/match_result.h"
#include "match/results/match_stats.h"
#include "online/match/online_match.h"
#include "online/match/tournament_match.h"
#include "online/online_runtime.h"
#include "online/session/account_sync.h"
#include "online/session/connection.h"

#include <cmath>

namespace {

constexpr int PlateDepth = -25000;
constexpr Color Ink{0.03f, 0.05f, 0.085f, 0.88f};

std::string Translated(std::string_view text)
{
    return VantrelGlobalLanguageSelectorV172::LocalizeForExternalGui(text);
}

// Dots in a ring; the bright one goes round.
void DrawSpinner(Vec2 middle, float radius)
{
    static const auto dot = engine::RoundedGradient(32, 32, 16, engine::White, engine::White);
    constexpr int Dots = 10;
    for (int i = 0; i < Dots; ++i) {
        const float angle = 2 * engine::Pi * float(i) / Dots, size = radius * 0.38f;
        const float behind = engine::Time::Unscaled() * 1.1f - float(i) / Dots;
        const Vec2 at = middle + Vec2(std::cos(angle), std::sin(angle)) * radius;
        gui::Draw({at.x - size / 2, at.y - size / 2, size, size}, dot->Picture(), {0, 0, 1, 1},
                  engine::White.WithAlpha(0.15f + 0.85f * (1 - (behind - std::floor(behind)))));
    }
}

// At a table whose match begins with the opponent.
bool IsFirstThere()
{
    const OnlineMatch& online = PoolOnlineRuntime::Ensure()->match;
    return online.HasActiveMatch() && !online.matchStarted && !online.IsDecided();
}

} // namespace

bool LinkNotice::BlocksGameplayInput() { return !PoolOnlineRuntime::Ensure()->match.WhyNotResumed().empty(); }

const char* LinkNotice::WhyNothingMoves() const
{
    const OnlineMatch& online = PoolOnlineRuntime::Ensure()->match;
    if (online.IsLinkLost()) return "Reconnecting to server...";
    if (IsFirstThere()) return "Waiting for players…";
    return match.online.IsOpponentSilent() ? "Waiting for opponent…" : nullptr;
}

void LinkNotice::Awake()
{
    kit::NewsStrip::Stand(&Owner(), []() -> std::string {
        const PoolOnlineRuntime& online = *PoolOnlineRuntime::Ensure();
        const auto seconds = int(online.cupMatch.WaitingSecondsLeft());
        // As long as the cover stands, the other one is but a moment late.
        const bool isAlone = IsFirstThere() && !online.match.IsLinkLost() && !MatchCover::IsUp();
        if (!isAlone || !online.match.IsLegendTournamentMatch() || seconds <= 0) return "";
        return "You win in " + MatchStats::FormatMatchStatisticsTime(seconds) + " unless your opponent comes.";
    });
    kit::NewsStrip::Stand(&Owner(), [this]() -> std::string {
        const bool goesOn = match.online.IsOnLastTurn() && !screen && !WhyNothingMoves();
        return goesOn ? "Your opponent has left the match. You win when this turn ends." : "";
    });
}

void LinkNotice::OnGui()
{
    const bool isBelowWindow = match.framePass.IsExclusiveGameplayUiOpen() && !MatchCover::IsUp();
    if (screen || isBelowWindow || gui::Current() != gui::Event::Repaint) return;
    gui::SetDepth(PlateDepth);
    if (const char* why = WhyNothingMoves()) DrawPlate(why);
}

void LinkNotice::DrawPlate(const char* text) const
{
    const float unit = MatchPage().scale;
    const Vec2 middle(float(engine::Screen::Width()) / 2, float(engine::Screen::Height()) / 2);
    const engine::TextStyle style{.size = 34 * unit, .bold = true, .color = engine::White};
    const std::string shown = Translated(text);
    const float width = gui::Measure(shown, style).x, ring = 17 * unit;
    const Rect plate{middle.x - width / 2 - 85 * unit, middle.y - 45 * unit, width + 170 * unit, 90 * unit};
    gui::Rounded(plate, Ink);
    DrawSpinner({plate.x + 52 * unit, middle.y}, ring);
    gui::Label({plate.x + 95 * unit, plate.y, width + 8 * unit, plate.h}, shown, style);
}

void LinkNotice::Update()
{
    const std::string reason = PoolOnlineRuntime::Ensure()->match.WhyNotResumed();
    if (reason == told) return;
    told = reason;
    ui::Vanish(screen);
    if (!reason.empty()) BuildScreen(reason);
}

void LinkNotice::BuildScreen(const std::string& reason)
{
    const bool isSentAway = reason == "SENT_AWAY"; // the match goes on elsewhere
    const bool isLink =
        isSentAway || reason == "CONNECTION_LOST" || reason == "RESULT_SYNC_PENDING" || reason == "MATCH_NOT_RESUMABLE";
    const std::string text = isSentAway ? PoolOnlineRuntime::Ensure()->account.WhySentAway()
                             : isLink   ? "Trying to restore your match.\n"
                                          "If the match has ended, its confirmed result will sync when you reconnect.\n"
                                          "You can return home if the connection is unavailable."
                                        : "No win, loss, coins, Winner points or leaderboard result was awarded.\n"
                                          "Reason: " +
                                            reason;
    const auto leave = [] { // a result that has just come closes this window, too, and is to be seen
        const PoolOnlineRuntime& online = *PoolOnlineRuntime::Ensure();
        const std::string why = online.match.WhyNotResumed();
        // On a new link the table is back in a moment: whoever left now would keep the other one waiting.
        const bool comesBack = why == "CONNECTION_LOST" && online.connection.IsReady();
        if (!why.empty() && !comesBack) MatchResult::ExitFinishedMatchToHome();
    };
    screen = kit::NewScreen("MATCH STANDS STILL", kit::layer::MatchStandsStill);
    kit::BuildWindow(
        screen,
        {.title = isLink ? "CONNECTION LOST" : "MATCH RESULT COULD NOT BE VERIFIED",
         .place = {0, 0, 920, 390},
         .close = leave,
         .hasCross = false},
        {{"WHAT HAPPENS", ui::Label{text, 24, ui::Bold}, ui::Centre{0, 20, 850, 190}},
         {"RETURN HOME", kit::Button("RETURN HOME", leave, kit::Style::Blue), ui::Centre{0, -138, 340, 68}}});
}
