#include "figures.h"

#include "table/physics/formulas.h"
#include "table/physics/racks.h"
#include "table/physics/simulation.h"
#include "table/physics/table_world.h"

#include <cstdlib>
#include <new>

using namespace physics;

namespace {

long allocations = 0; // by the whole program

} // namespace

void* operator new(size_t size)
{
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace {

class TakePottedBalls : public BallEvents {
public:
    void HandlePocketedBall(int ball, int) override { simulation->Motors[ball]->Simulated = false; }
    void HandleBallCollision(int, int, Vec2) override {}
    void HandleBallSurfaceCollision(int, Vec2) override {}

    BallSimulation* simulation = nullptr;
};

// A full break at full power, from the stroke until all sixteen balls stand, on the 8-ball tables in turn.
void Break(benchmark::State& state)
{
    struct Table {
        VRXTableWorld world;
        std::vector<VantrelGlobalBallMotor> balls;
    };
    std::vector<Table> tables;
    for (int level : {1, 3, 5, 7, 9, 13}) {
        Table& table = tables.emplace_back(VRXTableWorld(GeometryForLevel(level), PlainTable::ToWorld));
        for (const RackedBall& ball : RackLevel(level, "break")) {
            VantrelGlobalBallMotor& motor = table.balls.emplace_back();
            motor.BallNumber = ball.Number;
            motor.Position = PlainTable::ToWorld(ball.Pixel);
        }
        table.balls[0].Velocity = VantrelGlobalPhysics::BuildShotVelocity(
            table.balls[1].Position - table.balls[0].Position, 1.2f, 1, PlainTable::PixelWorld);
    }
    TakePottedBalls events;
    BallSimulation simulation(events);
    events.simulation = &simulation;
    std::vector<VantrelGlobalBallMotor> balls(16);
    for (VantrelGlobalBallMotor& ball : balls) simulation.Motors.push_back(&ball);
    size_t next = 0;
    long before = allocations;
    for (auto _ : state) {
        const Table& table = tables[next++ % tables.size()];
        std::ranges::copy(table.balls, balls.begin());
        simulation.SetTable(&table.world, PlainTable::PixelWorld,
                            table.world.Geometry.BallRadiusPx * PlainTable::PixelWorld);
        while (simulation.IsMoving()) simulation.SimulateSourceTick();
    }
    state.counters["allocations"] = double(allocations - before);
}

} // namespace

int main(int argc, char** argv)
{
    benchmark::RegisterBenchmark("physics.break", Break)->Unit(benchmark::kMillisecond);
    return PrintFigures(argc, argv);
}
