/*
 * Runs the shop's screen at a desk: its frame, tabs, filters, pages of cards, page dots and status
 * line. The frame is built once; a change of section, ownership or catalogue goes through Refresh,
 * which picks a visible section, reads its products and builds tabs and page anew. Turning a page
 * builds just the cards, arrows and dots. While a question is open, changes of section and page
 * are refused, and so is news from the server. The balances stand on a screen of their own that is
 * opened and destroyed along with this one.
 */
#include "desk/shop/overlay.h"

#include "desk/shop/balances.h"
#include "desk/shop/card.h"
#include "desk/shop/hover.h"
#include "desk/shop/offers.h"
#include "device/account_session.h"
#include "device/level_scenes.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "kit/back_key.h"
#include "kit/button.h"
#include "kit/layers.h"
#include "kit/plate.h"
#include "kit/window.h"
#include "match/layout/screen_layout.h"
#include "rewards/top_up.h"
#include "shop/print_inventory.h"
#include "shop/shop_catalog.h"

#include <algorithm>

using classic::Art;
using classic::CardsOnPage;
using classic::Section;
using classic::Words;
using engine::Color;
using engine::Object;
using engine::Ref;
using Catalog = VantrelGlobalShopCatalog;
using PrintServer = VRXMobileTablePrintServerBridgeV355014C;
using Shop = PoolClassicShopOverlay;

namespace {

constexpr int MostDots = 20;
constexpr engine::Vec2 Reference{1250, 1100}; // of this much all is seen in every window
constexpr Color Night = Color::Hex(0x050c1c), Gold = Color::Hex(0xffd124), Quiet = Color::Hex(0xc6d8f4),
                TitleGold = Color::Hex(0xe9c060);
constexpr float TabHeight = 70;

// The shop that is open now. Callbacks from the server go through it instead of holding a shop
// that may be gone when they arrive.
Ref<Shop> open;

// A thin line that fades away from the title, and a small lozenge at its near end.
void AddTitleLines(Ref<Object> title)
{
    // Needs the title's words in place, as it measures them. A title 80 wide puts the lozenges 64
    // from the middle and the lines from 68 to 260 on both sides.
    const float near = title->Get<ui::Text>()->PreferredWidth() / 2 + 24;
    for (const float side : {-1.0f, 1.0f}) {
        const auto line =
            ui::Build(title, {"LINE", ui::Empty{}, ui::Centre{side * (near + 100), 0, 192, 2}})->Add<ui::Shape>();
        line->isTarget = false;
        const auto corner = [&](float x, float y) {
            return ui::Shape::Vertex{{side * x, y}, TitleGold.WithAlpha(x < 0 ? 0.95f : 0)};
        };
        // Two triangles make the strip, 192 long and 1.6 high. Negative x is the end near the
        // title, where the colour is strongest; `side` mirrors it for the left.
        for (const auto& [x, y] :
             {std::pair(-96, -0.8f), {-96, 0.8f}, {96, 0.8f}, {-96, -0.8f}, {96, 0.8f}, {96, -0.8f}})
            line->triangles.push_back(corner(float(x), y));
        ui::Build(title, {"LOZENGE", ui::Box{Color::Hex(0xf2ce72)}, ui::Centre{side * near, 0, 6.4f, 6.4f}})
            ->transform.SetLocalRotation(engine::TurnZ(45));
    }
}

// Whoever owns all of a section comes to the next one. Offers are no products.
Section FirstOf(classic::Tab tab)
{
    const auto sections = classic::SectionsOf(tab);
    const auto found =
        std::ranges::find_if(sections, [](Section section) { return !classic::ProductsOf(section).empty(); });
    if (sections.empty()) return Section(0);
    // If every section of the tab is empty the first one is taken, so callers that care have to
    // ask for its products again, as Open does.
    return tab == classic::Offers || found == sections.end() ? sections.front() : *found;
}

} // namespace

Ref<engine::Component> Shop::Open(std::string_view wanted)
{
    // A shop that is already open is used again and merely led to the wanted section. If it is
    // asking a question, GoTo leaves it where it is.
    if (!open) open = kit::NewScreen("VANTREL GLOBAL V404 SHOP", kit::layer::DeskShop, Reference)->Add<Shop>();
    // Any word but this one leads to the cues.
    const bool wantsPrints = engine::EqualIgnoringCase(wanted, "tableprints");
    const Section first = FirstOf(wantsPrints ? classic::Prints : classic::Cues);
    // FirstOf passes over empty sections, so an empty one here means that the whole tab has
    // nothing left to offer.
    const bool ownsAll = classic::ProductsOf(first).empty(); // then he comes to choose among his own
    open->GoTo(!ownsAll ? first : wantsPrints ? classic::OwnedPrints : classic::OwnedCues);
    return open;
}

