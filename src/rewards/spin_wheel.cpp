#include "rewards/spin_wheel.h"

#include "engine/core/time.h"
#include "engine/storage/assets.h"
#include "kit/button.h"
#include "kit/home_audio.h"
#include "kit/home_layout.h"
#include "kit/looks.h"
#include "kit/rays.h"
#include "kit/window.h"

#include <cmath>

using engine::Color;
using engine::Object;
using engine::Ref;
using View = VRXDailySpinViewV1;

namespace {

constexpr float LightSeconds = 1.2f, BlinkSeconds = 0.2f, RefusalSeconds = 0.5f, Dimmed = 0.55f;
constexpr engine::Color Gold = engine::Color::Hex(0xffd24a);
constexpr float TurnSeconds = 3.2f, DegreesEach = 360.0f / View::SegmentCount;
constexpr float MiddleX = 1200, MiddleY = 118, Radius = 577; // of the wheel, on the sheet
constexpr Color StatusColor = Color::Hex(0xb3d3f1);
const std::string Wheel = "DailySpinOriginal/";

ui::Centre RoundMiddle(float radius) { return {0, 0, 2 * radius, 2 * radius}; }

} // namespace

void View::Awake()
{
    const auto window = kit::BuildWindow(&Owner(), {.name = "VRX Daily Spin window",
                                                    .title = "Daily Spin",
                                                    .place = kit::OnSheet(610, 130, 1181, 838),
                                                    .close = close,
                                                    .darkness = 0.72f,
                                                    .header = 84,
                                                    .letters = 48});
    window->Find("CLOSE Daily Spin")->SetName("Close Daily Spin");
    const auto sheet = ui::Build(
        window, {"Sheet", ui::Empty{}, ui::Centre{-0.5f, 9, 2400, 1080}}); // the window's middle isn't its own
    BuildWheel(sheet);
    const auto made = ui::Build(
        sheet,
        {{"Original upward prize pointer", ui::Fitted(Wheel + "dailySpinPointer"), kit::OnSheet(1150, 633, 100, 117)},
         {"Free Daily Spin",
          kit::Button(
              "Free Spin", [this] { Press(); }, kit::Style::Go, 50),
          kit::OnSheet(985, 794, 430, 96)},
         {"Daily Spin server status", ui::Label{"", 32, ui::Bold, StatusColor}.ShrinksTo(26),
          kit::OnSheet(630, 900, 1140, 56)}});
    button = made[1]->Get<ui::Button>();
    status = made[2]->Get<ui::Text>();
    kit::ShadeLetters(*made[2]);
    window->Find("Close Daily Spin")->MakeLast();
    SetStatus("", false);
}

void View::BuildWheel(Ref<Object> sheet)
{
    constexpr float Top = 217, Height = 747, BodyMiddle = 540 - Top - Height / 2;
    const auto body = ui::Build(sheet, {"VRX Daily Spin body clip", ui::Box{}, kit::OnSheet(615, Top, 1171, Height)});
    kit::CutRound(*body, 21);
    const auto group =
        ui::Build(body, {"VRX Daily Spin wheel group", ui::Empty{},
                         ui::Centre{MiddleX - 1200.5f, 540 - MiddleY - BodyMiddle, 2 * Radius, 2 * Radius}});
    kit::AddLight(group, "Light behind the wheel", RoundMiddle(1.7f * Radius), Color::Hex(0x7cbcff).WithAlpha(0.55f));
    const auto rays = ui::Build(group, {"Rays", ui::Empty{}, RoundMiddle(2 * Radius)})->Add<ui::Shape>();
    rays->isTarget = false;
    kit::AddRays(*rays, 4 * Radius, Color::Hex(0x9ccbff).WithAlpha(0.2f), 36);
    // A small plate's shadow, enlarged: its picture stays small.
    constexpr float Small = 60;
    const auto shadow = ui::Build(group, {"Shadow", ui::Box{}, RoundMiddle(Small)});
    kit::Dress(*shadow, {.radius = Small, .colors = engine::Black, .shadow = {2.5f, 7, 0.8f}});
    shadow->transform.SetLocalScale((Radius - 4) / Small);
    ui::Build(group, {"Original gold outer wheel", ui::Fitted(Wheel + "dailySpinWheelOuter"), ui::Fill{}});
    wheel = ui::Build(group, {"Rotating original sector wheel",
                              ui::Empty{},
                              RoundMiddle(0.91f * Radius),
                              {{"Original 36 sector face", ui::Fitted(Wheel + "dailySpinWheelMiddle"), ui::Fill{}}}});
    // The first prize is straight down, under the pointer; the others follow clockwise.
    for (int i = 0; i < SegmentCount; ++i) {
        const float degrees = -90 - DegreesEach * float(i), turn = degrees * engine::DegToRad;
        const auto at = [turn](float radius, float w, float h) {
            return ui::Centre{radius * std::cos(turn), radius * std::sin(turn), w, h};
        };
        const auto text = ui::Build(wheel, {"Server reward sector " + std::to_string(i),
                                            ui::Label{"", 30, ui::Bold}.ShrinksTo(14), at(354, 180, 50)});
        text->transform.SetLocalRotation(engine::TurnZ(degrees));
        const auto outline = text->Add<ui::Shadow>();
        outline->outline = true;
        outline->color = {0, 0.2f, 0.3f, 0.75f};
        outline->offset = {2, -2};
        labels[size_t(i)] = text->Get<ui::Text>();
        signs[size_t(i)] = ui::Build(wheel, {"Original currency symbol sector " + std::to_string(i),
                                             ui::Box{engine::Clear}, at(472, 53, 53)})
                               ->Get<ui::Image>();
    }
    ui::Build(group,
              {"Original gold centre", ui::Fitted(Wheel + "dailySpinInnerMiddle"), RoundMiddle(0.416f * Radius)});
}

