// What the golden wheel's page is made of, and where it stands.
#include "engine/storage/assets.h"
#include "kit/button.h"
#include "rewards/coin_flight.h"
#include "rewards/golden_wheel/cue_panel.h"
#include "rewards/golden_wheel/wheel_page.h"
#include "rewards/golden_wheel/wheel_parts.h"
#include "rewards/slots/wallet_counters.h"

using engine::Object;
using engine::Ref;
using wheel::Art;

namespace {

constexpr ui::Centre WholeStage{0, 0, 1250, 1080}, RimPlace{121.5f, -80, 500.4f, 511.4f};

void AddStroke(Object& text)
{
    const auto stroke = text.Add<ui::Shadow>();
    stroke->outline = true;
    stroke->color = {0.286f, 0.431f, 0.773f};
    stroke->offset = {2, -2};
}

} // namespace

void SGWGoldenWheelPage::Awake()
{
    engine::Assets::LoadAhead({Art + "GW_bg", Art + "GW_spinBig", Art + "GW_bgWin"}); // side by side
    const Ref<Object> canvas(&Owner());
    ui::Build(canvas, {"Blocker", ui::Box{{0, 0, 0, 0.96f}, ui::Touchable}, ui::Fill{}});
    const auto stage = ui::Build(canvas, {"Stage", ui::Empty{}, WholeStage});
    const auto made = ui::Build(
        stage, {{"Background", ui::Picture{.path = Art + "GW_bg", .isTarget = true},
                 ui::Centre{-4.9f, -54.9f, 967.4f, 828.6f}},
                {"Title", ui::Label{"GOLDEN WHEEL", 44, ui::Bold}.ShrinksTo(24), ui::Centre{107.9f, 311.7f, 600, 60}},
                {"Line", ui::Picture{Art + "GW_Rounded"}, ui::Centre{121.9f, 255.5f, 648.2f, 15.8f}},
                {"Message", ui::Label{"", 31, ui::Bold}.ShrinksTo(16), ui::Centre{123.5f, 221.2f, 640, 44}},
                {"Close", ui::Press{Art + "gw_close", "", [this] { Hide(); }}, ui::Centre{443.3f, 321, 52, 52}}});
    AddStroke(*made[1]);
    message = made[3]->Get<ui::Text>();
    kit::AddClickSound(*made[4]);

    cue = ui::Build(stage, {"Cue Panel", ui::Empty{}, ui::Fill{}})->Add<WheelCuePanel>();
    wheelGroup = ui::Build(stage, {"Wheel Group", ui::Empty{}, ui::Fill{}});
    prizeGroup = ui::Build(stage, {"Win Group", ui::Empty{}, ui::Fill{}});
    BuildWheel();
    BuildPrize();
    for (size_t i = 0; i < gems.size(); ++i)
        dots[i] = ui::Build(stage, {"Gem Slot", ui::Fitted(Art + "GW_dot"), ui::Centre{0, 0, 36.5f, 38.4f}});
    for (auto& gem : gems) gem = ui::Build(stage, {"Gem", ui::Fitted(Art + "GW_gem"), ui::Centre{0, 0, 43.5f, 39.3f}});
    spin = ui::Build(stage, {"Spin", ui::Press{Art + "GW_btn", "", [this] { OnSpinClicked(); }},
                             ui::Centre{124.6f, -395, 237.9f, 66.7f}});
    BuildSpinButton();
    ui::Build(stage, {"Balances", ui::Empty{}, ui::Fill{}})
        ->Add<SGWSlotsWalletHudV1>(wheel::Counters, SGWSlotsWalletHudV1::Counts::All);
    flights = ui::Build(stage, {"Fly Layer", ui::Empty{}, ui::Fill{}})->Add<CoinFlight>();

    SGWWheelState unknown; // until the server tells
    unknown.spinAmount = 20;
    Apply(unknown);
    ShowGems(0);
}

void SGWGoldenWheelPage::BuildWheel()
{
    wheel = ui::Build(wheelGroup,
                      {{"Wheel Rim", ui::Fitted(Art + "GW_spinBig"), RimPlace},
                       {"Wheel", ui::Fitted(Art + "GW_spin"), ui::Centre{121.5f, -80, 423.9f, 425.2f}},
                       {"Hub", ui::Fitted(Art + "GW_ring2"), ui::Centre{123, -80, 153.8f, 156.5f}},
                       {"Pointer", ui::Fitted(Art + "GW_cross"), wheel::FromLeft(-179.1f, -79.9f, 98.4f, 84.2f)}})[1];
}

void SGWGoldenWheelPage::BuildPrize()
{
    const auto made = ui::Build(
        prizeGroup,
        {{"Win Rim", ui::Fitted(Art + "GW_spinBig"), RimPlace},
         {"Win Panel", ui::Fitted(Art + "GW_bgWin"), RimPlace},
         {"Win Title", ui::Label{"You've just won", 44, ui::Bold}.ShrinksTo(20), ui::Centre{122, 51.2f, 330, 60}},
         {"Win Congrats", ui::Label{"CONGRATULATIONS!", 40, ui::Bold}.ShrinksTo(20), ui::Centre{122, -171.9f, 330, 60}},
         {"Win Picture", ui::Fitted(Art + "GW_gem"), ui::Centre{56.4f, -59.6f, 96, 96}},
         {"Win Amount", ui::Label{"", 98, ui::Bold, {}, engine::Anchor::MiddleLeft}.ShrinksTo(40),
          wheel::FromLeft(121.9f, -65.8f, 200, 110)}});
    for (const int text : {2, 3, 5}) AddStroke(*made[size_t(text)]);
    prizePicture = made[4]->Get<ui::Image>();
    prizeAmount = made[5]->Get<ui::Text>();
    prizeGroup->SetActive(false);
}

void SGWGoldenWheelPage::BuildSpinButton()
{
    const auto made = ui::Build(spin, {{"Spin For", ui::Label{"", 35, ui::Bold}.ShrinksTo(16), ui::Fill{12, 0, 12, 0}},
                                       {"Spin Plain", ui::Label{"SPIN", 38, ui::Bold}, ui::Fill{}}});
    price = made[0]->Get<ui::Text>();
    price->wraps = false;
    freeSpin = made[1]->Get<ui::Text>();
    freeSpin->meaning = "Spin the reels";
    kit::AddClickSound(*spin);
}
