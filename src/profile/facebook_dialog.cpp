#include "profile/facebook_dialog.h"

#include "device/player_identity.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "engine/data/digest.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"
#include "kit/button.h"
#include "kit/window.h"
#include "online/online_runtime.h"
#include "online/session/account_sync.h"

using engine::Color;
using engine::Object;
using engine::Ref;
using Link = PoolFacebookProfileLinkV1;

namespace {

std::string Key()
{
    return prefs::FacebookId + engine::Sha256::HexOf("FIREBASE:" + PlayerIdentity::Id()).substr(0, 24);
}

} // namespace

std::optional<std::string> Link::Valid(std::string_view text)
{
    text = engine::Trim(text);
    if (text.empty() || text.size() > 20 || text.find_first_not_of("0123456789") != text.npos ||
        text.find_first_not_of('0') == text.npos)
        return std::nullopt;
    return std::string(text);
}

std::string Link::GetOwnId() { return Valid(engine::Preferences::GetString(Key())).value_or(""); }

bool Link::WasCleared() { return engine::Preferences::Has(Key()) && GetOwnId().empty(); }

bool Link::TrySaveOwnId(std::string_view text)
{
    const auto id = Valid(text);
    if (!id) return false;
    VRXPrefsV1::SetString(Key(), *id);
    VRXPrefsV1::Save();
    return true;
}

void Link::NoteTold()
{
    if (!WasCleared()) return;
    VRXPrefsV1::DeleteKey(Key());
    VRXPrefsV1::Save();
}

void Link::ClearOwnId()
{
    VRXPrefsV1::SetString(Key(), "");
    VRXPrefsV1::Save();
}

void FacebookDialog::Open(Ref<Object> parent)
{
    const auto cover = ui::Build(parent, {"FACEBOOK PROFILE EDITOR MODAL V1", ui::Empty{}, ui::Fill{}});
    const auto board = kit::BuildWindow(cover, {.title = "Facebook Profile", .place = {0, 12, 560, 300}});
    const auto made = ui::Build(
        board, {{"FIXED FACEBOOK PROFILE URL PREFIX", ui::Label{Link::UrlPrefix, 17, false, Color::Hex(0x9ab7f1)},
                 ui::Centre{0, 52, 520, 30}},
                {"FACEBOOK NUMERIC ID ONLY",
                 ui::Box{Color::Hex(0x0b0d12), true},
                 ui::Centre{-71, 2, 330, 48},
                 {{"PLACEHOLDER",
                   ui::Label{"Numeric Facebook ID only", 18, false, Color::Hex(0x79879f), engine::Anchor::MiddleLeft},
                   ui::Fill{14, 2, 14, 2}},
                  {"TEXT", ui::Label{"", 21, false, {}, engine::Anchor::MiddleLeft}, ui::Fill{14, 2, 14, 2}}}},
                {"FACEBOOK ID SAVE STATUS",
                 ui::Label{"Digits only - no URLs", 16, false, Color::Hex(0xb8c7dd), engine::Anchor::MiddleLeft},
                 ui::Centre{-71, -52, 330, 30}},
                {"FACEBOOK LINK HELP",
                 ui::Label{"Enter only the Facebook profile number (no URLs).", 15, false, Color::Hex(0x9ea9ba)},
                 ui::Centre{0, -100, 520, 26}}});
    const auto field = made[1]->Add<ui::InputField>();
    field->placeholder = made[1]->Child(0)->Get<ui::Text>();
    field->text = made[1]->Child(1)->Get<ui::Text>();
    field->limit = 20;
    field->digits = true;
    field->SetValue(Link::GetOwnId(), false);

    const auto say = [status = made[2]->Get<ui::Text>()](const char* text, Color color) {
        status->SetValue(text);
        status->color = color;
    };
    kit::AddKey(board, "SAVE FACEBOOK ID", "SAVE", {186, 2, 130, 48}, 19, [field, say] {
        if (!Link::TrySaveOwnId(field->Value())) return say("Enter numbers only (1-20)", Color::Hex(0xff7f7f));
        field->SetValue(Link::GetOwnId(), false);
        say("Saved on this device", Color::Hex(0x68e090));
        PoolOnlineRuntime::Ensure()->account.SendFacebookProfileUpdateV1();
    });
    kit::AddKey(board, "REMOVE FACEBOOK ID", "CLEAR", {186, -52, 130, 40}, 17, [field, say] {
        Link::ClearOwnId();
        field->SetValue("", false);
        say("ID cleared on device", Color::Hex(0xa6cfff));
        PoolOnlineRuntime::Ensure()->account.SendFacebookProfileUpdateV1();
    });
}
