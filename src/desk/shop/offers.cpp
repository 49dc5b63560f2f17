/*
 * Builds the tall cards that fill the page for the golden wheel and the mystery boxes. Each starts
 * from the same ground, title, dividers and description, then gets its picture and a key with a
 * price in gold. The wheel's key leaves the shop for the wheel's own page, while those of the
 * boxes merely announce that they are coming soon. Nothing is charged here.
 */
#include "desk/shop/offers.h"

#include "desk/coming_soon.h"
#include "desk/shop/overlay.h"
#include "rewards/golden_wheel/wheel_page.h"

using engine::Color;

namespace classic {

namespace {

// From -466 to 184 on the page, which leaves 50 free below the row of filters. Cards 345 apart
// have 88 between them.
constexpr float Width = 257, Height = 650, MiddleY = -141;
constexpr Color Line{1, 1, 1, 0.45f};

struct TallCard {
    const char *name, *title, *ground, *text;
    float x;
};

Ref<Object> AddTallCard(Ref<Object> page, const TallCard& look)
{
    const auto card = ui::Build(page, {look.name, ui::Empty{}, ui::Centre{look.x, MiddleY, Width, Height}});
    ui::Build(card, {Shadow({0, 0, Width, Height}, 10),
                     {"GROUND", ui::Picture{std::string("MysteryBoxes/") + look.ground}, ui::Fill{}},
                     {"TITLE", Words(look.title, 31, engine::White, engine::Anchor::MiddleCenter, 14),
                      ui::Centre{0, 259, 235, 55}},
                     {"UPPER DIVIDER", ui::Box{Line}, ui::Centre{0, 206, 200, 1.4f}},
                     {"LOWER DIVIDER", ui::Box{Line}, ui::Centre{0, -112, 200, 1.4f}},
                     {"DESCRIPTION", Words(look.text, 23, engine::White, engine::Anchor::MiddleCenter, 12),
                      ui::Centre{0, -176, 240, 110}}});
    card->Find("DESCRIPTION")->Get<ui::Text>()->lineSpacing = 1.15f;
    return card;
}

// The gold is what the key shows; what a press does is up to the caller. With its middle at -290
// and a height of 46 the key ends 12 above the card's lower edge.
Ref<Object> AddPriceKey(Ref<Object> card, const std::string& name, int gold, std::function<void()> press)
{
    const auto key = ui::Build(card, {name, Key(Plate::Go, std::move(press)), ui::Centre{0, -290, 224, 46}});
    AddPrice(key, true, std::to_string(gold), 30, 26);
    return key;
}

void AddWheel(Ref<Object> page, PoolClassicShopOverlay& shop)
{
    const auto card = AddTallCard(page, {"GOLDEN WHEEL OFFER", "GOLDEN WHEEL", "WheelCard",
                                         "Win Coins, Gold or\na unique cue from\na limited edition.", 0});
    ui::Build(card, {"WHEEL", ui::Fitted("SlotsGoldenWheel/goldenWheel/GW_spin"), ui::Centre{0, 44, 222, 222}})
        ->transform.SetLocalRotation(engine::TurnZ(-15));
    // The shop is held by reference, so this key must not outlive it. The shop is told to close
    // before the wheel's page opens.
    AddPriceKey(card, "OPEN GOLDEN WHEEL", SGWGoldenWheelPage::SpinPrice(), [&shop] {
        shop.Close();
        SGWGoldenWheelPage::Open();
    });
}

} // namespace

void AddOffers(Ref<Object> page, Section section, PoolClassicShopOverlay& shop)
{
    // Any other section gets the boxes, so callers have to come with one of these two sections;
    // BuildPage does.
    if (section == GoldenWheel) return AddWheel(page, shop);
    const struct {
        TallCard look;
        const char* picture;
        int price;
    } boxes[] = {{{"SILVER BOX", "Silver Box", "SilverCard", "Win a handful\nof Coins, Gold\nor a Starter cue!", -345},
                  "SilverBox",
                  20},
                 {{"GOLDEN BOX", "Golden Box", "GoldenCard", "Win a pile\nof Coins, Gold\nor a Professional cue!", 0},
                  "GoldenBox",
                  50},
                 {{"LUXURY BOX", "Luxury Box", "LuxuryCard", "Win a sack\nof Coins, Gold\nor a Premium cue!", 345},
                  "LuxuryBox",
                  100}};
    for (const auto& [look, picture, price] : boxes) {
        const auto card = AddTallCard(page, look);
        ui::Build(card, {"CHEST", ui::Fitted(std::string("MysteryBoxes/") + picture), ui::Centre{0, 32, 236, 220}});
        // The title is copied into the press, as the key lives on after this table of boxes is
        // gone.
        AddPriceKey(card, std::string("MYSTERY BOX PREVIEW ONLY ") + picture, price,
                    [title = std::string(look.title)] { VRXTopBarComingSoonV11::Show(title); });
    }
}

} // namespace classic
