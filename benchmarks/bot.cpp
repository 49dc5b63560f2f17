#include "figures.h"

#include "table/physics/table_geometry.h"
#include "table/planner/carom.h"
#include "table/planner/planner.h"

#include <algorithm>
#include <chrono>

using namespace bot;

namespace {

// A table in the middle of a game: the cue ball and eleven others, anywhere.
void Scatter(VantrelBotPlannerV23& planner, const physics::VRXTableGeometry& table, std::mt19937& dice)
{
    const float r = table.BallRadiusPx;
    std::uniform_real_distribution<float> x(table.Left + 2 * r, table.Right - 2 * r),
        y(table.Top + 2 * r, table.Bottom - 2 * r);
    planner.Balls.clear();
    while (planner.Balls.size() < 12) {
        const Vec2 p(x(dice), y(dice));
        const auto touches = [&](const PBall& ball) { return physics::Length(ball.P - p) < 2.1f * r; };
        if (std::ranges::any_of(planner.Balls, touches)) continue;
        const int number = int(planner.Balls.size()) + (planner.Balls.size() > 5 ? 3 : 0); // 1 to 5, 9 to 14
        planner.Balls.push_back({int(planner.Balls.size()), number, 0, number == 0 ? 0 : number < 8 ? 1 : 2, p});
    }
}

// The median over many tables of levels 1 to 10.
void Plan(benchmark::State& state)
{
    std::mt19937 dice(7);
    std::vector<double> times;
    for (auto _ : state) {
        times.clear();
        for (int i = 0; i < 100; ++i) {
            const physics::VRXTableGeometry& table = physics::GeometryForLevel(1 + i % 10);
            VantrelBotPlannerV23 planner;
            planner.SetTable(table, table.BallRadiusPx);
            planner.Seed(uint32_t(i));
            planner.AiType = 1;
            planner.BotRank = 45;
            planner.TourLevelV47 = 1 + i % 10;
            Scatter(planner, table, dice);
            const auto began = std::chrono::steady_clock::now();
            benchmark::DoNotOptimize(planner.PlanNormalShot(0));
            times.push_back(std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count());
        }
        std::ranges::nth_element(times, times.begin() + 50);
        state.SetIterationTime(times[50]);
    }
}

// The median over the strokes of a long match: each finds the balls where the one before left them.
void PlanOnCaromTable(benchmark::State& state)
{
    std::vector<double> times;
    for (auto _ : state) {
        times.clear();
        physics::CaromBalls balls = physics::CaromStart;
        for (uint32_t i = 0; i < 60; ++i) {
            const auto began = std::chrono::steady_clock::now();
            const physics::CaromStroke stroke = PlanCarom(balls, 0.8f, i);
            times.push_back(std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count());
            balls = physics::PlayCarom(balls, stroke).pictures.back();
        }
        std::ranges::nth_element(times, times.begin() + 30);
        state.SetIterationTime(times[30]);
    }
}

} // namespace

int main(int argc, char** argv)
{
    benchmark::RegisterBenchmark("bot.plan", Plan)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);
    benchmark::RegisterBenchmark("bot.plan_carom", PlanOnCaromTable)
        ->Unit(benchmark::kMillisecond)
        ->UseManualTime()
        ->Iterations(3);
    return PrintFigures(argc, argv);
}