// Who presses too early sees the line below light up, which tells when the next spin comes.
void View::Press()
{
    if (canSpin) return spin();
    refusedAt = engine::Time::Unscaled();
}

void View::SetSectors(const std::vector<Sector>& sectors)
{
    for (size_t i = 0; i < labels.size() && i < sectors.size(); ++i) {
        labels[i]->SetValue(sectors[i].text);
        signs[i]->sprite = engine::Assets::Sprite(Wheel + (sectors[i].isGold ? "text_gSymbol" : "text_cSymbol"));
        signs[i]->color = engine::White;
    }
}

void View::SetStatus(const std::string& text, bool maySpin)
{
    status->SetValue(text);
    button->interactable = !IsTurning();
    if (std::exchange(canSpin, maySpin) != maySpin)
        kit::SetStyle(button->Owner(), maySpin ? kit::Style::Go : kit::Style::Dark);
}

void View::RestAt(int index)
{
    angle = float(index) * DegreesEach;
    wheel->transform.SetLocalRotation(engine::TurnZ(angle));
}

float View::TurnTo(int index, float from)
{
    return from + 5 * 360 + engine::Repeat(float(index) * DegreesEach - from, 360);
}

void View::AnimateToSegment(int index, std::function<void()> whenDone)
{
    from = angle;
    to = TurnTo(index, from);
    won = index;
    turnStart = engine::Time::Unscaled();
    done = std::move(whenDone);
    button->interactable = false;
    HomeAudio::PlayHomeSfxV1043("DailyWheel");
}

// The prize under the pointer blinks in gold while the others step back.
void View::LightPrize() const
{
    const float since = engine::Time::Unscaled() - wonAt;
    if (since > LightSeconds + 0.1f) return;
    const bool isLit = since < LightSeconds, isOn = int(since / BlinkSeconds) % 2 == 0;
    for (size_t i = 0; i < labels.size(); ++i) {
        const bool isPrize = int(i) == won;
        labels[i]->color = isLit && isPrize && isOn ? Gold : engine::White.WithAlpha(isLit && !isPrize ? Dimmed : 1);
        signs[i]->color.a = isLit && !isPrize ? Dimmed : 1;
    }
}

void View::Update()
{
    LightPrize();
    status->color = engine::Time::Unscaled() - refusedAt < RefusalSeconds ? Gold : StatusColor;
    if (!IsTurning()) return;
    const float p = std::min((engine::Time::Unscaled() - turnStart) / TurnSeconds, 1.0f);
    angle = from + (1 - std::pow(1 - p, 4.0f)) * (to - from);
    if (p >= 1) {
        angle = engine::Repeat(to, 360);
        turnStart = -1;
        wonAt = engine::Time::Unscaled();
        HomeAudio::PlayHomeSfxV1043("coinsAdded");
    }
    wheel->transform.SetLocalRotation(engine::TurnZ(angle));
    if (p >= 1 && done) std::exchange(done, nullptr)();
}
