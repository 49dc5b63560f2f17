/*
 * Opens the player's own page on a screen of its own and switches between its three tabs: player
 * info, transactions and avatar. `Awake` builds the window, then the tab buttons, then the
 * contents, and chooses the first tab once all of them exist. From then on `SetTab` does the
 * switching, whether it is called by a tab button or by the info page when it asks for the avatar.
 * The names, `tabs`, `contents` and the enum share one order, and an index into one is used for
 * the others.
 */
#include "profile/my_profile.h"

#include "avatars/avatar_editor.h"
#include "device/doors.h"
#include "kit/button.h"
#include "kit/layers.h"
#include "kit/looks.h"
#include "kit/window.h"
#include "languages/language_selector.h"
#include "match/layout/screen_layout.h"
#include "profile/profile_sheet.h"
#include "profile/profile_tab.h"
#include "profile/transactions_tab.h"

using engine::Color;
using engine::Object;
using engine::Ref;
using profile::On;
using profile::Pixel;
using Overlay = PoolMyProfileOverlay;

namespace {

constexpr Color Gold = Color::Hex(0xecbe05);

} // namespace

Ref<Object> Overlay::OpenMyProfile()
{
    // Another screen may answer for the profile; this one is built when none is returned.
    if (const auto other = Doors::Ask(Doors::openProfile)) return other;
    // The canvas is larger than the window, which so fills 96 percent of its height: 810 / 0.96 =
    // 843.75 units. `Pixel` divides the same height by 1080.
    const auto screen = kit::NewScreen("MY PROFILE - VANTREL GLOBAL V471", kit::layer::Profile,
                                       engine::Vec2(profile::Width, profile::Height) / 0.96f);
    screen->Add<Overlay>();
    return screen;
}

void Overlay::Awake()
{
    root = kit::BuildWindow(&Owner(), {.name = "VANTREL GLOBAL MY PROFILE ROOT",
                                       .title = "My Profile",
                                       .place = {0, 0, profile::Width, profile::Height},
                                       .header = 80 * Pixel,
                                       .letters = 44 * Pixel});
    BuildTabs();
    constexpr const char* Names[] = {"PLAYER INFO TAB", "TRANSACTIONS TAB", "AVATAR TAB"};
    for (size_t i = 0; i < contents.size(); ++i) contents[i] = ui::Build(root, {Names[i], ui::Empty{}, ui::Fill{}});
    contents[1]->SetActive(false);
    // The leading colons pick the component; without them the name means this class's enum.
    contents[0]->Add<::ProfileTab>(root, [this] { SetTab(ProfileTab::Avatar); });
    contents[1]->Add<TransactionsTab>();
    VRXAvatarPlusProfilePage::Attach(contents[2]);
    // Needs both arrays filled, so it comes after `BuildTabs` and the contents.
    SetTab(ProfileTab::Profile);
    root->Add<ScreenLayout>(ScreenLayout::Profile);
}

void Overlay::BuildTabs()
{
    constexpr float Gap = 8, Margin = 31, Edge = 24;
    ui::Build(root,
              {"REFERENCE NAVIGATION STRIP", ui::Box{Color::Hex(0x0a1738).WithAlpha(0.85f)}, On(498, 105, 1404, 64)});
    // Arabic and Kurdish read the page from the right.
    const bool fromRight = VantrelGlobalLanguageSelectorV172::CurrentLanguageIsRtl();
    constexpr const char* Names[] = {"My Profile", "Transactions", "Avatar"};
    float x = Edge * Pixel;
    for (size_t i = 0; i < tabs.size(); ++i) {
        // The place stays empty at first, because the width depends on the text, which is measured
        // further down.
        const auto tab = ui::Build(root, {"TAB " + std::string(Names[i]),
                                          ui::Press{"", "", [this, i] { SetTab(ProfileTab(i)); }}, ui::TopLeft{}});
        tab->Get<ui::Image>()->color = engine::Clear;
        const auto chosen = ui::Build(tab, {"CHOSEN", ui::Empty{}, ui::Fill{}});
        const auto text = ui::Build(tab, {"TEXT", kit::Words(Names[i], 36), ui::Fill{}})->Get<ui::Text>();
        // Keeps the letters at their full size, so that the tab is made to fit the text and not
        // the text to fit the tab.
        text->bestFit = false;
        const float width = text->PreferredWidth() + 2 * Margin * Pixel;
        // `x` counts from the side where reading begins. The first tab has x = 18.75; if it is 200
        // wide, its left edge is 18.75, or 1106 - 18.75 - 200 = 887.25 from the right. The next
        // one begins at 18.75 + 200 + 6.25 = 225.
        ui::Put(*tab, ui::TopLeft{fromRight ? profile::Width - x - width : x, 83 * Pixel, width, 64 * Pixel});
        kit::Wear(*chosen, {.colors = {{0, Color::Hex(0x173a74)}, {1, Color::Hex(0x2a5bb0)}}})->isTarget = false;
        ui::Build(chosen, {"LINE", ui::Box{Gold}, ui::Exactly{{0, 0}, {1, 0}, {0.5f, 0}, {0, 0}, {0, 5 * Pixel}}});
        tab->Get<ui::Button>()->graphic = text;
        kit::AddClickSound(*tab);
        tabs[i] = text;
        x += width + Gap * Pixel;
    }
}

void Overlay::SetTab(ProfileTab tab)
{
    for (size_t i = 0; i < tabs.size(); ++i) {
        contents[i]->SetActive(tab == ProfileTab(i));
        tabs[i]->color = tab == ProfileTab(i) ? Gold : engine::White;
        // Goes from the text up to its tab and finds the background by name, so that name has to
        // match the one in `BuildTabs`.
        tabs[i]->Owner().Parent()->Find("CHOSEN")->SetActive(tab == ProfileTab(i));
    }
}
