#include "tournaments/cups/carom_summary.h"

#include "kit/button.h"
#include "kit/looks.h"
#include "match/results/carom_figures.h"
#include "online/cups/service.h"
#include "tournaments/cups/kit.h"

using namespace cups;
using ui::TopLeft;

void CaromSummaryCard::Build()
{
    const auto frame = AddFrame("Final Match Summary", {1160, 900});
    const auto window = AddWindow(frame, "Summary board", {0, 0, 1160, 900}, "Final Match Summary");
    const LegendTournamentPlayer* winner = cup.FindPlayer(match.winner);
    ui::Build(window,
              Words("Match winner", (winner ? winner->name : "Player") + " wins", {60, 112, 1040, 66}, 46, Gold));
    // Whoever looks at it finds himself at the left.
    const size_t left = match.ids.size() == 2 && match.ids[1] == Service().LocalUid() ? 1 : 0;
    constexpr float RowHeight = 84, Width = 1040;
    for (size_t r = 0; r < CaromFigures.size(); ++r) {
        const std::string number = std::to_string(r);
        const float y = 196 + RowHeight * float(r);
        ui::Build(window,
                  {{"Summary row " + number, ui::Box{kit::looks::Row(int(r))}, TopLeft{60, y, Width, RowHeight}},
                   Words("Summary label " + number, CaromFigures[r].caption, {300, y, 560, RowHeight}, 38)});
        const auto add = [&](const char* name, size_t seat, float x) {
            const auto text =
                ui::Build(window, Words(name + number, CaromFigures[r].value(match.stats[seat], match.scores[seat]),
                                        {x, y, 230, RowHeight}, 40));
            text->Get<ui::Text>()->foreign = true;
        };
        add("Summary left ", left, 64);
        add("Summary right ", 1 - left, 866);
    }
    ui::Build(window, {"Continue",
                       kit::Button(
                           "Continue", [this] { Back(); }, kit::Style::Go, 46),
                       TopLeft{380, 746, 400, 110}});
}
