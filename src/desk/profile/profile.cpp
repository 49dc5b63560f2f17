#include "desk/profile/profile.h"

#include "desk/home/places.h"
#include "desk/profile/avatar_page.h"
#include "desk/profile/parts.h"
#include "desk/shop/parts.h"
#include "engine/ui/appear.h"
#include "kit/back_key.h"
#include "kit/button.h"
#include "kit/layers.h"
#include "kit/window.h"
#include "match/layout/screen_layout.h"
#include "profile/profile_tab.h"
#include "profile/transactions_tab.h"

using desk::Place;
using engine::Anchor;
using engine::Color;
using engine::Object;
using engine::Ref;
using profile_desk::Words;

namespace {

constexpr engine::Vec2 Smallest{1130, 1080};                            // of this much all is seen in every window
constexpr Place Frame{409, 40, 1106, 951}, Inside{409, 125, 1106, 810}; // as large as a phone's window
constexpr Color Night = Color::Hex(0x050c1c), Line = Color::Hex(0x33393b);
constexpr float HeaderHeight = 57, StripHeight = 82;

} // namespace

Ref<Object> DeskProfile::Open()
{
    const auto screen = kit::NewScreen("MY PROFILE - VANTREL GLOBAL V471", kit::layer::Profile, Smallest);
    screen->Add<DeskProfile>();
    return screen;
}

void DeskProfile::Awake()
{
    const Ref<Object> screen(&Owner());
    const auto shield = kit::Shield(screen, "PROFILE BLOCKER", Night.WithAlpha(0.7f));
    frame =
        ui::Build(screen, {"VANTREL GLOBAL MY PROFILE ROOT", ui::Empty{}, ui::Centre{0, 0, desk::Width, desk::Height}});
    BuildFrame();
    constexpr const char* Names[] = {"PLAYER INFO TAB", "TRANSACTIONS TAB", "AVATAR TAB"};
    for (size_t i = 0; i < contents.size(); ++i) {
        const bool isAvatar = Tab(i) == Tab::Avatar;
        contents[i] =
            ui::Build(frame, {Names[i], ui::Empty{}, isAvatar ? ui::Centre{0, 0, desk::Width, desk::Height} : Inside});
        contents[i]->SetActive(false); // each is made when it is first looked at
    }
    contents[0]->Add<ProfileTab>(frame, [this] { SetTab(Tab::Avatar); });
    contents[1]->Add<TransactionsTab>();
    const auto avatar = contents[2]->Add<AvatarPage>();
    contents[2]->Add<ScreenLayout>(ScreenLayout::AvatarPage);
    SetTab(Tab::Profile);
    frame->Add<ScreenLayout>(ScreenLayout::Profile);
    kit::OnBack(*screen, [screen, avatar] {
        if (!avatar->LeaveShop()) ui::Vanish(screen);
    });
    ui::Appear(*shield, *frame);
}

void DeskProfile::BuildFrame()
{
    const ui::Centre place = Frame;
    const auto close = [this] { ui::Vanish(Ref<Object>(&Owner())); };
    const auto made = ui::Build(frame, {classic::Shadow(place, 14), {"FRAME", ui::Box{{}, ui::Touchable}, place}});
    const float header = HeaderHeight / Frame.h, strip = (HeaderHeight + StripHeight) / Frame.h;
    kit::Dress(*made[1], {16,
                          {{0, Color::Hex(0x141417)},
                           {header, Color::Hex(0x141417)},
                           {header, Color::Hex(0x1e2126)},
                           {strip, Color::Hex(0x191b1f)},
                           {strip, Color::Hex(0x232529)},
                           {1, Color::Hex(0x181819)}},
                          Color::Hex(0x6c757e),
                          1.6f});
    ui::Build(made[1], {{"LINE", ui::Box{Line}, ui::TopLeft{3, HeaderHeight, Frame.w - 6, 1.5f}},
                        {"LINE", ui::Box{Line}, ui::TopLeft{3, HeaderHeight + StripHeight, Frame.w - 6, 1.5f}},
                        {"TITLE", Words("My Profile", 31), ui::TopLeft{200, 4, Frame.w - 400, 50}},
                        {"CLOSE My Profile", classic::Close(close), ui::TopLeft{1056, 5, 46, 46}}});

    // One behind the other, however long they are in the player's language.
    constexpr const char* Names[] = {"My Profile", "Transactions", "Avatar"};
    constexpr float First = 451, Middle = 138, Gap = 42;
    float x = First;
    for (size_t i = 0; i < tabs.size(); ++i) {
        const auto label = ui::Build(frame, {"TAB " + std::string(Names[i]),
                                             Words(Names[i], 26, engine::White, Anchor::MiddleLeft), ui::Centre{}});
        tabs[i] = label->Get<ui::Text>();
        tabs[i]->isTarget = true;
        const float width = tabs[i]->PreferredWidth() + 2;
        ui::Put(*label, Place{x, Middle - 24, width, 48});
        label->Add<ui::Button>()->OnClick([this, i] { SetTab(Tab(i)); });
        kit::AddClickSound(*label);
        x += width + Gap;
        if (i + 1 < tabs.size())
            ui::Build(frame, {"SEP", ui::Box{Color::Hex(0x6c747e)}, Place{x - Gap / 2 - 1, Middle - 11, 2, 22}});
    }
    underline = ui::Build(frame, {"UNDERLINE", ui::Box{profile_desk::TabGold}, ui::Centre{0, 0, 10, 2.4f}});
}

void DeskProfile::SetTab(Tab tab)
{
    for (size_t i = 0; i < tabs.size(); ++i) {
        contents[i]->SetActive(tab == Tab(i));
        tabs[i]->color = tab == Tab(i) ? profile_desk::TabGold : engine::White;
    }
    const auto& chosen = tabs[size_t(tab)]->Pose();
    underline->transform.SetAnchoredPosition(chosen.AnchoredPosition() - engine::Vec2(0, 18));
    underline->transform.SetSizeDelta({chosen.SizeDelta().x, 2.4f});
}
