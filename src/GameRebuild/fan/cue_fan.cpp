#include "GameRebuild/fan/cue_fan.h"

#include "GameRebuild/fan/wheel_art.h"
#include "GameRebuild/hud/match_audio.h"
#include "GameRebuild/input/control_mode.h"
#include "GameRebuild/input/shot_input.h"
#include "GameRebuild/match/frame_pass.h"
#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "GameRebuild/presentation/match_page.h"
#include "GameRebuild/results/match_result.h"
#include "engine/core/easing.h"
#include "engine/core/time.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/storage/assets.h"
#include "engine/ui/build.h"
#include "shop/product_art.h"
#include "shop/shop_catalog.h"

#include <algorithm>
#include <cmath>

using engine::Input;

namespace {

constexpr int FanOrder = 1500;                     // under names, faces and buttons, which stay bright
constexpr float PivotX = 334, PivotY = 951;        // on the match's page, from the side's edge
constexpr float InsetLeft = 118, InsetRight = 130; // the closed tab then touches the control beside it
constexpr float CueFrom = 98, CueLength = 694, FirstCue = 9, BeyondCues = 16, Forward = 16;
constexpr float Wait = 0.05f, OpenSeconds = 0.35f, CloseSeconds = 0.25f;
constexpr Vec2 TabPlace{30, 387.5f}, TabSize{44, 137};
constexpr float JointLength = 74;
const std::string TabArt = "VRXMatchHudClassicV1/";
constexpr Color Veil = Color::Hex(0x080a0e, 0.52f);

Ref<CueFan> open;

struct Spread {
    size_t upTo;
    float fan, wheel; // degrees
};
constexpr Spread Spreads[] = {
    {2, 16.6f, 18}, {9, 33.2f, 36}, {14, 66.4f, 72}, {24, 78.85f, 85.5f}, {~size_t(0), 83, 90}};
const Spread& SpreadOf(size_t count)
{
    return *std::ranges::find_if(Spreads, [&](const Spread& spread) { return count <= spread.upTo; });
}

Ref<Sprite> PictureOf(const std::string& id)
{
    const ShopProduct* cue = VantrelGlobalShopCatalog::FindCue(id);
    return cue ? shop::PictureOf(*cue) : Ref<Sprite>{};
}

// Hears a press anywhere on the dark table.
struct FanPress final : engine::Component, ui::PointerTarget {
    explicit FanPress(CueFan& fan) : fan(fan) {}
    void PointerDown(const ui::PointerEvent& event) override { fan.PressAt(event.position); }
    CueFan& fan;
};

} // namespace

bool CueFan::IsAnyOpen() { return bool(open); }

void CueFan::Awake()
{
    screen = Ref<Object>(&ui::CreateCanvas(cues.isAtRight ? "CUES SOURCE RIGHT" : "CUES SOURCE LEFT",
                                           ui::Canvas::Scaling::Pixels, {}, FanOrder)
                              ->Owner());
    const std::string side = cues.isAtRight ? " RIGHT V550" : " LEFT V550";
    veil = ui::Build(screen, {"CUES SOURCE DIM RECT - V543", ui::Box{Veil, true}, ui::Fill{}});
    veil->Add<FanPress>(*this);
    veil->Add<ui::CanvasGroup>();
    veil->SetActive(false);
    tabArm = ui::Build(screen, {"CUES SOURCE TAB ARM", ui::Empty{}, ui::TopLeft{}});
    // Drawn for the right side; the left one is its mirror picture with a readable word.
    tab = ui::Build(
        tabArm, {"CUES SOURCE BUTTON" + side,
                 ui::Press{TabArt + "CuesTab", "",
                           [this] {
                               if (state == State::Open) Close();
                               if (state == State::Closed) Open();
                           }},
                 ui::Centre{Side() * TabPlace.x, TabPlace.y, TabSize.x, TabSize.y},
                 {{"CUES SOURCE BUTTON PART 1" + side, ui::Picture{TabArt + "CuesTabPart1"},
                   ui::Centre{JointLength / 2, 0, JointLength, TabSize.y}},
                  {"CUES SOURCE TEXT" + side, ui::Label{"CUES", 32, ui::Bold, Color::Hex(0xf8e8c4)}, ui::Centre{}}}});
    tab->Get<ui::Image>()->type = ui::Image::Type::Simple;
    tab->transform.SetLocalScale({-Side(), 1, 1});
    tab->Child(1)->transform.SetLocalScale({-Side(), 1, 1});
    Turn();
}

