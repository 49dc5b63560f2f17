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
constexpr float Largest = 0.7f; // the table must stay in view
// Between the screen's edge and the figures it is low and wide, and never smaller than its words can be read.
constexpr float AboveY = 424, LeastAbove = 0.86f;
constexpr ui::Centre Tall[] = {{0, 0, 476, 456},    {0, 0, 470, 450},    {0, 96, 208, 244},
                               {-178, 168, 76, 76}, {-178, 165, 60, 40}, {0, -58, 430, 56},
                               {0, -132, 446, 92},  {-34, -200, 40, 40}, {98, -200, 200, 46}},
                     Wide[] = {{0, 0, 790, 186},   {0, 0, 784, 180},   {-306, 0, 144, 168},
                               {-354, 56, 56, 56}, {-354, 54, 50, 32}, {78, 54, 600, 54},
                               {78, 0, 600, 44},   {46, -54, 40, 40},  {178, -54, 200, 46}};
constexpr Color Gold = Color::Hex(0xe7bc08);
const std::string Pictures = "vantrelglobal/Texture2D/", Art = "VRXTrophies/Art/";

} // namespace

void TrophyToast::Awake()
{
    const auto made = ui::CreateCanvas("TROPHY TOAST", ui::Canvas::Scaling::Expand, {1250, 1080}, ToastOrder);
    made->takesTouches = false;
    canvas = Ref<Object>(&made->Owner());
    card = kit::Board(canvas, "Toast", Tall[0], Color::Hex(0xb9913c));
    group = card->Add<ui::CanvasGroup>();
    kit::Board(card, "Panel", Tall[1], Color::Hex(0x101a28));
    using enum engine::Anchor;
    const auto pieces =
        ui::Build(card, {{"Art", ui::Picture{"", {}, true}, Tall[2]},
                         {"Star", ui::Picture{Pictures + "Level Start"}, Tall[3]},
                         {"Level", ui::Label{std::to_string(level), 27, ui::Bold, Color::Hex(0)}, Tall[4]},
                         {"Name", ui::Label{"", 46, ui::Bold, Gold, MiddleCenter, {}, 24}, Tall[5]},
                         {"Description", ui::Label{"", 38, false, engine::White, MiddleCenter, {}, 18}, Tall[6]},
                         {"Coin", ui::Picture{Pictures + "Coins Symbol"}, Tall[7]},
                         {"Coins", ui::Label{"", 36, ui::Bold, engine::White, MiddleLeft}, Tall[8]}});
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
    const auto& places = isAbove ? Wide : Tall;
    ui::Put(*card, places[0]);
    for (size_t i = 1; i < std::size(places); ++i) ui::Put(*card->Child(i - 1), places[i]);
    const float nearer = t / Duration; // all the time
    card->transform.SetLocalScale(isAbove ? engine::Lerp(LeastAbove, 1.0f, nearer) : Largest * nearer);
    card->transform.SetAnchoredPosition({0, isAbove ? AboveY : 0});
}
