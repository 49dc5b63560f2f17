/*
 * Builds a window over the given parent in which the player types, saves or clears a numeric
 * profile ID. Both actions change the ID on the device first, then show the result in the status
 * line and have the online side send an update. The window keeps no state of its own: the
 * functions behind the buttons hold handles to the field and the status text.
 */
#include "profile/facebook_dialog.h"

#include "device/facebook_link.h"
#include "kit/button.h"
#include "kit/field.h"
#include "kit/window.h"
#include "online/online_runtime.h"
#include "online/session/own_news.h"
#include "profile/profile_sheet.h"

using engine::Color;
using engine::Object;
using engine::Ref;
using Link = PoolFacebookProfileLinkV1;

void FacebookDialog::Open(Ref<Object> parent)
{
    using engine::Anchor;
    using profile::Pixel;
    // The corner goes with the size of the board, which is placed by its middle: 710 + 980 / 2 =
    // 1200 and 280 + 520 / 2 = 540. Whoever resizes the board has to move the corner by half the
    // change.
    constexpr kit::Sheet On{Pixel, 710, 280};
    const auto cover = ui::Build(parent, {"FACEBOOK PROFILE EDITOR MODAL V1", ui::Empty{}, ui::Fill{}});
    const auto board = kit::BuildWindow(cover, {.title = "Facebook Profile",
                                                .place = {0, 0, 980 * Pixel, 520 * Pixel},
                                                .header = 92 * Pixel,
                                                .letters = 48 * Pixel});
    const auto made = ui::Build(
        board,
        {{"FIXED FACEBOOK PROFILE URL PREFIX",
          kit::Words(Link::UrlPrefix, 30, Anchor::MiddleCenter, Color::Hex(0x9ab7f1)), On(740, 390, 920, 50)},
         {"FACEBOOK NUMERIC ID ONLY",
          kit::Field({.hint = kit::Words("Numeric Facebook ID only", 30, Anchor::MiddleLeft, Color::Hex(0x8d9cb8)),
                      .limit = 20}),
          On(750, 456, 570, 88)},
         {"FACEBOOK ID SAVE STATUS", kit::Words("Digits only - no URLs", 28, Anchor::MiddleLeft, Color::Hex(0xb8c7dd)),
          On(756, 572, 560, 50)},
         {"FACEBOOK LINK HELP",
          kit::Words("Enter only the Facebook profile number (no URLs).", 28, Anchor::MiddleCenter,
                     Color::Hex(0xb8c7dd)),
          On(740, 698, 920, 50)}});
    // `made` follows the order of the list above: 1 is the field and 2 the status line. A new
    // entry in between shifts these indices.
    const auto field = made[1]->Get<ui::InputField>();
    field->digits = true;
    field->SetValue(Link::GetOwnId(), false);

    const auto say = [status = made[2]->Get<ui::Text>()](const char* text, Color color) {
        status->SetValue(text);
        status->color = color;
    };
    // The handles are captured by value, since `Open` has long returned when a button is pressed.
    const auto save = [field, say] {
        // A refused ID ends here: the typed text stays for correction, and no update is sent.
        if (!Link::TrySaveOwnId(field->Value())) return say("Enter numbers only (1-20)", Color::Hex(0xff7f7f));
        // Read back from the store, so that the field shows what was really kept.
        field->SetValue(Link::GetOwnId(), false);
        say("Saved on this device", Color::Hex(0x68e090));
        PoolOnlineRuntime::Ensure()->news.SendFacebookProfileUpdateV1();
    };
    const auto clear = [field, say] {
        Link::ClearOwnId();
        field->SetValue("", false);
        say("ID cleared on device", Color::Hex(0xa6cfff));
        PoolOnlineRuntime::Ensure()->news.SendFacebookProfileUpdateV1();
    };
    field->Confirmed.Always(save);
    ui::Build(board, {{"SAVE FACEBOOK ID", kit::Button("SAVE", save, kit::Style::Go), On(1350, 456, 300, 88)},
                      {"REMOVE FACEBOOK ID", kit::Button("CLEAR", clear), On(1350, 560, 300, 80)}});
}
