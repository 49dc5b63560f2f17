#include "tournaments/cups/carom_summary.h"

#include "online/cups/service.h"
#include "online/match/tournament_match.h"
#include "online/online_runtime.h"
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
const Look Board{22, {{0, Color::Hex(0x2a2e33)}, {1, Color::Hex(0x171b1b)}}, Gold, 3};

} // namespace

void CaromSummaryCard::Build()
{
    const auto frame = AddFrame("Final Match Summary", {620, 500}, 0.86f);
    AddPanel(frame, "Summary board", {0, 0, 620, 500}, Board);
    const LegendTournamentPlayer* winner = cup.FindPlayer(match.winner);
    ui::Build(frame, {Words("Summary title", "Final Match Summary", {70, 14, 480, 46}, 32, Gold),
                      Words("Match winner", (winner ? winner->name : "Player") + " wins", {32, 70, 556, 40}, 26)});
    // Whoever looks at it finds himself at the left.
    const size_t left = match.ids.size() == 2 && match.ids[1] == Service().LocalUid() ? 1 : 0;
    for (size_t r = 0; r < std::size(Rows); ++r) {
        const std::string number = std::to_string(r);
        const float y = 126 + 43 * float(r);
        ui::Build(frame,
                  {{"Summary row " + number, ui::Box{Color::Hex(r % 2 ? 0x171b1b : 0x303332)}, TopLeft{32, y, 556, 43}},
                   Words("Summary label " + number, Rows[r].label, {155, y, 310, 43}, 21)});
        const auto add = [&](const char* name, size_t seat, float x) {
            const auto text = ui::Build(
                frame, Words(name + number, Rows[r].value(match.stats[seat], match.scores[seat]), {x, y, 123, 43}, 21));
            text->Get<ui::Text>()->foreign = true;
        };
        add("Summary left ", left, 32);
        add("Summary right ", 1 - left, 465);
    }
    AddButton(frame, "Continue", "Continue", {195, 418, 230, 58}, Green, 26, [this] { Back(); });
}

void CaromSummaryCard::Back()
{
    LegendTournamentUI::CloseDialog();
    PoolOnlineRuntime::Ensure()->cupMatch.ContinuePendingLegendTournamentMatchV160();
}
