/*
 * Covers the game once the player has looked away and takes input until a tap ends it. The
 * window's events set isAway, and Update copies it to isUp, which the drawing and the rest of the
 * match go by. Both isUp and the shift of the view are shared by the whole program and outlive the
 * component, so OnDestroy resets them.
 */
#include "match/hud/continue_cover.h"

#include "device/doors.h"
#include "engine/core/frame.h"
#include "engine/core/per_run.h"
#include "engine/core/time.h"
#include "engine/graphics/screen.h"
#include "engine/gui/gui.h"
#include "engine/storage/assets.h"
#include "languages/language_selector.h"

#include <algorithm>
#include <cmath>
#include <random>

namespace {

constexpr int InFrontOfAll = -32767;
constexpr float PulseSpeed = 3; // radians a second
bool isUp = false;
float viewShift = 0;
const engine::PerRun run(isUp, viewShift);

float NextShift()
{
    static std::minstd_rand random{std::random_device{}()};
    return std::uniform_real_distribution(0.02f, 0.04f)(random);
}

} // namespace

bool ClickToContinueOverlayView::BlocksGameplayInput() { return isUp; }
float ClickToContinueOverlayView::ViewShift() { return viewShift; }

void ClickToContinueOverlayView::NoteAttention(bool isHere)
{
    // Coming back doesn't lift a cover that is up; the tap does. A return before Update has put it
    // up cancels it.
    if (!isHere || !isUp) isAway = !isHere;
}

// She may have left while an opponent was looked for.
void ClickToContinueOverlayView::Awake() { NoteAttention(engine::World::IsInFront()); }

void ClickToContinueOverlayView::Update()
{
    // Must come before isUp is set, so that it runs once per cover. The sign flips each time; from
    // 0 the first shift is down, because -0 counts as negative.
    if (isAway && !isUp && !IsPhone()) viewShift = std::copysign(NextShift(), -viewShift);
    // After the tap isUp holds until this runs again, so input stays blocked for the rest of that
    // frame.
    isUp = isAway;
}

void ClickToContinueOverlayView::OnDestroy()
{
    isUp = false;
    viewShift = 0;
}

void ClickToContinueOverlayView::OnGui()
{
    gui::SetDepth(InFrontOfAll);
    if (!isUp) return;
    // Presses and moves are swallowed too, but lifting is what ends the cover.
    if (gui::Current() != gui::Event::Repaint) {
        if (gui::Current() == gui::Event::Up) isAway = false;
        return gui::Use();
    }
    const float width = float(engine::Screen::Width()), height = float(engine::Screen::Height());
    const float unit = std::min(width / 1920, height / 1080);
    gui::Fill({0, 0, width, height}, engine::Color::Hex(0));
    const auto mascot = engine::Assets::Texture("RoyalPass/rp_art_9_click_mascot");
    const Vec2 middle(width / 2, height / 2);
    if (mascot) gui::DrawFitted({middle.x - 840 * unit, middle.y - 380 * unit, 535 * unit, 760 * unit}, mascot);
    engine::TextStyle style;
    style.size = 56 * unit;
    style.bold = true;
    // Between 0 and 1, once in about 2.1 seconds, for an alpha from 0.45 to 1.
    const float wave = (std::sin(engine::Time::Unscaled() * PulseSpeed) + 1) / 2;
    style.color = engine::White.WithAlpha(0.45f + 0.55f * wave);
    gui::Label({middle.x - 30 * unit, middle.y - 80 * unit, 900 * unit, 160 * unit},
               VantrelGlobalLanguageSelectorV172::LocalizeForExternalGui("Click anywhere to continue playing"), style);
}
