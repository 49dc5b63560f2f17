#include "tournaments/cups/entry_dialogs.h"

#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "lobby/match_card.h"
#include "online/cups/service.h"
#include "online/match/tournament_match.h"
#include "online/online_runtime.h"
#include "tournaments/cups/kinds.h"
#include "tournaments/cups/kit.h"

using namespace cups;
using ui::TopLeft;

namespace {

constexpr float Left = 724, Right = 1494; // of the words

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

} // namespace

void CupEntryDialog::Build()
{
    if (const auto* cup = Service().FindDefinition(definition)) terms = *cup;
    const auto frame = AddFrame("Supplied T confirmation layout", {1545, 763}, 0.72f);
    const auto art = ui::Build(frame, {"Original supplied T artwork", ui::Box{}, ui::Fill{}});
    ShowPlate(*art->Get<ui::Image>(), Art + "CupEntry/T", {61, 122, 1545, 763}, 0);

    const auto cover = ui::Build(frame, {"Cover", ui::Empty{}, TopLeft{24, 112, 636, 616}})->Add<ui::RawImage>();
    cover->texture = engine::Assets::Texture(Art + KindOf(definition).cover);
    cover->uv = {0, 0, 1, 616.0f / 636};

    const auto line = [&](const char* name, const std::string& text, float y, const Color& color = engine::White) {
        return ui::Build(frame, Words(name, text, {Left, y, Right - Left, 76}, 38, color, engine::Anchor::MiddleLeft));
    };
    ui::Build(frame, Words("Entry dialog title", "Entering Cup", {100, 12, 1330, 64}, 42));
    line("Entry tournament", "You are entering the " + TitleOf(terms) + " Cup.", 112, Gold);
    line("Entry fee", "The entry fee is 🪙 " + engine::Grouped(terms.fee.value_or(0)), 204);
    line("Entry matches", "The winner plays " + std::to_string(MatchesToWin(terms.players.value_or(0))) + " matches.",
         296);
    line("Entry duration",
         "The Cup duration is approximately " + std::to_string(terms.minutes.value_or(0)) + " minutes.", 388);
    if (hasChanged) line("Updated entry details", "Cup details changed. Please confirm the updated entry.", 530, Gold);

    const auto button = [&](const char* name, const char* caption, const TopLeft& place, std::function<void()> click) {
        return AddPaintedButton(frame, name, caption, place, 42, std::move(click));
    };
    button("Cancel cup entry", "", {1442, 0, 98, 90}, [] { LegendTournamentUI::CloseDialog(); });
    confirm = button("Confirm cup entry", "Confirm", {890, 632, 343, 75}, [this] { Confirm(); });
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
    const auto frame = AddFrame("Leave tournament overlay V2", {640, 290}, 0.42f);
    const Look look{22, {{0, Color::Hex(0x2c70c6)}, {0.5f, Color::Hex(0x17498f)}, {1, Color::Hex(0x0c2d61)}}, Gold, 3};
    const auto board = AddPanel(frame, "Leave tournament dialog V2", {0, 0, 640, 290}, look);
    const std::string warning = cup && cup->IsWaiting()
                                    ? "Your " + engine::Grouped(cup->fee.value_or(0)) + " C entry will be refunded."
                                    : "Leaving now forfeits your match and entry fee.";
    ui::Build(board, {Words("Leave title", "Leave Tournament?", {30, 22, 580, 52}, 36, Color::Hex(0xffd84f)),
                      {"Leave title line", ui::Box{Gold.WithAlpha(0.5f)}, TopLeft{120, 80, 400, 2}},
                      Words("Original leave warning", warning, {30, 96, 580, 74}, 25)});
    AddButton(board, "Stay in tournament", "STAY", {70, 196, 230, 58}, Blue, 26,
              [] { LegendTournamentUI::CloseDialog(); });
    leave = AddButton(board, "Confirm leave", "LEAVE", {340, 196, 230, 58}, Red, 26, [] {
        LegendTournamentUI::CloseDialog();
        PoolOnlineRuntime::Ensure()->cupMatch.CancelPendingLegendTournamentMatchV160();
        Service().Leave();
    });
}

void CupLeaveDialog::Follow() { leave->Get<ui::Button>()->interactable = !Service().IsBusy(); }
