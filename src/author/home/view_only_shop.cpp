/*
 * Shows the catalog's products in a window for looking only, opened from the choices of looks at
 * home. Awake builds the frame once: section and page buttons, texts and an empty area for cards.
 * The section and page buttons all go through GoTo, which filters and sorts the catalog anew,
 * settles the page and replaces the cards. A card's Details button only writes a line into the
 * footer.
 */
#include "author/home/view_only_shop.h"

#include "device/wallet.h"
#include "editing/choices.h"
#include "editing/keys.h"
#include "engine/data/text.h"
#include "engine/ui/build.h"
#include "kit/button.h"
#include "kit/layers.h"
#include "kit/window.h"
#include "shop/product_texts.h"
#include "shop/shelves.h"
#include "shop/shop_catalog.h"
#include "shop/shop_parts.h"

#include <algorithm>

using engine::Color;
using engine::Object;
using engine::Ref;
using Catalog = VantrelGlobalShopCatalog;

namespace {

constexpr size_t CardsOnPage = 4;
constexpr float Width = 1254, Height = 694;
constexpr Color Gold = Color::Hex(0xffdb75), Green = Color::Hex(0xabffb3), Quiet = Color::Hex(0xcfdee6);
// The first text is matched with a product's section and also names the button's object, by which
// GoTo finds it; the second is what is shown. The loops over sections count to 3, so another row
// needs them and the buttons' places changed too.
constexpr const char* Sections[][2] = {
    {"cues", "CUES"}, {"celebrations", "CELEBRATIONS"}, {"tableprints", "TABLE PRINTS"}};

// All that the shop sells, to look at: nothing can be bought, sold or chosen here.
class ViewOnlyShop final : public engine::Component {
public:
    void Awake() override
    {
        window = kit::BuildWindow(&Owner(), {.title = "SHOP", .place = {0, 0, Width, Height}});
        // Centres at -387, 0 and 387: 345 wide, the buttons leave 42 between them.
        for (int i = 0; i < 3; ++i)
            ui::Build(window, {Sections[i][0], kit::Button(Sections[i][1], [this, i] { GoTo(i, 0); }),
                               ui::Centre{float(i - 1) * 387, 209, 345, 64}});
        // Both read section and page when pressed, not when built. They may ask for page -1 or one
        // past the last, which GoTo clamps.
        ui::Build(
            window,
            {{"PREVIOUS PAGE", kit::Button("<", [this] { GoTo(section, page - 1); }), ui::Centre{-530, -287, 74, 55}},
             {"NEXT PAGE", kit::Button(">", [this] { GoTo(section, page + 1); }), ui::Centre{530, -287, 74, 55}}});
        // The wallet's text is made once here, so it shows the amounts from when the window was
        // opened.
        const auto made =
            ui::Build(window, {{"CARDS", ui::Empty{}, ui::Centre{0, -28, 1200, 382}},
                               {"PAGE COUNTER", ui::Label{"", 23, ui::Bold}, ui::Centre{0, -270, 700, 36}},
                               {"FOOTER", ui::Label{"", 19, ui::Bold, Quiet}, ui::Centre{0, -308, 1000, 30}},
                               {"WALLET",
                                ui::Label{"COINS  " + engine::Grouped(PoolCurrency64::GetCoins()) + "     GOLD  " +
                                              engine::Grouped(PoolCurrency64::GetGold()),
                                          21, ui::Bold, Gold},
                                ui::Centre{0, 258, 800, 30}}});
        // The indices follow the order of the list above, so a new entry before FOOTER shifts
        // them.
        cards = made[0];
        counter = made[1]->Get<ui::Text>();
        footer = made[2]->Get<ui::Text>();
        // Comes last, because GoTo writes to the cards, the counter and the footer.
        GoTo(0, 0);
    }

private:
    void GoTo(int wanted, int wantedPage)
    {
        section = wanted;
        for (int i = 0; i < 3; ++i) kit::SetChosen(*window->Find(Sections[i][0]), i == section);
        // Also replaces the line that a Details button left there.
        footer->SetValue("V35.49  |  MOBILE SHOP VISUAL TEST  |  SERVER CATALOG - VIEW ONLY");
        std::vector<const ShopProduct*> shown;
        for (const ShopProduct* product : Catalog::Products())
            if (product->enabled && engine::EqualIgnoringCase(product->Section(), Sections[section][0]))
                shown.push_back(product);
        // Order 1 with priority 5 comes before order 2 with priority 0, and the id without case
        // decides between equals. Being stable, the sort leaves full ties in the catalog's order.
        std::ranges::stable_sort(shown, {}, [](const ShopProduct* product) {
            return std::tuple(product->dashboardOrder, product->priority, engine::ToLower(product->id));
        });
        // Rounds up: 9 products give (9 + 3) / 4 = 3 pages. An empty section still counts as one,
        // so the clamp below has a valid range and the counter reads 1 / 1.
        const int pages = std::max(int((shown.size() + CardsOnPage - 1) / CardsOnPage), 1);
        page = std::clamp(wantedPage, 0, pages - 1);
        counter->SetValue("PAGE " + std::to_string(page + 1) + " / " + std::to_string(pages) + "   |   " +
                          std::to_string(shown.size()) + " PRODUCTS");
        // The old page's cards go first, or they would lie under the new ones.
        for (const auto& child : cards->Children()) engine::Destroy(child);
        const size_t first = size_t(page) * CardsOnPage;
        // With 9 products, page 2 counted from 0 starts at 8 and makes a single card, in slot 0.
        for (size_t i = first; i < std::min(first + CardsOnPage, shown.size()); ++i) AddCard(i - first, *shown[i]);
        if (shown.empty())
            ui::Build(cards, {"EMPTY CATEGORY", ui::Label{"NO PRODUCTS IN THIS SECTION", 31, ui::Bold}, ui::Fill{}});
    }

