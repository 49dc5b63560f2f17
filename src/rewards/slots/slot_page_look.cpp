// What a slot machine is made of, and where it stands.
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "engine/ui/appear.h"
#include "kit/button.h"
#include "rewards/coin_flight.h"
#include "rewards/slots/bets.h"
#include "rewards/slots/effects.h"
#include "rewards/slots/reel_sound.h"
#include "rewards/slots/reels.h"
#include "rewards/slots/slot_page.h"
#include "rewards/slots/wallet_counters.h"
#include "rewards/top_up.h"

using engine::Object;
using engine::Ref;

namespace {

constexpr ui::Centre WholeStage{0, 0, 1364, 768}, WholePage{0, 0, 1820, 768}; // long screens show more of the page

std::string Art(const char* name) { return SGWSlotArtworkV1::Path(name); }

} // namespace

void SGWSlotPage::Awake()
{
    Owner().Get<ui::Canvas>()->SetScaling(ui::Canvas::Scaling::Expand, places.page);
    ui::Cover(*ui::Build(&Owner(), {"Slots Dim And Input Blocker",
                                    ui::Box{engine::Color::Hex(0x080808, 0.52f), ui::Touchable}, ui::Fill{}}));
    const ui::Centre whole{0, 0, places.page.x, places.page.y};
    const auto stage = BuildGround();
    reels = stage->Add<SlotReels>(machine, places);
    effects = ui::Build(&Owner(), {"Lightning Layer", ui::Empty{}, ui::Fill{}})->Add<SlotEffects>(stage, reels);
    controls = ui::Build(&Owner(), {"Slots Controls", ui::Empty{}, whole});
    BuildControls();
    trouble = ui::Build(controls,
                        {"Trouble", ui::Label{"", 26, ui::Bold},
                         ui::Centre{places.trouble.x, places.trouble.y, places.troubleSize.x, places.troubleSize.y}})
                  ->Get<ui::Text>();
    const bool hasOneCounter = places.coins == places.gold;
    wallet = ui::Build(controls, {"SLOTS LIVE COINS AND GOLD", ui::Empty{}, whole})
                 ->Add<SGWSlotsWalletHudV1>(SGWSlotsWalletHudV1::Places{places.coins, places.gold},
                                            SGWSlotsWalletHudV1::Counts::Announced,
                                            hasOneCounter ? nullptr : std::function<void(bool)>(OpenTopUp));
    if (hasOneCounter) wallet->SetDesktopSingleCurrency(GameOf(machine).usesGold);
    coins = ui::Build(&Owner(), {"Win Fly Layer", ui::Empty{}, whole})->Add<CoinFlight>();
    sound = Owner().Add<ReelSound>();
    bets = BetLadder(rules.bet);
}

// The cabinet stands still; what shakes is its inside.
Ref<Object> SGWSlotPage::BuildGround()
{
    static constexpr const char* Backgrounds[] = {"backgroundSlotsOverlay", "backgroundGoldenSlotsOverlay",
                                                  "backgroundSuperSlotsOverlay"};
    const std::string background = Art(Backgrounds[size_t(machine)]);
    // A squarer screen sees the picture's edges go on above and below.
    constexpr float Beyond = 400, Edge = 0.002f;
    for (const float side : {1.0f, -1.0f}) {
        const ui::Centre place{0, side * (WholePage.h + Beyond) / 2, WholePage.w, Beyond};
        const auto edge = ui::Build(&Owner(), {"Slots background goes on", ui::Empty{}, place})->Add<ui::RawImage>();
        edge->texture = engine::Assets::Texture(background);
        edge->uv = {0, side > 0 ? 1 - 2 * Edge : Edge, 1, Edge};
    }
    ui::Build(&Owner(), {"Original Slots Background", ui::Picture{.path = background, .isTarget = true}, WholePage});
    const auto stage = ui::Build(&Owner(), {"Slots 1250x1080 Stage", ui::Empty{}, WholeStage});
    const std::string frame = Art(machine == SGWSlotVariantV1::Golden ? "goldenSlotsReelFrame" : "slotsReelFrame");
    for (const float x : {-336.5f, -1.5f, 333.5f})
        ui::Build(stage, {"Original Reel Background", ui::Picture{frame}, ui::Centre{x, 22, 280, 498}});
    return stage;
}

