/*
 * Lays out the match at a desk as one scrolling page and moves it. Awake builds two canvases: one
 * in window pixels for the ground, the corners and the edge around the game, one in units of 1920
 * x 1080 for the keys and the top players. In Update, Scroll turns pulls, wheel and keys into
 * `wanted` and lets MatchPage::scrolled follow it; then the page, the ground and the players are
 * placed. The scroll position is static and outlives the page, so OnDestroy puts it back to 0.
 */
#include "desk/match/page.h"

#include "desk/coming_soon.h"
#include "desk/home_keys.h"
#include "engine/core/time.h"
#include "engine/graphics/painting.h"
#include "engine/graphics/picture_memory.h"
#include "engine/graphics/screen.h"
#include "engine/gui/controls.h"
#include "engine/input/input.h"
#include "engine/storage/assets.h"
#include "engine/ui/canvas.h"
#include "home/top_players/panel.h"
#include "kit/layers.h"
#include "match/core/frame_pass.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/fan/cue_fan.h"
#include "match/input/shot_input.h"
#include "match/layout/screen_layout.h"
#include "match/presentation/match_page.h"

#include <algorithm>

using engine::Input;

namespace {

constexpr ui::TopLeft KeysAt{528, -54, 864, 42}; // above the frame
// The first two limit `wanted`, in page units; a positive value moves the page up. At Highest the
// keys, 54 above the page, stand 66 - 54 = 12 below the window's top; at Farthest the top players
// reach from 1060 - 560 = 500 down to 981.
constexpr float Highest = -66, Farthest = 560, WheelStep = 235, FollowSeconds = 0.095f, PulledSeconds = 0.045f;
constexpr ui::TopLeft TopPlayersAt{285, 1060, 1350, 481};
constexpr Color Line = Color::Hex(0x5d8caa).WithAlpha(0.9f);
constexpr float LineWidth = 1.6f, Radius = 18, Shadow = 26, ShadowAlpha = 0.5f; // of the frame
constexpr float Density = 2;                                                    // pixels of a picture to a unit

// The frame's line and the shadow around it, to be drawn sliced.
Ref<engine::Sprite> EdgePicture()
{
    // The picture is 94 units or 188 pixels wide and painted around its middle. The arcs have
    // their centres 47 - 26 - 18 = 3 units from the middle on both axes, so a border of 46 holds a
    // whole corner with its shadow, and what gets stretched is straight.
    constexpr float Border = Shadow + Radius + 2;
    constexpr int Size = int(2 * (Border + 1) * Density);
    const auto texture = engine::Paint(Size, Size, [](Vec2 pixel) {
        const Vec2 fromArc = glm::max(glm::abs(pixel / Density) - Vec2(Border + 1 - Shadow - Radius), Vec2(0, 0));
        const float outside = glm::length(fromArc) - Radius;
        const float line =
            engine::Clamp01((outside + LineWidth) * Density + 0.5f) * engine::Clamp01(0.5f - outside * Density);
        // Squared below, so that the shadow thins out softly: 13 units outside, dark is 0.5 and
        // the alpha 0.5 * 0.25 = 0.125.
        const float dark = outside > 0 ? 1 - engine::Clamp01(outside / Shadow) : 0;
        return engine::Lerp(dark > 0 ? engine::Black.WithAlpha(ShadowAlpha * dark * dark) : Line.WithAlpha(0), Line,
                            line);
    });
    texture->SetDensity(Density);
    return engine::Sprite::Create(texture, {.border = {Border, Border, Border, Border}}, "Frame's Edge");
}

// What a round corner at the upper left leaves of its square.
Ref<Texture> CornerPicture()
{
    constexpr int Size = int(Radius * Density);
    return engine::Paint(Size, Size, [](Vec2 pixel) {
        // The circle's centre is the lower right corner of the square, its radius the full 36
        // pixels. The upper left corner, about 51 pixels away, comes out opaque.
        const float away = glm::distance(pixel, Vec2(Size, -Size) / 2.0f) - float(Size);
        return engine::White.WithAlpha(engine::Clamp01(away + 0.5f));
    });
}

} // namespace

