#include "match/panels/chat_look.h"

#include "device/doors.h"
#include "device/prefs.h"
#include "engine/storage/preferences.h"
#include "match/presentation/match_page.h"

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

std::string GroupKey(const char* value)
{
    constexpr PhoneOrDesk<const char*> Group{"VRX_V260_MOBILE_CHAT_GROUP_L", "VRX_V260_CHAT_GROUP_L"};
    return Group.Here() + std::to_string(ChatLook::level) + "_" + value;
}

Vec2 InReach(Vec2 moved)
{
    const Rect& reach = ChatLook::WindowReach();
    return glm::clamp(moved, Vec2(reach.x, reach.y), Vec2(reach.Right(), reach.Top()));
}

} // namespace

// On a phone it stands at the right edge, at a desk at the lower left.
const Rect& ChatLook::WindowReach()
{
    static constexpr PhoneOrDesk<Rect> Reach{{-1850, -130, 1850, 140}, {-150, -330, 1450, 330}};
    return Reach.Here();
}

// Asked in every frame, read only after something stored has changed.
const ChatLook& ChatLook::Now()
{
    static ChatLook look;
    static std::pair<unsigned, int> seen{~0u, 0};
    const std::pair now(Preferences::Version(), level);
    if (std::exchange(seen, now) == now) return look;
    look = {};
    EachPlace(look, [](const std::string& key, float& moved, float usual, float unit) {
        moved = std::clamp((Preferences::GetFloat(key, usual) - usual) * unit, -Reach, Reach);
    });
    if (Preferences::GetInt(GroupKey("HAS")) == 1) // world units, y up
        look.window = InReach(Vec2(Preferences::GetFloat(GroupKey("X")), -Preferences::GetFloat(GroupKey("Y"))) *
                              MatchPage::UnitsPerWorldUnit);
    look.letters = std::clamp(Preferences::GetFloat(Scale, look.letters), LeastLetters, MostLetters);
    return look;
}

void ChatLook::Save() const
{
    EachPlace(*this, [](const std::string& key, float moved, float usual, float unit) {
        VRXPrefsV1::SetFloat(key, usual + std::clamp(moved, -Reach, Reach) / unit);
    });
    const Vec2 place = InReach(window) / MatchPage::UnitsPerWorldUnit;
    for (const auto& [name, value] : {std::pair("X", place.x), {"Y", -place.y}, {"Z", 0.0f}, {"RZ", 0.0f}})
        VRXPrefsV1::SetFloat(GroupKey(name), value);
    for (const char* scale : {"SX", "SY", "SZ"}) VRXPrefsV1::SetFloat(GroupKey(scale), 1);
    VRXPrefsV1::SetInt(GroupKey("HAS"), window != Vec2(0, 0));
    VRXPrefsV1::SetFloat(Scale, std::clamp(letters, LeastLetters, MostLetters));
    VRXPrefsV1::Save();
}