void Shop::Awake()
{
    // Comes first: the steps below can lead to Refresh, which fills objects that are made here.
    BuildFrame();
    const auto more = [this](bool gold) {
        if (question) return;
        if (gold) Close(); // it has a window of its own
        OpenTopUp(gold);
    };
    const bool isInMatch = PoolLevelSceneUtility::IsAtTable();
    // During a match the balances get an empty function, so no top-up can be reached through them.
    balances = ShopBalances::Open(kit::layer::DeskShopBalances, isInMatch ? std::function<void(bool)>{} : more);
    // Back closes a question first and the shop at the next press.
    kit::OnBack(Owner(), [this] { question ? CloseQuestion() : Close(); });
    // Holds no pointer to this shop; ShowNews looks up the one that is open.
    settled = Errands::AnySettled.Subscribe([](const Errands::Settled&) { ShowNews(); });
    SyncPrints();
}

void Shop::BuildFrame()
{
    const Ref<Object> screen(&Owner());
    const auto veil = kit::Shield(screen, "SHOP VEIL", Night.WithAlpha(0.66f));
    panel = ui::Build(screen, {"SHOP PANEL", ui::Empty{}, ui::Centre{0, 0, Reference.x, Reference.y}});
    const auto step = [this](int delta) {
        return classic::PictureKey(Art + "VRXBlue Arrow", [this, delta] { StepPage(delta); });
    };
    // What is built comes back in the order of this list, and the numbers below count on it: 2 is
    // the title, 4 to 6 are tabs, cards and dots, 7 and 8 the arrows, 9 the status. A piece put in
    // between shifts them all.
    const auto made = ui::Build(
        panel,
        {classic::Shadow({0, -30, 1171, 974}, 14),
         {"SHOP PAGE", ui::Picture{.path = Art + "VRXBlue Shop Page", .isTarget = true}, ui::Centre{0, -30, 1171, 974}},
         {"SHOP TITLE", Words("Shop", 34), ui::Centre{0, 417, 250, 52}},
         {"CLOSE SHOP", classic::Close([this] { Close(); }), ui::Centre{548, 418, 46, 46}},
         {"SHOP TABS", ui::Empty{}, ui::Centre{0, 0, 1150, 974}},
         {"CUE CARDS", ui::Empty{}, ui::Centre{0, 0, 1150, 974}},
         {"PAGE DOTS", ui::Empty{}, ui::Centre{0, -486, 920, 34}},
         {"PREVIOUS PAGE", step(-1), ui::Centre{-585, -120, 56, 56}},
         {"NEXT PAGE", step(1), ui::Centre{585, -120, 56, 56}},
         {"SHOP STATUS", ui::Empty{}, ui::Centre{0, -517, 100, 38}}});
    panel->Add<CueHover>(*this);
    panel->Add<ScreenLayout>(ScreenLayout::Shop);
    AddTitleLines(made[2]);
    for (const auto& group : {made[5], made[6]}) group->Add<LayoutName>(group->Name());
    tabs = made[4];
    cards = made[5];
    dots = made[6];
    previous = made[7];
    next = made[8];
    status = made[9];
    // Both arrows share one picture, which points right; this mirrors it.
    previous->transform.SetLocalScale({-1, 1, 1});
    ui::Appear(*veil, *panel);
}

