#include "match/hud/trophy_toast.h"

#include "engine/core/time.h"
#include "engine/storage/assets.h"
#include "kit/home_audio.h"
#include "kit/layers.h"
#include "kit/window.h"

#include <algorithm>
#include <cmath>

using engine::Time;

namespace {

constexpr float Delay = 3.5f, Duration = 3.5f, FadeIn = 1.5f, FadeOut = 0.25f;
constexpr float Largest = 0.7f; // the table must stay in view
// Between the screen's edge and the figures it is low and wide, and never smaller than its words can be read.
constexpr float AboveY = 424, LeastAbove = 0.86f;
constexpr Color Gold = Color::Hex(0xe7bc08);
const std::string Pictures = "vantrelglobal/Texture2D/", Art = "VRXTrophies/Art/";

} // namespace

void TrophyToast::Awake()
{
    const auto made =
        ui::CreateCanvas("TROPHY TOAST", ui::Canvas::Scaling::Expand, {1250, 1080}, kit::layer::TrophyToast);
    made->takesTouches = false;
    canvas = Ref<Object>(&made->Owner());
    const auto keep = [this](Ref<Object> piece, const ui::Centre& tall, const ui::Centre& wide) {
        pieces.push_back({piece, tall, wide});
        return piece;
    };
    const auto add = [&](const char* name, const ui::Content& what, const ui::Centre& tall, const ui::Centre& wide) {
        return keep(ui::Build(card, {name, what, tall}), tall, wide);
    };
    using enum engine::Anchor;
    constexpr ui::Centre Rim{0, 0, 476, 456}, Panel{0, 0, 470, 450};
    card = keep(kit::Board(canvas, "Toast", Rim, Color::Hex(0xb9913c)), Rim, {0, 0, 790, 186});
    group = card->Add<ui::CanvasGroup>();
    keep(kit::Board(card, "Panel", Panel, Color::Hex(0x101a28)), Panel, {0, 0, 784, 180});
    art = add("Art", ui::Fitted(""), {0, 96, 208, 244}, {-306, 0, 144, 168})->Get<ui::Image>();
    add("Star", ui::Picture{Pictures + "Level Start"}, {-178, 168, 76, 76}, {-354, 56, 56, 56});
    add("Level", ui::Label{std::to_string(level), 27, ui::Bold, Color::Hex(0)}, {-178, 165, 60, 40},
        {-354, 54, 50, 32});
    name =
        add("Name", ui::Label{"", 46, ui::Bold, Gold, MiddleCenter}.ShrinksTo(24), {0, -58, 430, 56}, {78, 54, 600, 54})
            ->Get<ui::Text>();
    description = add("Description", ui::Label{"", 38, false, engine::White, MiddleCenter}.ShrinksTo(18),
                      {0, -132, 446, 92}, {78, 0, 600, 44})
                      ->Get<ui::Text>();
    add("Coin", ui::Picture{Pictures + "Coins Symbol"}, {-34, -200, 40, 40}, {46, -54, 40, 40});
    coins =
        add("Coins", ui::Label{"", 36, ui::Bold, engine::White, MiddleLeft}, {98, -200, 200, 46}, {178, -54, 200, 46})
            ->Get<ui::Text>();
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
    for (const Piece& piece : pieces) ui::Put(*piece.object, isAbove ? piece.wide : piece.tall);
    const float nearer = t / Duration; // all the time
    card->transform.SetLocalScale(isAbove ? engine::Lerp(LeastAbove, 1.0f, nearer) : Largest * nearer);
    card->transform.SetAnchoredPosition({0, isAbove ? AboveY : 0});
}
