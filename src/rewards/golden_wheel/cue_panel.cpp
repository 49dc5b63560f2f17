#include "rewards/golden_wheel/cue_panel.h"

#include "engine/core/time.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "engine/storage/preferences.h"
#include "rewards/golden_wheel/wheel_parts.h"
#include "shop/cue_animation.h"
#include "shop/remote_art.h"

#include <algorithm>

using engine::Color;
using engine::Ref;
using engine::Vec2;
using wheel::Art;

namespace {

constexpr float Length = 566, Thickness = 96, Tilt = 11.8f, UsualFrameRate = 12;
constexpr Vec2 At{-377, -53}, ShadowOffset{6.2f, -7.8f};
constexpr Color Lit{0.98f, 0.76f, 0.07f}, Unlit{0.1f, 0.14f, 0.32f, 0.9f};

// A setting may name a place where the pictures of all cues lie.
std::string AddressOf(const std::string& image, const std::string& cueId)
{
    if (PoolRemoteCueAssets::IsRemote(image)) return image;
    std::string place(engine::Trim(engine::Preferences::GetString("VRW_CUE_IMAGE_BASE_URL")));
    while (place.ends_with('/')) place.pop_back();
    return place.empty() ? "" : place + "/" + cueId + ".png";
}

} // namespace

void WheelCuePanel::Awake()
{
    const Ref<engine::Object> panel(&Owner());
    const auto made =
        ui::Build(panel, {{"Cue Shadow", ui::Box{}, ui::Centre{}},
                          {"Cue Image", ui::Box{}, ui::Centre{}},
                          {"Cue Name", ui::Label{"", 35, ui::Bold, {}, engine::Anchor::MiddleLeft}.ShrinksTo(18),
                           wheel::FromLeft(-462, 318, 226, 48)},
                          {"Price Coin", ui::Fitted(Art + "gw_coin_gold"), ui::Centre{-445, 274, 34, 34}},
                          {"Price", ui::Label{"", 35, ui::Bold, {}, engine::Anchor::MiddleLeft}.ShrinksTo(20),
                           wheel::FromLeft(-422, 272, 186, 44)},
                          {"Battery Row",
                           ui::Empty{},
                           ui::Fill{},
                           {{"Battery", ui::Fitted(Art + "gw_icon_battery"), ui::Centre{-356, -379, 26, 26}},
                            {"Battery Coin", ui::Fitted(Art + "gw_coin_chip"), ui::Centre{-323, -379, 26, 26}},
                            {"Battery Price", ui::Label{"", 26, ui::Bold, {}, engine::Anchor::MiddleLeft},
                             wheel::FromLeft(-305, -379, 130, 32)}}}});
    shadow = made[0]->Get<ui::Image>();
    picture = made[1]->Get<ui::Image>();
    name = made[2]->Get<ui::Text>();
    priceCoin = made[3];
    price = made[4]->Get<ui::Text>();
    battery = made[5];
    charge = battery->Child(2)->Get<ui::Text>();

    static constexpr const char* Icons[] = {"gw_icon_aim", "gw_icon_power", "gw_icon_spin"};
    static constexpr float Rows[] = {-300, -325.5f, -351.3f};
    for (size_t row = 0; row < ratings.size(); ++row) {
        ui::Build(panel, {"Stat Icon", ui::Fitted(Art + Icons[row]), ui::Centre{-356, Rows[row], 24, 24}});
        for (size_t i = 0; i < ratings[row].size(); ++i)
            ratings[row][i] = ui::Build(panel, {"Stat Seg", ui::Box{Unlit},
                                                wheel::FromLeft(-336.5f + 10.25f * float(i), Rows[row], 8.25f, 15)})
                                  ->Get<ui::Image>();
    }
    Owner().SetActive(false);
}

void WheelCuePanel::Show(const SGWWheelState& state)
{
    cue = state;
    Owner().SetActive(!cue.targetId.empty());
    name->SetValue(cue.targetName);
    priceCoin->SetActive(!cue.targetOwned);
    priceCoin->Get<ui::Image>()->sprite = engine::Assets::Sprite(wheel::CoinOf(cue.targetCurrency));
    price->SetValue(cue.targetOwned ? "OWNED" : engine::Grouped(cue.targetPrice));
    const float left = cue.targetOwned ? -462 : -422; // no coin before a word
    ui::Put(price->Owner(), wheel::FromLeft(left, 272, -236 - left, 44));
    price->color = cue.targetOwned ? Color(0.45f, 0.95f, 0.45f) : engine::White;
    const int values[] = {cue.targetAim, cue.targetPower, cue.targetSpin};
    for (size_t row = 0; row < ratings.size(); ++row)
        for (size_t i = 0; i < ratings[row].size(); ++i) ratings[row][i]->color = int(i) < values[row] ? Lit : Unlit;
    battery->SetActive(cue.targetCharge > 0);
    charge->SetValue(engine::Grouped(cue.targetCharge));
}

Ref<engine::Sprite> WheelCuePanel::Picture() const
{
    if (const auto packaged = VantrelGlobalAtlasAnimator::PictureOfCue(cue.targetId)) return packaged;
    const auto still = PoolRemoteCueAssets::RequestPicture(AddressOf(cue.targetImage, cue.targetId));
    const int count = int(cue.targetFrames.size());
    if (count < 2) return still;
    std::vector<Ref<engine::Sprite>> frames;
    for (const std::string& address : cue.targetFrames) frames.push_back(PoolRemoteCueAssets::RequestPicture(address));
    if (!std::all_of(frames.begin(), frames.end(), [](const auto& frame) { return bool(frame); })) return still;
    const int now = int(engine::Time::Unscaled() * (cue.targetFps > 0 ? cue.targetFps : UsualFrameRate));
    const int there = count - 1;
    return frames[size_t(cue.targetYoyo ? there - std::abs(now % (2 * there) - there) : now % count)];
}

// Whichever way it was drawn, the cue stands nearly upright.
void WheelCuePanel::Update()
{
    const auto now = Picture();
    for (const auto& [image, offset, color] :
         {std::tuple(picture, Vec2(0, 0), engine::White), std::tuple(shadow, ShadowOffset, Color(0, 0, 0, 0.3f))}) {
        image->color = now ? color : engine::Clear;
        if (!now || image->sprite == now) continue;
        const bool lies = now->Pixels().w >= now->Pixels().h;
        image->sprite = now;
        image->keepAspect = true;
        image->Pose().SetAnchoredPosition(At + offset);
        image->Pose().SetSizeDelta(lies ? Vec2(Length, Thickness) : Vec2(Thickness, Length));
        image->Pose().SetLocalRotation(engine::TurnZ(-Tilt - (lies ? 90 : 0)));
    }
}
