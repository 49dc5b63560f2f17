#include "match/panels/chat_look.h"

#include "device/prefs.h"
#include "engine/storage/preferences.h"

#include <algorithm>
#include <string>

using engine::Preferences;

namespace {

constexpr float Reach = 900, LeastLetters = 0.75f, MostLetters = 1.35f;

// Each value with its name and limits.
template <class Look, class Visitor>
void EachValue(Look& look, Visitor&& visit)
{
    const std::string prefix = "VRX_CHAT_LOOK_";
    visit(prefix + "OWN_X", look.own.x, -Reach, Reach);
    visit(prefix + "OWN_Y", look.own.y, -Reach, Reach);
    visit(prefix + "OPPONENT_X", look.opponents.x, -Reach, Reach);
    visit(prefix + "OPPONENT_Y", look.opponents.y, -Reach, Reach);
    visit("VRX_V1064_DONOR_CHAT_FONT_SCALE", look.letters, LeastLetters, MostLetters);
}

} // namespace

// Asked in every frame, read only after something stored has changed.
const ChatLook& ChatLook::Now()
{
    static ChatLook look;
    static unsigned seen = ~0u;
    if (std::exchange(seen, Preferences::Version()) == Preferences::Version()) return look;
    look = {};
    EachValue(look, [](const std::string& key, float& value, float least, float most) {
        value = std::clamp(Preferences::GetFloat(key, value), least, most);
    });
    return look;
}

void ChatLook::Save() const
{
    EachValue(*this, [](const std::string& key, float value, float least, float most) {
        VRXPrefsV1::SetFloat(key, std::clamp(value, least, most));
    });
    VRXPrefsV1::Save();
}
