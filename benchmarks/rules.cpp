#include "figures.h"

#include "table/rules/judge.h"

#include <random>

using namespace rules;

namespace {

// Shots as matches of all three games have them.
void Judging(benchmark::State& state)
{
    std::mt19937 dice(7);
    std::vector<std::pair<ShotRecord, TableView>> shots;
    for (int i = 0; i < 300; ++i) {
        const Game game = Game(i % 3);
        const auto ball = [&] { return int(dice() % 9) + 1 + (game == Game::Snooker ? 100 * int(1 + dice() % 2) : 0); };
        ShotRecord shot{.firstContact = ball(), .cueBallPotted = dice() % 8 == 0, .cushionAfterContact = true};
        for (size_t potted = dice() % 4; potted > 0; --potted) shot.potted.push_back({ball(), int(dice() % 6)});
        for (size_t moved = dice() % 6; moved > 0; --moved) shot.ballsAtCushions.insert(ball());
        shots.push_back({shot, {.game = game, .on = SnookerTarget(dice() % 8)}});
    }
    size_t next = 0;
    for (auto _ : state) {
        const auto& [shot, table] = shots[next++ % shots.size()];
        benchmark::DoNotOptimize(Judge(shot, table));
    }
}

} // namespace

int main(int argc, char** argv)
{
    benchmark::RegisterBenchmark("rules.judge", Judging)->Unit(benchmark::kMillisecond);
    return PrintFigures(argc, argv);
}
