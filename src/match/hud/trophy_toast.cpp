#include "match/hud/trophy_toast.h"

#include "engine/core/time.h"
#include "engine/storage/assets.h"
#include "engine/ui/build.h"
#include "kit/home_audio.h"
#include "kit/window.h"

#include <algorithm>
#include <cmath>

using engine::Time;

namespace {

constexpr int ToastOrder = 32767; // a won game earns trophies when its summary is open already
constexpr float Delay = 3.5f, Duration = 3.5f, FadeIn = 1.5f, FadeOut = 0.25f;
constexpr float Largest = 0.7f;                     // the table must stay in view
constexpr float LargestAbove = 0.48f, AboveY = 420; // between the screen's edge and the figures
constexpr Color Gold = Color::Hex(0xe7bc08);
const std::string Pictures = "vantrelglobal/Texture2D/", Art = "VRXTrophies/Art/";

} // namespace

void TrophyToast::Awake()
{
    const auto made = ui::CreateCanvas("TROPHY TOAST", ui::Canvas::Scaling::Expand, {1250, 1080}, ToastOrder);
    made->takesTouches = false;
    canvas = Ref<Object>(&made->Owner());
    card = kit::Board(canvas, "Toast", {0, 0, 476, 456}, Color::Hex(0xb9913c));
    group = card->Add<ui::CanvasGroup>();
    kit::Board(card, "Panel", {0, 0, 470, 450}, Color::Hex(0x101a28));
    const auto pieces = ui::Build(
        card,
        {{"Art", ui::Picture{}, ui::Centre{0, 88, 208, 244}},
         {"Star", ui::Picture{Pictures + "Level Start"}, ui::Centre{-178, 168, 76, 76}},
         {"Level", ui::Label{std::to_string(level), 27, ui::Bold, Color::Hex(0)}, ui::Centre{-178, 165, 60, 40}},
         {"Name", ui::Label{"", 46, ui::Bold, Gold, engine::Anchor::MiddleCenter, {}, 24}, ui::Centre{0, -70, 430, 56}},
         {"Description", ui::Label{"", 31, false, engine::White, engine::Anchor::MiddleCenter, {}, 18},
          ui::Centre{0, -130, 440, 76}},
         {"Coin", ui::Picture{Pictures + "Coins Symbol"}, ui::Centre{-34, -190, 44, 44}},
         {"Coins", ui::Label{"", 36, ui::Bold, engine::White, engine::Anchor::MiddleLeft},
          ui::Centre{98, -190, 200, 50}}});
    art = pieces[0]->Get<ui::Image>();
    name = pieces[3]->Get<ui::Text>();
    description = pieces[4]->Get<ui::Text>();
    coins = pieces[6]->Get<ui::Text>();
    canvas->SetActive(false);
}

void TrophyToast::OnDestroy()
{
    if (canvas) engine::Destroy(canvas);
}

void TrophyToast::ShowSoon(const VRXTrophyDefV12& trophy)
{
    pending.push_back({Time::Unscaled() + Delay, &trophy});
    engine::Assets::LoadAhead({Art + trophy.Art});
}

void TrophyToast::Show(const VRXTrophyDefV12& trophy)
{
    art->sprite = engine::Assets::Sprite(Art + trophy.Art);
    art->color = art->sprite ? engine::White : engine::Clear;
    name->SetValue(trophy.Id);
    description->SetValue(trophy.Description);
    coins->SetValue(VRXTrophyDataV12::FormatCoins(trophy.Coins));
    shownAt = Time::Unscaled();
    canvas->SetActive(true);
    HomeAudio::PlayHomeSfxV1043("trophy");
}

void TrophyToast::Update()
{
    if (room == Room::None && shownAt < 0) return;
    if (shownAt < 0) {
        if (pending.empty() || Time::Unscaled() < pending.front().showAt) return;
        Show(*pending.front().trophy);
        pending.pop_front();
    }
    const float t = Time::Unscaled() - shownAt;
    if (t >= Duration) {
        shownAt = -1;
        canvas->SetActive(false);
        return;
    }
    group->alpha = (1 - std::exp2(-10 * std::min(t / FadeIn, 1.0f))) * engine::Clamp01((Duration - t) / FadeOut);
    const bool isAbove = room == Room::AboveFigures;
    card->transform.SetLocalScale((isAbove ? LargestAbove : Largest) * t / Duration); // it comes nearer all the time
    card->transform.SetAnchoredPosition({0, isAbove ? AboveY : 0});
}
