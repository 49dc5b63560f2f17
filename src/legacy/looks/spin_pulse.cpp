/*
 * Lays a bright spin ball with a ring of power dots over the one in the match's display. Awake
 * makes the older ball visible and undistorted, since its bounds on the screen tell SpinArea where
 * to draw and where touches count. Update notes whether the player has begun to prepare a shot and
 * when the ball was last touched; OnGui draws from that.
 */
#include "legacy/looks/spin_pulse.h"

#include "device/control_mode.h"
#include "engine/core/time.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/shapes.h"
#include "engine/gui/gui.h"
#include "engine/input/input.h"
#include "engine/storage/assets.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/hud/hud_build.h"
#include "shop/shop_window.h"

using engine::Assets;
using engine::Time;
using Pulse = VRXMobileLevel15NormalSpinPowerPulseV3537;

namespace {

constexpr float BrightSeconds = 0.14f, LeastPower = 0.005f, LeastPixels = 15;
constexpr int GuiDepth = -2500;
constexpr Color Unlit{0.83f, 0.86f, 0.80f, 0.16f};

} // namespace

Color Pulse::TourColor(float power)
{
    static constexpr struct {
        float at;
        Color color;
    } Stops[] = {{0, Color::Hex(0x004a8e)},
                 {0.25f, Color::Hex(0x088088)},
                 {0.5f, Color::Hex(0xffff00)},
                 {1, Color::Hex(0xcd0000)}};
    const float t = engine::Clamp01(power);
    // Stops at 2, so that i + 1 is still a stop at full power. A power of 0.375 gives i = 1 and
    // lies half way between the second and third colours.
    int i = 0;
    while (i < 2 && t > Stops[i + 1].at) ++i;
    return engine::Lerp(Stops[i].color, Stops[i + 1].color, engine::InverseLerp(Stops[i].at, Stops[i + 1].at, t));
}

// Rounds up, so the least power lights a dot.
int Pulse::LitDots(float power) { return int(std::ceil(engine::Clamp01(power) * PointsPerSide)); }

void Pulse::Awake() { ShowOldBall(true); }

void Pulse::OnDestroy()
{
    if (match.hud.spinBall) ShowOldBall(false);
}

void Pulse::ShowOldBall(bool on)
{
    const int layer = on ? 0 : HudBuild::HiddenLayer;
    for (const auto& piece : {match.hud.spinBall, match.hud.spinMarker}) {
        piece->Owner().SetLayerBelow(layer);
        // The strip that it belongs to is stretched to the screen.
        Vec3& stretched = strip[piece == match.hud.spinMarker];
        // Saved when switched on and put back when switched off, so on has to come first. A scale
        // of (1.3, 1, 1) becomes (1, 1, 1) meanwhile.
        if (on) stretched = piece->Pose().LocalScale();
        piece->Pose().SetLocalScale(on ? Vec3(stretched.y, stretched.y, 1) : stretched);
    }
}

bool Pulse::CanPresentSpin() const
{
    return !VRXMobileControlProV122565::Enabled() && !match.shotInProgress && match.currentTurn == MatchTurn::Player;
}

Rect Pulse::SpinArea() const
{
    const engine::Bounds bounds = match.hud.spinBall->Bounds();
    const Vec3 low = match.gameCamera->WorldToScreen(bounds.Min()),
               high = match.gameCamera->WorldToScreen(bounds.Max());
    // The screen counts y from below, the interface from above: on a height of 1000, an upper edge
    // at 300 becomes 700.
    const Rect area{low.x, float(engine::Screen::Height()) - high.y, high.x - low.x, high.y - low.y};
    // An area too small to use comes back empty, which OnGui recognizes by its zero width.
    return area.w > LeastPixels && area.h > LeastPixels ? area : Rect{};
}

void Pulse::Update()
{
    if (!CanPresentSpin()) {
        // Forgotten with each shot or change of turn, so the ball stays away until the next pull,
        // power or touch.
        prepared = false;
        brightUntil = 0;
        return;
    }
    if (match.isPullingCue || match.shotPower > LeastPower) prepared = true;
    const Vec2 at = engine::Input::PointerPosition();
    if (!engine::Input::PointerIsHeld() || !SpinArea().Contains({at.x, float(engine::Screen::Height()) - at.y})) return;
    prepared = true;
    // Renewed in each frame of a touch, so the ball stays bright for 0.14 s after the finger
    // leaves.
    brightUntil = Time::Unscaled() + BrightSeconds;
}

void Pulse::OnGui()
{
    // Asks CanPresentSpin again, because the state may have changed since Update.
    if (gui::Current() != gui::Event::Repaint || !prepared || !CanPresentSpin()) return;
    if (VRXMobileTourShopV3550::IsModalOpen()) return;
    const Rect area = SpinArea();
    if (area.w == 0) return;
    gui::SetDepth(GuiDepth);
    const bool bright = Time::Unscaled() < brightUntil;
    gui::Draw(area, Assets::Texture("VRXMobileControlProV122568/mob_spin"), {0, 0, 1, 1},
              {1, 1, 1, bright ? 0.98f : 0.48f});

    // A ball of 200 pixels gets dots of 8.2; the limits keep them visible on small screens and
    // modest on large ones.
    const float size = std::min(area.w, area.h), dot = std::clamp(0.041f * size, 3.0f, 14.0f);
    const int lit = LitDots(match.shotPower);
    for (int i = 0; i < PointsPerSide; ++i) {
        // Begins at the top and runs clockwise, as y grows downwards here. The ring's radius of
        // 0.565 lies just outside the ball's 0.5.
        const float t = float(i) / (PointsPerSide - 1), angle = 2 * engine::Pi * t - engine::Pi / 2;
        const Vec2 center = area.Center() + Vec2(std::cos(angle), std::sin(angle)) * (0.565f * size);
        // The colour follows the dot's place, not the power, so a lit dot keeps its colour while
        // more light up.
        gui::Rounded({center.x - dot / 2, center.y - dot / 2, dot, dot},
                     i < lit ? TourColor(t).WithAlpha(0.96f) : Unlit, int(dot / 2));
    }
    const float hit = 0.28f * size;
    gui::Draw({area.Center().x - hit / 2, area.Center().y - hit / 2, hit, hit},
              Assets::Texture("vantrelglobal/Texture2D/Red dot"), {0, 0, 1, 1}, {1, 1, 1, bright ? 1 : 0.87f});
}
