#include "profile/my_profile.h"

#include "avatars/avatar_editor.h"
#include "device/doors.h"
#include "kit/button.h"
#include "kit/window.h"
#include "languages/language_selector.h"
#include "match/layout/screen_layout.h"
#include "profile/profile_tab.h"
#include "profile/transactions_tab.h"

using engine::Color;
using engine::Object;
using engine::Ref;
using Overlay = PoolMyProfileOverlay;

namespace {

constexpr int OverTheHome = 32050;
constexpr float Width = 1106, Height = 810;
constexpr Color Gold = Color::Hex(0xecbe05);

} // namespace

Ref<Object> Overlay::OpenMyProfile()
{
    if (const auto other = Doors::Ask(Doors::openProfile)) return other;
    const auto screen =
        kit::NewScreen("MY PROFILE - VANTREL GLOBAL V471", OverTheHome, engine::Vec2(Width, Height) / 0.96f);
    screen->Add<Overlay>();
    return screen;
}

void Overlay::Awake()
{
    root = kit::BuildWindow(&Owner(), {.name = "VANTREL GLOBAL MY PROFILE ROOT",
                                       .title = "My Profile",
                                       .place = {0, 0, Width, Height},
                                       .header = 56});
    BuildTabs();
    constexpr const char* Names[] = {"PLAYER INFO TAB", "TRANSACTIONS TAB", "AVATAR TAB"};
    for (size_t i = 0; i < contents.size(); ++i)
        contents[i] = ui::Build(root, {Names[i], ui::Empty{}, ui::Centre{0, -35, 1072, 640}});
    contents[1]->SetActive(false);
    contents[0]->Add<::ProfileTab>(root, [this] { SetTab(ProfileTab::Avatar); });
    contents[1]->Add<TransactionsTab>();
    VRXAvatarPlusProfilePage::Attach(contents[2]);
    SetTab(ProfileTab::Profile);
    root->Add<ScreenLayout>(ScreenLayout::Profile);
}

void Overlay::BuildTabs()
{
    // Arabic and Kurdish read the page from the right.
    const float side = VantrelGlobalLanguageSelectorV172::CurrentLanguageIsRtl() ? -1 : 1;
    ui::Build(root, {"REFERENCE NAVIGATION STRIP", ui::Box{Color::Hex(0x0b1633)}, ui::Centre{0, 322, Width - 6, 52}});
    constexpr const char* Names[] = {"My Profile", "Transactions", "Avatar"};
    for (size_t i = 0; i < tabs.size(); ++i) {
        const auto label = ui::Build(root, {"TAB " + std::string(Names[i]), ui::Label{Names[i], 23, ui::Bold},
                                            ui::Centre{side * (-430 + 170 * float(i)), 322, 160, 48}});
        tabs[i] = label->Get<ui::Text>();
        tabs[i]->isTarget = true;
        label->Add<ui::Button>()->OnClick([this, i] { SetTab(ProfileTab(i)); });
        kit::AddClickSound(*label);
    }
}

void Overlay::SetTab(ProfileTab tab)
{
    for (size_t i = 0; i < tabs.size(); ++i) {
        contents[i]->SetActive(tab == ProfileTab(i));
        tabs[i]->color = tab == ProfileTab(i) ? Gold : engine::White;
    }
}