Ref<Object> SGWSlotPage::AddButton(const char* name, const std::string& art, const ui::Centre& place,
                                   std::function<void()> click)
{
    const auto object = ui::Build(controls, {name, ui::Press{art, "", std::move(click)}, place});
    object->Get<ui::Image>()->type = ui::Image::Type::Simple;
    kit::AddClickSound(*object);
    return object;
}

void SGWSlotPage::BuildControls()
{
    const bool isGolden = machine == SGWSlotVariantV1::Golden;
    const std::string buttons = isGolden ? "buttonGoldenSlots" : "buttonSlots";
    const ui::Picture field{Art(isGolden ? "goldenSlotsGoldBrownField" : "slotsBlueBlackField")};

    AddButton("Original Tour Back", Art("gameMenuBackLeft"), {-611, 333, 96, 74}, [this] { Hide(); });
    AddButton("Original Tour Help", Art((buttons + "Help").c_str()), {0, 337.6f, 160, 64}, [this] { ToggleHelp(); });
    AddButton("Bet Minus", Art((buttons + "BetMinus").c_str()), {-568.5f, -307.2f, 70, 97}, [this] { ChangeBet(-1); });
    AddButton("Bet Plus", Art((buttons + "BetPlus").c_str()), {-275.5f, -307.2f, 70, 97}, [this] { ChangeBet(1); });
    const auto made = ui::Build(
        controls,
        {{"Original Tour Bet Field", field, ui::Centre{-422, -307.2f, 223, 80}},
         {"Bet Value", ui::Label{engine::Grouped(bet), 36, ui::Bold}.ShrinksTo(22), ui::Centre{-422, -319.2f, 210, 45}},
         {"Bet Label", ui::Label{isGolden ? "Bet (Gold)" : "Bet", 24, ui::Bold}, ui::Centre{-422, -284.2f, 210, 30}},
         {"Original Tour Win Field", field, ui::Centre{0, -307.2f, 223, 80}},
         {"Prize Value", ui::Label{"0", 36, ui::Bold}.ShrinksTo(22), ui::Centre{0, -319.2f, 210, 45}},
         {"Prize Label", ui::Label{isGolden ? "Win (Gold)" : "Win", 24, ui::Bold}, ui::Centre{0, -284.2f, 210, 30}}});
    betText = made[1]->Get<ui::Text>();
    prizeText = made[4]->Get<ui::Text>();
    if (!isGolden) made[5]->Get<ui::Text>()->meaning = "Prize";

    const auto spin = AddButton("Original Tour Spin", Art("buttonSlotsGreen"), {540.36f, -307.2f, 256, 98},
                                [this] { OnSpinClicked(); });
    ui::Build(spin, {"Spin Label", ui::Label{"SPIN", 48, ui::Bold}.ShrinksTo(24), ui::Fill{12, 4, 12, 4}});
    spin->Child(0)->Get<ui::Text>()->meaning = "Spin the reels";
    spinButton = spin->Get<ui::Button>();
    spinButton->tints.disabled = {0.55f, 0.55f, 0.55f};
}

// What three of a kind pay for a bet, by the rules of this moment.
void SGWSlotPage::ToggleHelp()
{
    if (help) return ui::Vanish(help);
    static constexpr const char* Tables[] = {"slotsPaytable", "goldenSlotsPaytable", "superSlotsPaytable"};
    const char* ground = machine == SGWSlotVariantV1::Super ? "backgroundSuperSlotsPopups" : "backgroundSlotsPopups";
    help = ui::Build(&Owner(), {"Original Tour Paytable",
                                ui::Picture{.path = Art(ground), .isTarget = true},
                                ui::Centre{0, 0, 620, 620},
                                {{"Original Paytable Artwork", ui::Picture{Art(Tables[size_t(machine)])},
                                  ui::Centre{-100, 0, 225, 450}}}});
    for (size_t id = 0; id < rules.symbols.size(); ++id)
        ui::Build(help, {"Live multiplier " + std::to_string(id),
                         ui::Label{"× " + engine::UpToDecimals(double(rules.symbols[id].multiplier), 2), 30, ui::Bold},
                         ui::Centre{125, 200 - 50 * float(id), 170, 50}});
    ui::Build(help, {"Close Paytable", kit::Cross([this] { ToggleHelp(); }), ui::Centre{257, 257, 60, 60}});
    ui::Appear(*help);
}