    void AddCard(size_t slot, const ShopProduct& product)
    {
        // Slots centre on -450, -150, 150 and 450. Cards 280 wide leave gaps of 20 and end at 590
        // on either side, within the area of 1200.
        const auto card = ui::Build(cards, {"PRODUCT " + product.id, ui::Box{Color::Hex(0x29303b)},
                                            ui::Centre{float(slot) * 300 - 450, 0, 280, 376}});
        const std::string name = shop::NameOf(product);
        // A celebration isn't asked for its standing, so its card shows a price and never OWNED.
        const bool isOwned = !product.IsCelebration() && shop::StandingOf(product).isOwned;
        const std::string about = product.IsCue()
                                      ? "POWER " + std::to_string(product.power) + "   SPIN " +
                                            std::to_string(product.spin) + "   AIM " + std::to_string(product.aim)
                                      : engine::ToUpper(product.group);
        const auto made = ui::Build(
            card, {{"NAME", ui::Label{name, 23, ui::Bold, engine::White}.ShrinksTo(12), ui::Centre{0, 158, 267, 43}},
                   {"PICTURE", ui::Fitted(""), ui::Centre{0, 32, 224, 200}},
                   {"PRICE",
                    ui::Label{isOwned ? "OWNED"
                                      : shop::PriceText(product) + (shop::IsPricedInGold(product) ? " GOLD" : " COINS"),
                              20, ui::Bold, isOwned ? Green : Gold},
                    ui::Centre{0, -97, 260, 32}},
                   {"STATS", ui::Label{about, 15, ui::Bold, Quiet}, ui::Centre{0, -126, 267, 26}},
                   {"DETAILS",
                    kit::Button("Details",
                                [this, name] {
                                    // The name is held by copy, since the button is pressed long
                                    // after AddCard has returned.
                                    footer->SetValue(name + "  |  LIVE CATALOG  |  BUY / SELL / EQUIP: NEXT STEP");
                                }),
                    ui::Centre{0, -161, 195, 40}}});
        const auto fit = [isCue = product.IsCue()](ui::Image& image, engine::Vec2 size) {
            const engine::Vec2 room = isCue ? engine::Vec2(280, 280) : engine::Vec2(224, 200);
            // The floor of 1 keeps a picture without a size from dividing by zero.
            const engine::Vec2 times = room / glm::max(size, engine::Vec2(1, 1));
            // The smaller ratio keeps the proportions: a cue of 1000 by 100 gets min(0.28, 2.8)
            // and becomes 280 by 28.
            image.Owner().transform.SetSize(size * std::min(times.x, times.y));
            if (isCue) image.Owner().transform.SetLocalRotation(engine::TurnZ(-47));
        };
        // made[1] is PICTURE, so that entry must stay second in the list above.
        shop::ShowProduct(made[1]->Get<ui::Image>(), product.id, fit);
    }

    Ref<Object> window, cards;
    Ref<ui::Text> counter, footer;
    // The page counts from 0; only the counter adds one.
    int section = 0, page = 0;
};

} // namespace

void AddViewOnlyShop()
{
    Choices::Looks().AddOpener("View-only shop", IsAtHome, [] {
        kit::NewScreen("VIEW-ONLY SHOP", kit::layer::AuthorsPage, engine::Vec2(1364, 768))->Add<ViewOnlyShop>();
    });
}
