#include "desk/profile/avatar_page.h"

#include "avatars/avatar_editor.h"
#include "desk/home/places.h"
#include "desk/profile/parts.h"
#include "desk/profile/select_page.h"

using desk::Place;
using engine::Object;
using engine::Ref;
using profile_desk::Plate;

void AvatarPage::Awake()
{
    struct Mode {
        const char *name, *caption, *page;
    };
    constexpr Mode Modes[] = {{"SELECT AVATAR BUTTON", "SELECT", "AVATAR SELECT ROOT - VIDEO FLOW"},
                              {"EDIT AVATAR BUTTON", "EDIT", "AVATAR EDIT ROOT"}};
    const Ref<Object> content(&Owner());
    for (size_t i = 0; i < std::size(Modes); ++i) {
        keys[i] = profile_desk::AddKey(content, Modes[i].name, Modes[i].caption, Plate::Blue,
                                       Place{447 + 168 * float(i), 214, 138, 40}, 21,
                                       [this, i] { SetAvatarMode(AvatarMode(i)); });
        pages[i] = ui::Build(content, {Modes[i].page, ui::Empty{}, ui::Fill{}});
        pages[i]->SetActive(false);
    }
    pages[0]->Add<SelectPage>(*this);
    VRXAvatarPlusProfilePage::Attach(ui::Build(pages[1], {"EDITOR", ui::Empty{}, Place{425, 270, 1072, 640}}));
    status = ui::Build(content,
                       {"AVATAR STATUS", profile_desk::Words("", 18, profile_desk::Gold, engine::Anchor::MiddleRight),
                        Place{682, 958, 800, 30}})
                 ->Get<ui::Text>();
    SetAvatarMode(AvatarMode::Select);
}

void AvatarPage::SetAvatarMode(AvatarMode mode)
{
    Say("");
    for (size_t i = 0; i < pages.size(); ++i) {
        const bool isChosen = AvatarMode(i) == mode;
        pages[i]->SetActive(isChosen);
        profile_desk::Dress(*keys[i], isChosen ? Plate::Gold : Plate::Blue, 12);
    }
}

void AvatarPage::Say(std::string_view text) { status->SetValue(text); }
