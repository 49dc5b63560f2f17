/*
 * Switches a player's avatar page between choosing, editing and buying. Awake makes a key and an
 * empty page for each mode; SetAvatarMode then activates one page, turns its key gold and the
 * others blue. The pages get this component by reference, and messages go through Say to one
 * shared status line.
 */
#include "desk/profile/avatar_page.h"

#include "avatars/avatar_layers.h"
#include "desk/home/places.h"
#include "desk/profile/edit_page.h"
#include "desk/profile/parts.h"
#include "desk/profile/select_page.h"
#include "desk/profile/shop_page.h"
#include "desk/profile/wear.h"
#include "desk/profile/worn.h"

#include <algorithm>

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
                              {"EDIT AVATAR BUTTON", "EDIT", "AVATAR EDIT ROOT"},
                              {"SHOP AVATAR BUTTON", "SHOP", "VANTREL GLOBAL AVATAR SHOP - INLINE"}};
    const Ref<Object> content(&Owner());
    // The index ties these together: Modes, keys, pages and AvatarMode must keep the same order.
    // The keys stand 168 apart, at 447, 615 and 783.
    for (size_t i = 0; i < std::size(Modes); ++i) {
        keys[i] = profile_desk::AddKey(content, Modes[i].name, Modes[i].caption, Plate::Blue,
                                       Place{447 + 168 * float(i), 214, 138, 40}, 21,
                                       [this, i] { SetAvatarMode(AvatarMode(i)); });
        pages[i] = ui::Build(content, {Modes[i].page, ui::Empty{}, ui::Fill{}});
        pages[i]->SetActive(false); // each is made when it is first looked at
    }
    status = ui::Build(content,
                       {"AVATAR STATUS", profile_desk::Words("", 18, profile_desk::Gold, engine::Anchor::MiddleRight),
                        Place{682, 958, 800, 30}})
                 ->Get<ui::Text>();
    pages[0]->Add<SelectPage>(*this);
    editor = pages[1]->Add<EditPage>(*this);
    pages[2]->Add<AccessoryShop>(*this);
    SetAvatarMode(AvatarMode::Select);
}

void AvatarPage::SetAvatarMode(AvatarMode mode)
{
    // This clears the status line, so a message for the new page has to be said afterwards, as
    // EditPart does.
    Say("");
    for (size_t i = 0; i < pages.size(); ++i) {
        const bool isChosen = AvatarMode(i) == mode;
        pages[i]->SetActive(isChosen);
        profile_desk::Dress(*keys[i], isChosen ? Plate::Gold : Plate::Blue, 12);
    }
    // The page must be active by now, since Pick draws with what EditPage makes in its Awake.
    if (mode == AvatarMode::Edit) editor->Pick(lastPutOn);
}

bool AvatarPage::LeaveShop()
{
    const auto& shop = pages[size_t(AvatarMode::Shop)];
    if (!shop || !shop->IsActiveInHierarchy()) return false;
    SetAvatarMode(AvatarMode::Edit);
    return true;
}

void AvatarPage::EditPart()
{
    const AvatarLayers layers = worn::Shown();
    const auto thing = std::ranges::find_if(layers, [](const auto& layer) { return !layer.IsBase(); });
    if (thing == layers.end()) return Say("EQUIP AN ACCESSORY FIRST");
    // The last thing put on is kept while it is still worn; otherwise the lowest accessory in the
    // stack takes its place.
    if (!worn::Has(lastPutOn)) lastPutOn = thing->n;
    SetAvatarMode(AvatarMode::Edit);
    Say("POSITION EDIT: " + avatar_wear::NameOf(lastPutOn));
}

void AvatarPage::Say(std::string_view text) { status->SetValue(text); }