void DeskMatchPage::Awake()
{
    BuildGround();
    const auto canvas =
        ui::CreateCanvas("DESK MATCH", ui::Canvas::Scaling::Expand, {1920, 1080}, kit::layer::DeskMatchPage);
    screen = Ref<Object>(&canvas->Owner());
    // Hung from the upper middle of the screen, so that the anchored y set in Update is simply the
    // distance scrolled.
    page = ui::Build(
        screen, {"DESK MATCH PAGE", ui::Empty{}, ui::Exactly{{0.5f, 1}, {0.5f, 1}, {0.5f, 1}, {0, 0}, {1920, 1080}}});
    players =
        ui::Build(page, {"DESK MATCH TOP PLAYERS", ui::Empty{}, TopPlayersAt})->Add<VantrelGlobalTopPlayersDonorV114>();
    players->Owner().Add<ScreenLayout>(ScreenLayout::MatchTopPlayers);
    BuildKeys();
    PlaceGround();
}

void DeskMatchPage::BuildKeys()
{
    keys = ui::Build(page, {"DESK MATCH KEYS", ui::Empty{}, KeysAt});
    HomeKeys{[] { VRXTopBarComingSoonV11::Show("Get FREE Coins"); },
             [this] { return !match.framePass.IsExclusiveGameplayUiOpen(); }}
        .AddTo(keys);
}

void DeskMatchPage::BuildGround()
{
    const auto canvas =
        ui::CreateCanvas("DESK MATCH GROUND", ui::Canvas::Scaling::Pixels, {}, kit::layer::DeskMatchGround);
    // Pull begins only where ui::HitsAt finds nothing, so the ground must not be hit itself.
    canvas->takesTouches = false;
    ground = Ref<Object>(&canvas->Owner());
    const auto picture = engine::Assets::Texture("DeskHome/Ground");
    for (auto& side : sides) {
        side = ui::Build(ground, {"GROUND", ui::Empty{}, ui::TopLeft{}})->Add<ui::RawImage>();
        side->texture = picture;
    }
    // Kept for as long as the page lives, because GroundAt reads single pixels; without them it
    // returns Clear.
    groundPixels = engine::PictureMemory::Hold(*picture);
    static const auto corner = CornerPicture();
    for (auto& piece : corners) {
        piece = ui::Build(ground, {"CORNER", ui::Empty{}, ui::TopLeft{}})->Add<ui::RawImage>();
        piece->texture = corner;
    }
    static const auto line = EdgePicture();
    edge = ui::Build(ground, {"FRAME", ui::Box{}, ui::TopLeft{}});
    edge->Get<ui::Image>()->sprite = line;
    edge->Get<ui::Image>()->type = ui::Image::Type::Sliced;
}

Color DeskMatchPage::GroundAt(Vec2 pixel) const
{
    const Texture& picture = *sides[0]->texture;
    // Window pixels count from the top, the picture's rows from the bottom. In a window 1080 high,
    // y = 270 gives 0.75. The clamp below keeps a place on or beyond the window's edge inside the
    // picture.
    const Vec2 share(pixel.x / float(engine::Screen::Width()), 1 - pixel.y / float(engine::Screen::Height()));
    const auto at = [](float part, int size) { return std::clamp(int(part * float(size)), 0, size - 1); };
    return picture.HasPixels()
               ? engine::FromBytes(picture.At(at(share.x, picture.Width()), at(share.y, picture.Height())))
               : engine::Clear;
}

