#include "desk/home/rules_page.h"

#include "kit/layers.h"
#include "kit/window.h"
#include "table/rules/levels.h"

#include <string>

namespace {

constexpr const char *Snooker = " - SNOOKER\n\n1) Hit the current Ball-On first.\n"
                                "2) While reds remain: pot a red, then a colour; colours are re-spotted.\n"
                                "3) After the reds are gone, pot the colours in legal order.\n"
                                "4) Fouls award points to the opponent.\n5) The highest score wins the frame.\n"
                                "6) Pull the cue for power; use SHIFT for spin control.",
                     *Pool = " - POOL\n\n1) Aim the cue and line up the shot.\n"
                             "2) Pull the cue to set power, then release to shoot.\n"
                             "3) Use SHIFT to set spin before the shot.\n"
                             "4) Pocket your assigned group legally to keep your turn.\n"
                             "5) Fouls give the opponent an advantage / ball-in-hand for the active rule set.\n"
                             "6) Clear your group, then legally pocket the black ball to win.";

std::string Rotation(int winningBall)
{
    const std::string ball = std::to_string(winningBall);
    return " - " + ball +
           " BALL\n\n1) The cue ball must contact the lowest numbered ball first.\n"
           "2) Any ball may be pocketed after that legal first contact.\n"
           "3) Legally pocketing the " +
           ball +
           "-ball wins the match.\n"
           "4) A foul gives the opponent ball-in-hand.\n"
           "5) Pull the cue for power; use SHIFT for spin.\n"
           "6) Turn resolution happens after the balls stop.";
}

} // namespace

void ShowHowToPlay(int level)
{
    const rules::Game game = rules::OfLevel(level).game;
    const rules::Kind kind = rules::KindOf(game);
    const std::string text = "LEVEL " + std::to_string(level) +
                             (kind.isRotation                ? Rotation(kind.winningBall)
                              : game == rules::Game::Snooker ? Snooker
                                                             : Pool);
    const auto screen = kit::NewScreen("HOW TO PLAY PAGE", kit::layer::DeskHomePage, {1920, 1080});
    kit::BuildWindow(screen, {.title = "HOW TO PLAY", .place = {0, 0, 1180, 680}, .darkness = 0.96f},
                     {{"BODY", ui::Label{text, 38, false, {}, engine::Anchor::UpperLeft}.ShrinksTo(18),
                       ui::Centre{0, -44, 1010, 500}}});
}