void Shop::BuildTabs()
{
    // Built anew each time, since the chosen plates, the visible tabs and the row of filters can
    // all have changed.
    for (const auto& child : tabs->Children()) engine::Destroy(child);
    const auto add = [&](const std::string& name, bool isChosen, const ui::Centre& place, std::function<void()> press) {
        const auto tab = ui::Build(
            tabs,
            {name,
             classic::PictureKey(Art + (isChosen ? "VRXBlue Filter Selected" : "VRXBlue Filter"), std::move(press)),
             place});
        tab->Get<ui::Image>()->type = ui::Image::Type::Sliced;
        return tab;
    };
    constexpr float Width = 1150.0f / float(classic::TabCount);
    // In the order of classic::Tab, one for each, as they are picked by the tab's number.
    constexpr const char* Icons[] = {
        "SlotsGoldenWheel/goldenWheel/GW_spin", "VantrelGlobalV392/Texture2D/VRXBlue Tab Cues",
        "VantrelGlobalV392/Texture2D/VRXBlue Tab Table Prints", "VantrelGlobalV392/Texture2D/VRXBlue Tab Purchased"};
    const classic::Tab current = classic::TabOf(section);
    for (int i = 0; i < classic::TabCount; ++i) {
        const auto tab = classic::Tab(i);
        if (!classic::IsVisible(tab)) continue;
        const char* title = classic::TitleOf(tab);
        // Places come from the tab's number, so a hidden tab leaves a gap instead of moving the
        // others. With four tabs each has 287.5, and the first has its middle at -431.25.
        const auto made =
            add(std::string("TAB ") + title, tab == current,
                {(float(i) + 0.5f) * Width - 575, 340, Width - 12, TabHeight}, [this, tab] { GoTo(FirstOf(tab)); });
        ui::Build(made, {{"LABEL", Words(title, 25, engine::White, engine::Anchor::MiddleCenter, 12),
                          ui::Centre{14, 0, 196, 50}},
                         {"ICON", ui::Fitted(Icons[i]), ui::Centre{-108, 0, 42, 42}}});
    }
    // Cues have four sections, side by side below the tabs; the others have wider ones.
    const auto sections = classic::SectionsOf(current);
    const bool isNarrow = current == classic::Cues;
    // Cues stand at -434, -145, 144 and 433, the others at -385, 0 and 385.
    const float width = isNarrow ? 272 : 370, apart = isNarrow ? 289 : 385, left = isNarrow ? -434 : -385;
    for (size_t i = 0; i < sections.size(); ++i) {
        const char* title = classic::TitleOf(sections[i]);
        const bool isChosen = sections[i] == section;
        const auto made =
            add(std::string("FILTER ") + title, isChosen, {left + apart * float(i), 269, width, TabHeight},
                [this, wanted = sections[i]] { GoTo(wanted); });
        ui::Build(made, {"LABEL", Words(title, 25, isChosen ? engine::White : Quiet, engine::Anchor::MiddleCenter, 12),
                         ui::Fill{10, 0, 10, 0}});
    }
}

// The player's own change of section: it starts at the first page and clears the status. Refresh
// by itself keeps both, so news from the server doesn't throw him back.
void Shop::GoTo(Section wanted)
{
    if (question) return;
    section = wanted;
    page = 0;
    Say("");
    Refresh();
}

void Shop::Refresh()
{
    // Noted before anything is built; Update compares with it and would otherwise refresh in every
    // frame.
    catalogRevision = Catalog::VisibilityRevisionV204();
    // Keeps the section if it is visible, else tries them from the first on. If none is visible it
    // ends at the last one, and BuildPage has to check once more.
    for (int i = 0; i < classic::SectionCount && !classic::IsVisible(section); ++i) section = Section(i);
    products = classic::ProductsOf(section);
    BuildTabs();
    BuildPage();
}

// Counted from 0. With eight cards to a page, 8 products end at page 0 and 9 at page 1; none at
// all still gives page 0.
int Shop::LastPage() const { return std::max(int(products.size()) - 1, 0) / CardsOnPage; }

void Shop::BuildPage()
{
    for (const auto& child : cards->Children()) engine::Destroy(child);
    const bool isOffer = section == classic::GoldenWheel || section == classic::MysteryBoxes;
    // The products may have become fewer since the page was chosen: if the last card of the last
    // page is sold, the page before it is shown.
    page = std::clamp(page, 0, LastPage());
    if (!classic::IsVisible(section)) {
        Say("Shop sections are currently unavailable.");
    } else if (isOffer) {
        classic::AddOffers(cards, section, *this);
    } else {
        const size_t first = size_t(page * CardsOnPage);
        // A product that the catalogue doesn't know leaves its slot empty; the cards after it keep
        // theirs, on which the saved layout counts.
        for (size_t i = first; i < std::min(first + CardsOnPage, products.size()); ++i)
            if (const ShopProduct* product = Catalog::Find(products[i]))
                classic::AddCard(cards, int(i - first), *product, *this);
        // Three reasons for an empty page: nothing owned yet, everything bought already, or a
        // section that has no products at all.
        if (products.empty()) {
            const classic::Tab tab = classic::TabOf(section);
            const std::string nothing = tab == classic::Purchased
                                            ? std::string("NO ") + engine::ToUpper(classic::TitleOf(section))
                                        : classic::HasProducts(section) ? "All of these are yours."
                                                                        : "Coming soon";
            ui::Build(cards, {"NOTHING HERE", Words(nothing, 30, Quiet), ui::Centre{0, -120, 800, 60}});
        }
    }
    previous->SetActive(!isOffer && page > 0);
    next->SetActive(!isOffer && page < LastPage());
    // Offers get no dots, while a single page of products gets one.
    BuildDots(isOffer ? 0 : LastPage() + 1);
}

