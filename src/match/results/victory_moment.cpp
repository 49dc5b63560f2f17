#include "match/results/victory_moment.h"

#include "avatars/avatar_view.h"
#include "engine/core/easing.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/ui/build.h"
#include "kit/layers.h"
#include "kit/rays.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/hud/status_overlay.h"
#include "match/presentation/pocket_drop.h"
#include "match/results/player_card.h"

using engine::Time;

namespace {

constexpr float LongestFall = 2, Seconds = 0.9f, DimSeconds = 0.15f, Dimmed = 0.55f;
constexpr float GrowFrom = 0.1f, GrowSeconds = 0.35f, Grown = 1.35f, RaysRadius = 620, RaysTurn = 20;
constexpr Color Gold = Color::Hex(0xffd24a), Grey{0.13f, 0.14f, 0.16f, 0.62f};

} // namespace

void VictoryMoment::Awake()
{
    beganAt = madeAt = Time::Unscaled();
    const auto made = ui::CreateCanvas("VICTORY MOMENT", ui::Canvas::Scaling::Expand,
                                       VRXMobileLevel15ClassicStatusV357::Design, kit::layer::VictoryMoment);
    canvas = Ref<Object>(&made->Owner());
    dimmer = ui::Build(canvas, {"Dimmer", ui::Box{{0, 0, 0, 0}, ui::Touchable}, ui::Fill{}})->Get<ui::Image>();
    const Vec2 design = VRXMobileLevel15ClassicStatusV357::Design;
    const auto root = ui::Build(canvas, {"Faces", ui::Empty{}, ui::Centre{0, 0, design.x, design.y}});
    // Two people at one device both see the winner; at a device of one's own, oneself.
    BuildFace(match.LocalFriendTwoPlayerActiveV128() ? winner : MatchTurn::Player, root);
}

void VictoryMoment::BuildFace(MatchTurn side, const Ref<Object>& root)
{
    const ui::TopLeft place = VRXMobileLevel15ClassicStatusV357::FacePlace(side);
    const bool won = side == winner;
    const Vec2 half = VRXMobileLevel15ClassicStatusV357::Design / 2.0f;
    const ui::Centre middle{place.x + place.w / 2 - half.x, half.y - place.y - place.h / 2, place.w, place.h};
    if (won) {
        rays = ui::Build(root, {"Rays", ui::Empty{}, middle});
        const auto beams = rays->Add<ui::Shape>();
        beams->isTarget = false;
        kit::AddRays(*beams, RaysRadius, Gold);
        rays->Add<ui::CanvasGroup>()->alpha = 0;
    }
    const char* ground = side == MatchTurn::Player ? "VRXMobileClassicStatusV357/avatarBackground_blue"
                                                   : "VRXMobileClassicStatusV357/avatarBackground_yellow";
    face = ui::Build(root, {"Face", ui::Picture{ground}, middle, {{"Avatar", ui::Picture{}, ui::Fill{}}}});
    face->Add<ui::ShapeMask>();
    const bool isOwn = side == MatchTurn::Player || match.LocalFriendTwoPlayerActiveV128();
    (isOwn ? PoolAvatarHudView::TryAttach : PoolAvatarHudView::TryAttachOpponent)(face->Child(0));
    if (!won) ui::Build(face, {"Grey", ui::Box{Grey}, ui::Fill{}});
}

void VictoryMoment::Update()
{
    // A report may be being written there, and everybody wants to see the last ball go down.
    const bool falls = match.pocketDrop.IsAnyBallFalling() && Time::Unscaled() - madeAt < LongestFall;
    const bool mustWait = match.playerCard->IsOpen() || falls;
    if (mustWait) beganAt = Time::Unscaled();
    canvas->SetActive(!mustWait);
    const float t = Time::Unscaled() - beganAt;
    if (t >= Seconds || (canvas->IsActive() && engine::Input::PointerWentDown())) {
        const auto next = std::move(then);
        engine::Destroy(Ref<VictoryMoment>(this));
        return next();
    }
    dimmer->color.a = Dimmed * engine::Clamp01(t / DimSeconds);
    const float grown = engine::EaseOutBack((t - GrowFrom) / GrowSeconds);
    face->transform.SetLocalScale(1 + (Grown - 1) * grown);
    // Its upper edge stays on the screen.
    const float height = face->transform.LocalRect().h;
    const float top = VRXMobileLevel15ClassicStatusV357::Design.y / 2;
    const Vec2 at = {face->transform.AnchoredPosition().x, top - height / 2 * face->transform.LocalScale().y};
    face->transform.SetAnchoredPosition(at);
    if (!rays) return;
    rays->transform.SetAnchoredPosition(at);
    rays->Get<ui::CanvasGroup>()->alpha = engine::Clamp01((t - GrowFrom) / GrowSeconds);
    rays->transform.SetLocalRotation(engine::TurnZ(-RaysTurn * t));
}

void VictoryMoment::OnDestroy()
{
    if (canvas) engine::Destroy(canvas);
}
