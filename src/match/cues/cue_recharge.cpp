#include "match/cues/cue_recharge.h"

#include "engine/core/time.h"
#include "engine/ui/appear.h"
#include "engine/ui/build.h"
#include "kit/back_key.h"
#include "kit/button.h"
#include "languages/language_selector.h"
#include "match/cues/cue_battery.h"
#include "match/layout/screen_layout.h"
#include "shop/cue_inventory.h"
#include "shop/cue_shop_server.h"
#include "shop/product_art.h"
#include "shop/shop_catalog.h"
#include "shop/shop_window.h"

#include <algorithm>
#include <utility>

using engine::Color;
using engine::Object;
using engine::Ref;
using Cues = VantrelGlobalCueInventory;
using Language = VantrelGlobalLanguageSelectorV172;
using Popup = VantrelCueRechargeOverlayV8;

namespace {

constexpr float PageWidth = 745, PageHeight = 573, CueLength = 617, Around = 60, StatusSeconds = 1.8f;
constexpr int OverThePanels = 32766, Packs[] = {100, 75, 50, 25};
constexpr Color Orange{1, 0.52f, 0.02f}, Yellow{1, 0.78f, 0.12f}, Veil{0.31f, 0.31f, 0.31f, 0.83f};
const std::string Art = "VantrelGlobalV392/Texture2D/";
constexpr ui::TopLeft BatteryPlace{97.9f, 190, 85.2f, 226.3f};

Ref<Popup> open;

const char* MessageOf(const std::string& reason)
{
    return reason == "NEED COINS"  ? "NOT ENOUGH C"
           : reason == "NOT OWNED" ? "BUY CUE FIRST"
           : reason == "FULL"      ? "BATTERY FULL"
                                   : "CANNOT RECHARGE";
}

} // namespace

bool Popup::IsAnyOpenV3415() { return bool(open); }
void Popup::CloseOpened()
{
    if (open) open->Close();
}

void Popup::Open(const std::string& cueId, CueBattery& battery)
{
    if (open) return;
    Open(cueId);
    if (open) open->battery = &battery;
}

void Popup::Open(const std::string& cueId)
{
    if (open || !Cues::HasBatterySystemV8(cueId)) return;
    const auto canvas = ui::CreateCanvas("VANTREL GLOBAL DONOR RECHARGE POPUP V489", ui::Canvas::Scaling::Expand,
                                         {PageWidth + Around, PageHeight + Around}, OverThePanels);
    open = canvas->Owner().Add<Popup>(cueId);
}

void Popup::Awake()
{
    const Ref<Object> screen(&Owner());
    const auto backdrop = ui::Build(screen, {"RECHARGE BACKDROP", ui::Box{Veil, true}, ui::Fill{}});
    const auto page = ui::Build(
        screen, {"RECHARGE PAGE", ui::Picture{Art + "Recharging Cue Page"}, ui::Centre{0, 0, PageWidth, PageHeight}});
    ui::Build(page, {"TITLE", ui::Label{"Recharging Cue", 25, ui::Bold}, ui::TopLeft{90, 4, PageWidth - 180, 34}});
    ui::Build(page, {"CLOSE RECHARGE", kit::Cross([this] { Close(); }), ui::TopLeft{PageWidth - 56, 1, 44, 44}});

    cue = ui::Build(page, {"RECHARGED CUE", ui::Box{}, ui::Centre{0, PageHeight / 2 - 105, 24, CueLength}})
              ->Get<ui::Image>();
    cue->Owner().transform.SetLocalRotation(engine::TurnZ(-90));

    const auto parts =
        ui::Build(page, {{"BATTERY EMPTY",
                          ui::Picture{Art + "Empty Battery"},
                          BatteryPlace,
                          {{"BATTERY FILL", ui::Picture{"VantrelGlobalV392/assets/images/Battery 100"}, ui::Fill{}}}},
                         {"SHOTS LEFT", ui::Label{"", 32, ui::Bold, Orange}, ui::TopLeft{40, 432, 201, 44}},
                         {"RECHARGE STATUS", ui::Label{"", 20, ui::Bold, Yellow}, ui::TopLeft{60, 522, 625, 36}}});
    fill = parts[0]->Child(0)->Get<ui::Image>();
    fill->type = ui::Image::Type::Filled;
    fill->fill = ui::Image::Fill::Vertical;
    count = parts[1]->Get<ui::Text>();
    status = parts[2]->Get<ui::Text>();
    AddPacks(page);
    screen->Add<ScreenLayout>(ScreenLayout::Recharge);
    ShowCue();
    ShowCharge();
    kit::OnBack(Owner(), [this] { Close(); });
    ui::Appear(*backdrop, *page);
}