void DeskMatchPage::PlaceGround()
{
    const Rect game = MatchPage().game;
    const float width = float(engine::Screen::Width()), height = float(engine::Screen::Height());
    const float top = std::max(game.y, 0.0f), foot = std::min(game.y + game.h, height), right = game.x + game.w;
    // Above and below over the full width, then left and right between them, so that no two strips
    // overlap. Top and foot are cut to the window because the game may be scrolled partly out of
    // it.
    const Rect around[] = {{0, 0, width, top},
                           {0, foot, width, height - foot},
                           {0, top, game.x, foot - top},
                           {right, top, width - right, foot - top}};
    for (size_t i = 0; i < sides.size(); ++i) {
        const Rect& r = around[i];
        ui::Put(sides[i]->Owner(), ui::TopLeft{r.x, r.y, r.w, r.h});
        // Each strip shows the part of the picture that lies behind it, so the four look like one
        // picture stretched over the window. A strip from 0 to 108 in a height of 1080 takes the
        // uppermost tenth, from 0.9 on.
        sides[i]->uv = {r.x / width, 1 - (r.y + r.h) / height, r.w / width, r.h / height};
    }
    const float unit = MatchPage::DeskUnit(), round = Radius * unit, shadow = Shadow * unit;
    for (size_t i = 0; i < corners.size(); ++i) {
        const bool isRight = i % 2 == 1, isLower = i > 1;
        const Vec2 at(isRight ? right - round : game.x, isLower ? game.y + game.h - round : game.y);
        ui::Put(corners[i]->Owner(), ui::TopLeft{at.x, at.y, round, round});
        // One picture serves all four corners; a negative width or height of the uv mirrors it.
        corners[i]->uv = {isRight ? 1.0f : 0.0f, isLower ? 1.0f : 0.0f, isRight ? -1.0f : 1.0f, isLower ? -1.0f : 1.0f};
        corners[i]->color = GroundAt(at);
    }
    // The size is in units because the scale below multiplies it, line and shadow included. With a
    // unit of 0.5, a game 800 wide gives 1600 + 52 = 1652, shown as 826: the game and 13 pixels of
    // shadow on both sides.
    ui::Put(*edge,
            ui::TopLeft{game.x - shadow, game.y - shadow, game.w / unit + 2 * Shadow, game.h / unit + 2 * Shadow});
    edge->transform.SetLocalScale(unit);
}

// Beside the frame, in it while nobody here plays, and anywhere with the middle button or two fingers.
bool DeskMatchPage::Pull()
{
    if (const auto touches = Input::Touches(); touches.size() == 2) {
        pulledFrom.reset();
        wanted += (touches[0].delta.y + touches[1].delta.y) / 2 / MatchPage::DeskUnit();
        return true;
    }
    const bool byMiddle = Input::MiddleButtonIsHeld();
    const Vec2 at = byMiddle ? Input::MousePosition() : Input::PointerPosition();
    const bool isTableFree = match.LocalHumanControlledTurnV128() && !match.shotInProgress;
    const bool isAtTable = isTableFree && MatchPage().IsInGame(at);
    // The exchange stands first so that it runs even when the pointer is elsewhere. A pull is
    // dropped just in the frame in which the table becomes free; one that began outside may later
    // cross the frame.
    if (!std::exchange(wasTableFree, isTableFree) && isAtTable) pulledFrom.reset(); // he has pressed early, to strike
    const bool begins =
        byMiddle || (Input::PointerWentDown() && !isAtTable && !gui::IsUnderWindow(at) && ui::HitsAt(at).empty());
    if (!byMiddle && !Input::PointerIsHeld())
        pulledFrom.reset();
    else if (pulledFrom)
        wanted += (at.y - std::exchange(*pulledFrom, at).y) / MatchPage::DeskUnit();
    else if (begins)
        pulledFrom = at;
    return pulledFrom.has_value();
}

// Turning the wheel up comes to rest at the table, before it shows what is above.
void DeskMatchPage::ScrollBy(float way)
{
    // A change of sign means that 0 lies between. From 100, a step of -235 stops at 0; the next
    // one gives a product of 0, passes, and is clamped to Highest in Scroll.
    const bool passesTable = wanted * (wanted + way) < 0;
    wanted = passesTable ? 0 : wanted + way;
}

