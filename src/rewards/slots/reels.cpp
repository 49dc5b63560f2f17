/*
 * Shows the symbols at rest, and turns each reel as a strip of five reused pictures that scrolls
 * down to the drawn grid. Spin starts one Turn for each reel; Turn works out the distance from the
 * time, and Draw places the pictures for it. `shown` holds what lies at rest: it begins the next
 * strip and is replaced by the grid at the end. Awake has to come first, and one spin must finish
 * before the next, as they share the strips and `shown`.
 */
#include "rewards/slots/reels.h"

#include "engine/core/time.h"
#include "engine/data/text.h"
#include "rewards/slots/glow.h"

#include <random>

using engine::Object;
using engine::Ref;
using engine::Time;

namespace {

constexpr float Speed = 2400, SpeedUpSeconds = 0.25f, BrakeSeconds = 0.6f; // units a second
// Speeding up evenly, a reel averages half of 2400, so 0.25 s cover 300 units. The 360 fits
// SoftBack, whose slope starts at 4: 4 * 360 / 0.6 = 2400, so braking begins without a jerk.
// Change one of these and the others must follow.
constexpr float SpeedUpWay = Speed * SpeedUpSeconds / 2, BrakeWay = 360;
constexpr float RunSeconds = 1, LongerEachReel = 0.2f, StaggerSeconds = 0.25f;
constexpr float SymbolWidth = 250, SymbolHeight = 163, HaloSize = 250;

int AnySymbol()
{
    static std::minstd_rand random{std::random_device{}()};
    return std::uniform_int_distribution<int>(0, RemoteSlotsConfig::SymbolCount - 1)(random);
}

} // namespace

int SlotReels::RowsTurned(int reel, float rowSpacing)
{
    // Whole rows make the strip end on a symbol: the first reel's 2400 + 300 + 360 = 3060 units
    // are 18 rows at a spacing of 170. The minimum of 5 keeps the old symbols and the drawn ones
    // apart.
    const float way = (RunSeconds + LongerEachReel * float(reel)) * Speed + SpeedUpWay + BrakeWay;
    return std::max(int(engine::RoundToEven(way / rowSpacing)), 5);
}

float SlotReels::SoftBack(float u)
{
    const float v = u - 1;
    // The peak, at u = 2/3, is 1 + 1/27: about 13 units too far on a brake way of 360.
    return 1 + v * v + 2 * v * v * v;
}

void SlotReels::Awake()
{
    const Ref<Object> stage(&Owner());
    for (int id = 0; id < RemoteSlotsConfig::SymbolCount; ++id) art[size_t(id)] = SGWSlotArtworkV1::Symbol(machine, id);
    for (int place = 0; place < int(cells.size()); ++place) {
        const engine::Vec2 at = places.Cell(place);
        const auto made = ui::Build(stage, {{"Win Halo", ui::Box{}, ui::Centre{at.x, at.y, HaloSize, HaloSize}},
                                            {"Symbol", ui::Box{}, ui::Centre{at.x, at.y, SymbolWidth, SymbolHeight}}});
        halos[size_t(place)] = made[0]->Get<ui::Image>();
        halos[size_t(place)]->sprite = SoftGlow();
        halos[size_t(place)]->color = engine::Clear;
        cells[size_t(place)] = made[1]->Get<ui::Image>();
        cells[size_t(place)]->sprite = art[size_t(shown[size_t(place)])];
    }
    for (int reel = 0; reel < Reels; ++reel) {
        Strip& strip = strips[size_t(reel)];
        strip.window = ui::Build(
            stage, {"Scroll Window", ui::Empty{},
                    ui::Centre{places.reelX[size_t(reel)], places.windowY, places.windowWidth, places.windowHeight}});
        strip.window->Add<ui::RectMask>();
        for (auto& picture : strip.pictures)
            picture = ui::Build(strip.window, {"Strip", ui::Box{}, ui::Centre{0, 0, SymbolWidth, SymbolHeight}})
                          ->Get<ui::Image>();
        strip.window->SetActive(false);
    }
}

