/*
 * Slides the page under the table by wheel or finger. Both move targetOffset, which is held
 * between 0 and Farthest, and currentOffset glides after it. Offsets are in page units and are
 * scaled just when the content is placed.
 */
#include "legacy/prototype/lower_page.h"

#include "engine/core/time.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/ui/build.h"
#include "home/top_players/panel.h"

using engine::Input;
using engine::Vec2;

namespace {

constexpr float Scale = 1364 / 1920.0f; // the page counts 1920 units across
// The range of travel is 2800 - 2021.05, about 779 units.
constexpr float ContentHeight = 2800, ViewHeight = 2021.0526f, Farthest = ContentHeight - ViewHeight;
constexpr float UnitsForNotch = 180, SmoothSeconds = 0.1f;
constexpr float StartShare = 0.16f, LockPixels = 14, Steepness = 1.15f;

} // namespace

void PoolGameLowerPage::Awake()
{
    content = ui::Build(&Owner(), {"GAME LOWER PAGE - TOP + CHAT - EDIT ME", ui::Empty{},
                                   ui::TopLeft{0, 0, 1920 * Scale, ContentHeight * Scale}});
    ui::Build(content, {"TOP PLAYERS - VANTREL GLOBAL DONOR V114 - MANUAL", ui::Empty{},
                        ui::TopLeft{60 * Scale, 1550 * Scale, 1800 * Scale, 684 * Scale}})
        ->Add<VantrelGlobalTopPlayersDonorV114>();
}

void PoolGameLowerPage::Update()
{
    targetOffset -= Input::Wheel().y * UnitsForNotch;
    FollowFinger();
    targetOffset = std::clamp(targetOffset, 0.0f, Farthest);
    // The exponent makes the glide independent of the frame rate: at 60 frames a second about 28%
    // of the gap closes in a frame.
    currentOffset +=
        (targetOffset - currentOffset) * (1 - std::exp(-engine::Time::UnscaledDelta() * 2 / SmoothSeconds));
    content->transform.SetAnchoredPosition({0, currentOffset * Scale});
}

void PoolGameLowerPage::FollowFinger()
{
    const auto touches = Input::Touches();
    if (touches.empty()) return scroll.reset();
    const engine::Touch& touch = touches.front();
    const Vec2 at = touch.position;
    // A drag may begin in the lowest 16% of the screen, or anywhere once the page is up. A touch
    // refused here stays refused until the next one begins.
    if (touch.phase == engine::TouchPhase::Began) {
        const bool isLow = at.y <= StartShare * float(engine::Screen::Height());
        scroll = isLow || targetOffset > 2 ? std::optional(Scroll{at, at}) : std::nullopt;
    }
    if (!scroll) return;
    const Vec2 way = glm::abs(at - scroll->start);
    // The drag must be clearly upright before it takes hold: 20 pixels up and 10 across locks it,
    // 20 and 18 does not, since 1.15 * 18 is 20.7. Once locked it stays so.
    scroll->locked = scroll->locked || (way.y >= LockPixels && way.y > Steepness * way.x);
    if (scroll->locked) targetOffset += at.y - scroll->last.y;
    // Kept up to date before the lock as well, so the page doesn't jump by the distance moved
    // until then.
    scroll->last = at;
}