void CueFan::OnDestroy()
{
    Input::CloseScreen(this);
    if (screen) engine::Destroy(screen);
}

void CueFan::Open()
{
    if (open || match.framePass.IsExclusiveGameplayUiOpen()) return;
    LayCues();
    if (listed.empty()) return;
    match.audio.PlayVantrelGlobalSfxV1041("CuesWheel", 1, 0.08f);
    open = Ref<CueFan>(this);
    state = State::Opening;
    since = engine::Time::Unscaled();
    veil->SetActive(true);
    Input::OpenScreen(this);
}

// Asked again while it closes, it goes on closing: a window over the table asks in every frame.
void CueFan::Close()
{
    if (state == State::Closed || state == State::Closing) return;
    state = State::Closing;
    since = engine::Time::Unscaled();
}

void CueFan::Finish()
{
    state = State::Closed;
    open = {};
    veil->SetActive(false);
    Input::CloseScreen(this);
}

// At rest it grows out of the control beside it, while there is one; turned out, its word reads outwards.
void CueFan::ShowTab()
{
    const bool rests = state == State::Closed;
    const bool isJoined = rests && match.shotInput.ShotControlsReady() && VRXMobileControlProV122565::Enabled();
    tab->Get<ui::Image>()->sprite = engine::Assets::Sprite(TabArt + (rests ? "CuesTab" : "CuesTabSelected"));
    tab->Child(0)->SetActive(isJoined);
    const auto word = tab->Child(1);
    ui::Put(*word, ui::Centre{isJoined ? 7 * MatchPage().open : 0, 0, 130, 40});
    word->transform.SetLocalRotation(engine::TurnZ(rests ? -Side() * 90 : -90));
}

void CueFan::LayCues()
{
    listed = cues.list();
    shown.clear();
    if (fan) engine::Destroy(fan);
    fan = ui::Build(veil, {"CUES SOURCE PIVOT", ui::Empty{}, ui::TopLeft{}});
    const Spread& spread = SpreadOf(listed.size());
    const auto wheel = ui::Build(fan, {"CUES SOURCE WHEEL", ui::Empty{}, ui::Centre{}})->Add<ui::Shape>();
    fan::DrawWheel(*wheel, -Side() * (spread.fan + BeyondCues));
    for (size_t i = 0; i < listed.size(); ++i)
        AddCue(listed[i], FirstCue + spread.fan * float(i) / float(listed.size()));
    fan::DrawRivet(*ui::Build(fan, {"CUES SOURCE RIVET", ui::Empty{}, ui::Centre{}})->Add<ui::Shape>());
}

// Tips together at the pivot, butts spread: they are what one pays for.
void CueFan::AddCue(const std::string& id, float angle)
{
    const auto arm = ui::Build(fan, {"CUES SOURCE ITEM", ui::Empty{}, ui::Centre{}});
    arm->transform.SetLocalRotation(engine::TurnZ(Side() * angle));
    const auto glow = ui::Build(arm, {"CUE GLOW", ui::Empty{}, ui::Centre{0, CueFrom + CueLength / 2, 0, 0}});
    const auto cue = ui::Build(arm, {"CUE " + id, ui::Box{engine::White, true}, ui::Centre{}});
    cue->transform.SetLocalRotation(engine::TurnZ(180));
    if (cues.dress) cues.dress(*cue, id);
    glow->Add<ui::Shape>();
    shown.push_back({id, angle, cue, glow});
}