engine::Routine SlotReels::Spin(SlotGrid grid, std::function<void(int reel)> landed)
{
    std::array<engine::RoutineHandle, Reels> turning;
    for (int reel = 0; reel < Reels; ++reel) turning[size_t(reel)] = StartRoutine(Turn(reel, grid, landed));
    // All reels are turning by now; waiting for them one by one ends the spin with the slowest.
    for (engine::RoutineHandle& reel : turning) co_await reel;
}

engine::Routine SlotReels::Turn(int reel, SlotGrid grid, std::function<void(int reel)> landed)
{
    co_await engine::ScaledSeconds(StaggerSeconds * float(reel));
    // From the bottom row of the window upwards: what lies there now, any symbols, and those that were drawn.
    const int rows = RowsTurned(reel, places.rowSpacing);
    std::vector<int> symbols(size_t(rows + StripLength));
    for (int& symbol : symbols) symbol = AnySymbol();
    for (int row = 0; row < Rows; ++row) {
        const auto place = size_t(reel * Rows + row);
        // The grid counts a reel's rows from the top, the strip from the bottom, so row 0 goes to
        // index 2.
        symbols[size_t(Rows - 1 - row)] = shown[place];
        symbols[size_t(rows + Rows - 1 - row)] = grid[place];
    }
    const Strip& strip = strips[size_t(reel)];
    const auto showStrip = [&](bool on) {
        strip.window->SetActive(on);
        for (int row = 0; row < Rows; ++row) cells[size_t(reel * Rows + row)]->SetEnabled(!on);
    };
    // Drawn before it is shown, so the strip starts with the same symbols as the cells it hides.
    Draw(strip, symbols, 0, 0);
    showStrip(true);

    // The cruise absorbs what rounding to whole rows added or took away, so the ways for speeding
    // up and braking keep their lengths.
    const float way = places.rowSpacing * float(rows), cruise = std::max(way - SpeedUpWay - BrakeWay, 0.0f) / Speed;
    const float brakeFrom = SpeedUpWay + cruise * Speed, end = SpeedUpSeconds + cruise + BrakeSeconds;
    bool hasLanded = false;
    for (float t = 0; t < end;) {
        co_await engine::NextFrame();
        t += Time::Delta();
        if (t < SpeedUpSeconds) {
            const float u = t / SpeedUpSeconds;
            Draw(strip, symbols, SpeedUpWay * u * u, Speed * u);
        } else if (t < SpeedUpSeconds + cruise) {
            Draw(strip, symbols, SpeedUpWay + Speed * (t - SpeedUpSeconds), Speed);
        } else {
            const float u = engine::Clamp01((t - SpeedUpSeconds - cruise) / BrakeSeconds);
            Draw(strip, symbols, brakeFrom + (way - brakeFrom) * SoftBack(u), Speed * (1 - u));
            // Here the strip first reaches its resting place, 0.3 s before the end; the rest is
            // settling. A long frame that jumps past the end gives u = 1 and still reports, once.
            if (u >= 0.5f && !std::exchange(hasLanded, true)) landed(reel);
        }
    }
    for (int row = 0; row < Rows; ++row) {
        const auto place = size_t(reel * Rows + row);
        // The cells get their new sprites before they are switched on again, or the old symbols
        // would flash up.
        shown[place] = grid[place];
        cells[place]->sprite = art[size_t(grid[place])];
    }
    showStrip(false);
}

// The faster it runs, the longer its symbols are drawn.
void SlotReels::Draw(const Strip& strip, const std::vector<int>& symbols, float distance, float speed) const
{
    // At distance 400 and spacing 170 this is row 2: the first picture shows it, 230 below the
    // middle, and the other four show the rows above.
    const int lowest = int(distance / places.rowSpacing);
    const float middle = places.middleY - places.windowY;
    for (int i = 0; i < StripLength; ++i) {
        const int row = lowest + i;
        ui::Image& picture = *strip.pictures[size_t(i)];
        picture.Pose().SetAnchoredPosition({0, middle + places.rowSpacing * float(row - 1) - distance});
        picture.Pose().SetLocalScale({1, 1 + 0.1f * engine::Clamp01(speed / Speed), 1});
        picture.sprite = art[size_t(row < int(symbols.size()) ? symbols[size_t(row)] : 0)];
    }
}