// Lists and windows over the page have the wheel for themselves.
static bool IsOverList(Vec2 mouse)
{
    const auto hits = ui::HitsAt(mouse);
    const auto list = hits.empty() ? Ref<ui::ScrollView>{} : hits.front()->GetAbove<ui::ScrollView>();
    return gui::IsUnderWindow(mouse) || (list && list->wheelStep > 0);
}

void DeskMatchPage::Scroll()
{
    if (Input::Touches().size() == 2 && match.powerPullArmed && !match.isPullingCue)
        match.shotInput.ResetMobileControlGesturesV191(); // the first of two fingers took the cue
    // While this is false, input is ignored and a pull is forgotten, but the page still travels to
    // `wanted`, so ShowTopPlayers works then too.
    const bool isFree = match.Enabled() && !match.framePass.IsExclusiveGameplayUiOpen() && !CueFan::IsAnyOpen() &&
                        !match.powerPullArmed;
    if (!isFree) pulledFrom.reset();
    const bool isPulled = isFree && Pull();
    if (isFree) {
        using engine::Key;
        constexpr std::pair<Key, float> Steps[] = {{Key::Down, WheelStep}, {Key::Up, -WheelStep}};
        constexpr std::pair<Key, float> Ends[] = {
            {Key::PageDown, Farthest}, {Key::End, Farthest}, {Key::PageUp, Highest}, {Key::Home, 0}};
        if (!IsOverList(Input::MousePosition())) ScrollBy(-Input::Wheel().y * WheelStep);
        const auto wentDown = [](Key key) { return !Input::SomebodyTypes() && Input::WentDown(key); };
        for (const auto& [key, way] : Steps)
            if (wentDown(key)) ScrollBy(way);
        for (const auto& [key, place] : Ends)
            if (wentDown(key)) wanted = place;
    }
    wanted = std::clamp(wanted, Highest, Farthest);
    // Critically damped: quick at first, and never beyond.
    const float step = std::min(engine::Time::UnscaledDelta(), 0.05f),
                pull = 2 / (isPulled ? PulledSeconds : FollowSeconds);
    // The exact solution of the damped spring over one step, so the motion hardly depends on the
    // frame rate. From rest, a frame of 1/60 s with FollowSeconds covers about 5 % of the way. The
    // speed is kept between frames, so a new goal causes no jerk.
    const float decay = std::exp(-pull * step), away = MatchPage::scrolled - wanted,
                push = (speed + pull * away) * step;
    speed = (speed - pull * push) * decay;
    MatchPage::scrolled = wanted + (away + push) * decay;
    if (std::abs(MatchPage::scrolled - wanted) < 0.2f) {
        MatchPage::scrolled = wanted;
        speed = 0;
    }
}

// Sets the goal alone; Scroll takes the page there over the next frames.
void DeskMatchPage::ShowTopPlayers() { wanted = Farthest; }

void DeskMatchPage::Update()
{
    Scroll();
    page->transform.SetAnchoredPosition({0, MatchPage::scrolled});
    keys->SetActive(!match.framePass.IsExclusiveGameplayUiOpen()); // the shop has its balances there
    PlaceGround();
    ui::TopLeft place = TopPlayersAt;
    // Placed anew in each frame, since topPlayers is public and may change meanwhile. Its y counts
    // upwards, a TopLeft's downwards, hence the minus.
    place.x += topPlayers.x;
    place.y -= topPlayers.y;
    ui::Put(players->Owner(), place);
    players->Pose().SetLocalScale(topPlayers.size);
    players->ShowCardsAPage(showsSixPlayers ? 6 : 5);
}

void DeskMatchPage::OnDestroy()
{
    MatchPage::scrolled = 0;
    // Everything built here hangs on one of these two canvases. They may be empty if Awake has not
    // run.
    for (const auto& object : {ground, screen})
        if (object) engine::Destroy(object);
}