// In every frame: some cues live, others are still on their way.
void CueFan::ShowCues()
{
    if (cues.list() != listed) LayCues();
    const std::string inUse = cues.inUse();
    const int forward = cues.followsMouse && state == State::Open ? CueAt(Input::MousePosition()) : -1;
    for (size_t i = 0; i < shown.size(); ++i) {
        const Cue& cue = shown[i];
        const auto picture = PictureOf(cue.id);
        cue.object->SetActive(bool(picture));
        const bool glows = picture && (cue.id == inUse || int(i) == forward);
        cue.glow->SetActive(glows);
        if (glows) fan::DrawGlow(*cue.glow->Get<ui::Shape>(), CueLength, cue.id != inUse);
        if (!picture) continue;
        cue.object->Get<ui::Image>()->sprite = picture;
        const float middle = CueFrom + CueLength / 2 + (int(i) == forward ? Forward : 0);
        ui::Put(*cue.object, ui::Centre{0, middle, CueLength * picture->Size().x / picture->Size().y, CueLength});
        ui::Put(*cue.glow, ui::Centre{0, middle, 0, 0});
    }
}

void CueFan::Turn()
{
    const MatchPage page;
    const engine::Rect at =
        page.Place({cues.isAtRight ? -PivotX : PivotX, PivotY, 0, 0}, cues.isAtRight ? InsetRight : InsetLeft);
    pivot = {at.x, float(engine::Screen::Height()) - at.y};
    for (const auto& arm : {tabArm, fan}) {
        if (!arm) continue;
        ui::Put(*arm, ui::Exactly{{0, 1}, {0, 1}, {0.5f, 0.5f}, {at.x, -at.y}, {0, 0}});
        arm->transform.SetLocalScale(page.scale);
        arm->transform.SetLocalRotation(engine::TurnZ(-Side() * turned));
    }
}

void CueFan::Update()
{
    const bool isCovered = match.framePass.IsExclusiveGameplayUiOpen() || match.result.IsMatchFinished();
    if (state != State::Closed) {
        if (isCovered || Input::TakeBack(this)) Close();
        const float passed = engine::Time::Unscaled() - since - Wait;
        const float share = engine::Clamp01(passed / (state == State::Closing ? CloseSeconds : OpenSeconds));
        const float out = state == State::Open      ? 1
                          : state == State::Closing ? engine::EaseOutCubic(1 - share)
                                                    : engine::EaseOutCubic(share);
        turned = SpreadOf(listed.size()).wheel * out;
        veil->Get<ui::CanvasGroup>()->alpha = out;
        if (share >= 1 && state == State::Closing) Finish();
        if (share >= 1 && state == State::Opening) state = State::Open;
        if (state != State::Closed) ShowCues();
    }
    tab->SetActive(open ? open.Get() == this : !isCovered && !cues.list().empty());
    if (tab->IsActive()) ShowTab();
    Turn();
}

int CueFan::CueAt(Vec2 at) const
{
    const Vec2 from = (at - pivot) / MatchPage().scale;
    const float distance = glm::length(from);
    if (shown.empty() || distance < CueFrom || distance > CueFrom + CueLength + Forward) return -1;
    const float angle = turned - Side() * std::atan2(from.x, from.y) * engine::RadToDeg;
    const auto away = [&](const Cue& cue) { return std::abs(cue.angle - angle); };
    const auto nearest = std::ranges::min_element(shown, {}, away);
    const float reach = std::max(SpreadOf(shown.size()).fan / float(shown.size()) * 0.56f, 1.5f);
    return away(*nearest) <= std::min(reach, 4.0f) ? int(nearest - shown.begin()) : -1;
}

void CueFan::PressAt(Vec2 at)
{
    if (state == State::Closing) return;
    const int cue = CueAt(at);
    if (cue >= 0) cues.choose(shown[size_t(cue)].id);
    Close();
}
