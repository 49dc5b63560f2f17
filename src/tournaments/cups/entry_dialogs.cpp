#include "tournaments/cups/entry_dialogs.h"

#include "engine/data/text.h"
#include "engine/ui/spends.h"
#include "kit/button.h"
#include "kit/looks.h"
#include "online/cups/service.h"
#include "online/match/tournament_match.h"
#include "online/online_runtime.h"
#include "tournaments/cups/kinds.h"
#include "tournaments/cups/kit.h"

#include <algorithm>

using namespace cups;
using ui::TopLeft;

namespace {

constexpr const char *Marked = "#F3D241", *Fee = "#A9A8FA";

std::string In(const char* color, const std::string& words)
{
    return "<color=" + std::string(color) + ">" + words + "</color>";
}

// Who pays must have seen the same.
bool AreSameTerms(const LegendTournamentCup& a, const LegendTournamentCup& b)
{
    return a.fee == b.fee && a.players == b.players && a.minutes == b.minutes && TitleOf(a) == TitleOf(b);
}

int MatchesToWin(int players)
{
    int matches = 0;
    for (; players > 1; players /= 2) ++matches;
    return matches;
}

std::string WhatIsLost(const LegendTournamentCup& cup)
{
    const std::string me = Service().LocalUid();
    if (cup.IsOut(me)) return ""; // nothing more
    if (cup.IsWaiting()) return "Your " + engine::Grouped(cup.fee.value_or(0)) + " C entry will be refunded.";
    const bool isFinalist = !cup.rounds.empty() && std::ranges::count(cup.rounds.back().front().ids, me) > 0;
    return isFinalist && Prizes(cup).second > 0 ? "Leaving now forfeits the final.\nThe second prize is yours."
                                                : "Leaving now forfeits your match and entry fee.";
}

} // namespace

void CupEntryDialog::Build()
{
    if (const auto* cup = Service().FindDefinition(definition)) terms = *cup;
    const auto frame = AddFrame("Supplied T confirmation layout", {1570, 774});
    const auto window = AddWindow(frame, "Original supplied T artwork", {0, 0, 1570, 774}, "Entering Cup");
    const Look rim{.radius = 20, .colors = Color::Hex(0x0c1f45), .rim = kit::looks::Gold, .rimWidth = 4};
    const auto cover = ui::Build(AddPanel(window, "Cover", {28, 118, 630, 630}, rim),
                                 {"Round corners", ui::Box{}, ui::Fill{4, 4, 4, 4}});
    kit::CutRound(*cover, 16);
    ui::Build(cover, {"Picture", ui::Picture{Art + KindOf(definition).cover}, ui::Fill{}});

    AddPanel(window, "Ground of the terms", {686, 118, 856, 480}, kit::looks::Board);
    int lines = 0;
    const auto line = [&](const char* name, const std::string& text) {
        const float y = 182 + 117 * float(lines);
        if (lines++ > 0)
            ui::Build(window,
                      {"Line", ui::Box{Color::Hex(0x8db4ee).WithAlpha(0.22f)}, TopLeft{714, y - 59, 796, 1.6f}});
        const auto words = ui::Build(
            window, Words(name, text, {722, y - 50, 796, 100}, 41, engine::White, engine::Anchor::MiddleLeft));
        kit::ShadeLetters(*words);
    };
    line("Entry tournament", "You are entering the " + In(Marked, TitleOf(terms)) + " Cup.");
    line("Entry fee", "The entry fee is 🪙 " + In(Fee, engine::Grouped(terms.fee.value_or(0))) + ".");
    line("Entry matches",
         "The winner plays " + In(Marked, std::to_string(MatchesToWin(terms.players.value_or(0)))) + " matches.");
    line("Entry duration",
         "The Cup duration is approximately " + In(Marked, std::to_string(terms.minutes.value_or(0))) + " minutes.");
    if (hasChanged)
        ui::Build(window, Words("Updated entry details", "Cup details changed. Please confirm the updated entry.",
                                {686, 601, 856, 40}, 28, Color::Hex(0xf3d241)));

    ui::Build(window, {"Cancel cup entry", kit::Cross(LegendTournamentUI::CloseDialog), TopLeft{1480, 8, 76, 76}});
    confirm = ui::Build(window, {"Confirm cup entry",
                                 kit::Button(
                                     "Confirm", [this] { Confirm(); }, kit::Style::Go, 52),
                                 TopLeft{854, 644, 520, 104}});
    confirm->Add<ui::Spends>();
}

void CupEntryDialog::Follow()
{
    const auto* cup = Service().FindDefinition(definition);
    confirm->Get<ui::Button>()->interactable = cup && !Service().IsBusy() && Service().WhyNoEntry(*cup).empty();
}

void CupEntryDialog::Confirm()
{
    const auto* cup = Service().FindDefinition(definition);
    if (!cup) return;
    const std::string id = definition;
    if (!AreSameTerms(*cup, terms)) return LegendTournamentUI::OpenDialog<CupEntryDialog>(id, true);
    LegendTournamentUI::CloseDialog();
    Service().Join(id);
}

void CupLeaveDialog::Build()
{
    const LegendTournamentCup* cup = Service().Current();
    const auto frame = AddFrame("Leave tournament overlay V2", {1000, 430});
    const auto board = AddWindow(frame, "Leave tournament dialog V2", {0, 0, 1000, 430}, "Leave Tournament?");
    ui::Build(board, Words("Original leave warning", cup ? WhatIsLost(*cup) : "", {50, 120, 900, 140}, 40));
    ui::Build(board, {"Stay in tournament", kit::Button("STAY", LegendTournamentUI::CloseDialog, kit::Style::Plain, 42),
                      TopLeft{110, 286, 360, 96}});
    const auto go = [] {
        LegendTournamentUI::CloseDialog();
        PoolOnlineRuntime::Ensure()->cupMatch.CancelPendingLegendTournamentMatchV160();
        Service().Leave();
    };
    leave = ui::Build(board,
                      {"Confirm leave", kit::Button("LEAVE", go, kit::Style::Danger, 42), TopLeft{530, 286, 360, 96}});
}

void CupLeaveDialog::Follow() { leave->Get<ui::Button>()->interactable = !Service().IsBusy(); }