void Shop::BuildDots(int pages)
{
    constexpr float Apart = 50;
    for (const auto& child : dots->Children()) engine::Destroy(child);
    // With more pages than dots, a row of 20 moves along with the page. Of 30 pages, page 15 shows
    // dots 5 to 24, and page 28 shows 10 to 29, where the row stops.
    const int first = std::clamp(page - MostDots / 2, 0, std::max(pages - MostDots, 0)),
              count = std::min(pages, MostDots);
    for (int i = 0; i < count; ++i) {
        const int target = first + i;
        // The touch reaches farther than the dot.
        const auto dot = ui::Build(dots, {"PAGE DOT " + std::to_string(target),
                                          ui::Press{"", "", [this, target] { GoToPage(target); }},
                                          ui::Centre{Apart * (float(i) - float(count - 1) / 2), 0, 34, 34}});
        dot->Get<ui::Image>()->color = engine::Clear;
        kit::AddClickSound(*dot);
        ui::Build(dot, {"DOT", ui::Picture{Art + (target == page ? "VRXBlue Dot Active" : "VRXBlue Dot")},
                        ui::Centre{0, 0, 20, 20}});
    }
}

void Shop::StepPage(int delta) { GoToPage(page + delta); }

// Arrows, dots and wheel all end here. Going past either end leads to the same page again, so
// nothing is built.
void Shop::GoToPage(int target)
{
    target = std::clamp(target, 0, LastPage());
    if (target == page || question) return;
    page = target;
    BuildPage();
}

void Shop::Say(std::string_view text)
{
    for (const auto& child : status->Children()) engine::Destroy(child);
    if (text.empty()) return;
    // Made before its width is known, so that it comes before the words in the list of children;
    // it gets its true size once they are measured. Words 300 wide give a plate of 352.
    const auto plate = ui::Build(status, {"PLATE", ui::Box{}, ui::Centre{0, 0, 100, 38}});
    const auto words = ui::Build(status, {"TEXT", Words(std::string(text), 20, Gold), ui::Centre{0, 0, 1000, 38}});
    const float width = words->Get<ui::Text>()->PreferredWidth() + 52;
    ui::Put(*plate, ui::Centre{0, 0, width, 38});
    kit::Dress(*plate, {19, {{0, Color::Hex(0x14284c)}, {1, Color::Hex(0x081428)}}, Color::Hex(0xd8a63a), 2});
}

void Shop::SyncPrints()
{
    PrintServer::RefreshInventory([](const ShopAnswer& answer) {
        // Without a session a failure is no surprise and isn't logged. The page is refreshed in
        // either case.
        if (!answer.ok && VantrelSocialAuthRuntime::HasAuthenticatedSession())
            engine::LogWarning("VRX PRINT SYNC: " + answer.error);
        ShowNews();
    });
}

// News that comes during a question is dropped here, so the page below the question stays as it
// was.
void Shop::ShowNews()
{
    if (open && !open->question) open->Refresh();
}

void Shop::Update()
{
    if (catalogRevision != Catalog::VisibilityRevisionV204()) Refresh();
    // One page for each frame with a turn of the wheel, however many notches it had. Up goes back,
    // down goes on.
    if (const float notches = ui::WheelOver(*cards).y; notches != 0) StepPage(notches > 0 ? -1 : 1);
}

void Shop::Close() { ui::Vanish(Ref<Object>(&Owner())); }

void Shop::OnDestroy()
{
    // The balances aren't children of this screen, so they wouldn't go with it.
    if (balances) engine::Destroy(Ref<Object>(&balances->Owner()));
}
