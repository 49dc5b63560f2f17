#include "tournaments/cups/carom_summary.h"

#include "kit/button.h"
#include "kit/looks.h"
#include "online/cups/service.h"
#include "tournaments/cups/kit.h"

#include <cstdio>

using namespace cups;
using ui::TopLeft;

namespace {

using Stats = RariviZavevivaraVtats;

std::string Clock(int64_t ms)
{
    char text[24];
    std::snprintf(text, sizeof text, "%lld:%02lld", static_cast<long long>(ms / 60'000),
                  static_cast<long long>(ms / 1000 % 60));
    return text;
}

struct Row {
    const char* label;
    std::string (*value)(const Stats& stats, int score);
};
const Row Rows[]{
    {"Score", [](const Stats&, int score) { return std::to_string(score); }},
    {"Best score in one shot", [](const Stats& s, int) { return std::to_string(s.maxShot); }},
    {"Accurate shots",
     [](const Stats& s, int) { return std::to_string(s.accurate) + " / " + std::to_string(s.shots); }},
    {"Three-ball shots", [](const Stats& s, int) { return std::to_string(s.triples); }},
    {"Cushion hits", [](const Stats& s, int) { return std::to_string(s.cushions); }},
    {"Time elapsed", [](const Stats& s, int) { return Clock(s.elapsed); }},
};

} // namespace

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
    for (size_t r = 0; r < std::size(Rows); ++r) {
        const std::string number = std::to_string(r);
        const float y = 196 + RowHeight * float(r);
        ui::Build(window,
                  {{"Summary row " + number, ui::Box{kit::looks::Row(int(r))}, TopLeft{60, y, Width, RowHeight}},
                   Words("Summary label " + number, Rows[r].label, {300, y, 560, RowHeight}, 38)});
        const auto add = [&](const char* name, size_t seat, float x) {
            const auto text =
                ui::Build(window, Words(name + number, Rows[r].value(match.stats[seat], match.scores[seat]),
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
