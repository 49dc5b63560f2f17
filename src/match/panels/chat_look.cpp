#include "match/panels/chat_look.h"

#include "device/prefs.h"
#include "engine/storage/preferences.h"

#include <algorithm>
#include <string>

using engine::Preferences;

namespace {

constexpr float Reach = 900, LeastLetters = 0.75f, MostLetters = 1.35f;
constexpr float PageUnits = 2400 / 1250.0f; // what is stored counts on a narrower page

// Each value with the name and the number under which it is kept as long as nobody has moved it.
template <class Look, class Visitor>
void EachPlace(Look& look, Visitor&& visit)
{
    visit("VRX_V126_CHAT_LOCAL_BUBBLE_X", look.own.x, 480, PageUnits);
    visit("VRX_V1111_CHAT_LOCAL_BUBBLE_Y", look.own.y, 79, 1);
    visit("VRX_V126_CHAT_OPP_BUBBLE_RIGHT_X", look.opponents.x, 770, PageUnits);
    visit("VRX_V1111_CHAT_OPP_BUBBLE_Y", look.opponents.y, 79, 1);
}
const std::string Scale = "VRX_V1064_DONOR_CHAT_FONT_SCALE";

} // namespace

// Asked in every frame, read only after something stored has changed.
const ChatLook& ChatLook::Now()
{
    static ChatLook look;
    static unsigned seen = ~0u;
    if (std::exchange(seen, Preferences::Version()) == Preferences::Version()) return look;
    look = {};
    EachPlace(look, [](const std::string& key, float& moved, float usual, float unit) {
        moved = std::clamp((Preferences::GetFloat(key, usual) - usual) * unit, -Reach, Reach);
    });
    look.letters = std::clamp(Preferences::GetFloat(Scale, look.letters), LeastLetters, MostLetters);
    return look;
}

void ChatLook::Save() const
{
    EachPlace(*this, [](const std::string& key, float moved, float usual, float unit) {
        VRXPrefsV1::SetFloat(key, usual + std::clamp(moved, -Reach, Reach) / unit);
    });
    VRXPrefsV1::SetFloat(Scale, std::clamp(letters, LeastLetters, MostLetters));
    VRXPrefsV1::Save();
}