void Popup::AddPacks(Ref<Object> page)
{
    float y = 170;
    for (const int shots : Packs) {
        const auto key = ui::Build(page, {"RECHARGE " + std::to_string(shots),
                                          ui::Press{Art + "Recharge button_", "", [this, shots] { TryPack(shots); }},
                                          ui::TopLeft{300, y, 395, 56}});
        kit::AddClickSound(*key);
        const std::string price = std::to_string(Cues::GetRechargePackPriceV484(cueId, shots));
        ui::Build(
            key, {{"SHOTS", ui::Label{"+" + std::to_string(shots), 24, ui::Bold}, ui::TopLeft{12, 0, 80, 56}},
                  {"PRICE",
                   ui::Label{"Recharge For " + price + " 🪙", 24, ui::Bold, {}, engine::Anchor::MiddleCenter, {}, 12},
                   ui::TopLeft{96, 0, 284, 56}}});
        y += 71;
    }
    // With no coins left another cue still plays.
    const auto others = ui::Build(page, {"OTHER CUES",
                                         ui::Press{"", "CUES",
                                                   [this] {
                                                       Close();
                                                       VRXMobileTourShopV3550::OpenForMobile("cues");
                                                   },
                                                   24},
                                         ui::TopLeft{20, 0, 90, 46}});
    others->Get<ui::Image>()->color = engine::Clear;
    kit::AddClickSound(*others);
}

// In every frame: some cues live, others are still on their way.
void Popup::ShowCue()
{
    const ShopProduct* product = VantrelGlobalShopCatalog::FindCue(cueId);
    cue->sprite = product ? shop::PictureOf(*product) : engine::Ref<engine::Sprite>{};
    cue->SetEnabled(bool(cue->sprite));
    if (cue->sprite)
        cue->Pose().SetSize({std::max(CueLength * cue->sprite->Size().x / cue->sprite->Size().y, 6.0f), CueLength});
}

void Popup::ShowCharge()
{
    const int total = Cues::GetBatteryTotalV8(cueId), left = Cues::GetBatteryRemainingV8(cueId);
    fill->fillAmount = float(left) / float(std::max(total, 1));
    count->SetValue(std::to_string(left) + " / " + std::to_string(total));
}

void Popup::TryPack(int shots)
{
    if (std::exchange(isPaying, true)) return;
    PoolCueShopServerBridgeV72::Recharge(cueId, shots, [popup = Ref<Popup>(this)](const CueResult& result) {
        if (popup) popup->ShowResult(result);
    });
}

void Popup::ShowResult(const CueResult& result)
{
    isPaying = false;
    ShowCharge();
    status->SetValue(result.ok ? "+" + std::to_string(result.shots) + " " + Language::LocalizeForExternalGui("ENERGY") +
                                     "   " + std::to_string(Cues::GetBatteryRemainingV8(cueId)) + "/" +
                                     std::to_string(Cues::GetBatteryTotalV8(cueId)) + "   -" +
                                     std::to_string(result.price) + " C"
                               : MessageOf(result.error));
    statusUntil = engine::Time::Unscaled() + StatusSeconds;
    if (result.ok && battery) battery->Charged(result.shots);
}

void Popup::Update()
{
    ShowCue();
    if (engine::Time::Unscaled() > statusUntil) status->SetValue("");
}

void Popup::Close() { ui::Vanish(&Owner()); }
