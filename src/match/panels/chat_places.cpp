#include "match/panels/chat_places.h"

#include "device/doors.h"
#include "engine/input/input.h"
#include "match/layout/packaged_record.h"
#include "match/panels/chat_look.h"
#include "match/presentation/match_page.h"

#include <algorithm>

using engine::Vec2;

namespace chat_places {

namespace {

constexpr float PageWidth = 2400;
constexpr Rect Toggle{-133, 143, 84, 82}, Mute{-230, 143, 84, 82};
constexpr float ButtonInset = 37, PanelInset = 10, Left = -474, TextHeight = 58;
constexpr Vec2 QuickSize{214, 66}, QuickPitch{220, 73};
constexpr float BubbleTop = 138, NameFromMiddle = 545;

constexpr Vec2 DeskPanel{152, -62}; // how it is moved there
constexpr Rect DeskMute{622, 934, 62, 58};
constexpr float DeskMiddle = 960;

// What authors have packaged for the phone's button: its corner on a page of 1250 x 1080, and how large it is.
struct ButtonLayout {
    float X = 505, Y = 995, Size = 1;
    RECORD(ButtonLayout, X, Y, Size)
};

const Rect& PlaceOfToggle()
{
    static const Rect place = [] {
        const auto layout =
            ReadPackaged<ButtonLayout>("VRXMobileChatButtonLayoutV1225624", {}, "The chat button's place: ");
        if (!layout) return Toggle;
        const float size = std::clamp(layout->Size, 0.6f, 2.5f);
        return Rect{layout->X * PageWidth / 1250, layout->Y, Toggle.w * size, Toggle.h * size};
    }();
    return place;
}

Rect At(Rect place, float inset, Vec2 moved = ChatLook::Now().window)
{
    place.x += moved.x;
    place.y += moved.y;
    const Rect r = IsPhone() ? MatchPage().Place(place, inset) : MatchPage::AtDesk(place);
    return {r.x / Unit(), r.y / Unit(), place.w, place.h};
}

} // namespace

float Unit() { return IsPhone() ? MatchPage().scale : MatchPage::DeskUnit(); }
float OpenTop() { return IsPhone() ? 236 : 400; }
float ClosedTop() { return TextTop() - (IsPhone() ? 68 : 8); }
bool IsOverKeyboard()
{
    using engine::TouchKeyboard;
    return IsPhone() && TouchKeyboard::IsSupported() && TouchKeyboard::State() == TouchKeyboard::Status::Visible;
}
float TextTop() { return IsOverKeyboard() ? 456 : 996; }
float Bottom() { return TextTop() + 72; }

Rect InPanel(float x, float y, float w, float h)
{
    return IsPhone() ? At({Left + x, y, w, h}, PanelInset) : At({DeskPanel.x + x, DeskPanel.y + y, w, h}, 0);
}

Rect ToggleKey() { return At(PlaceOfToggle(), ButtonInset); }
Rect MuteKey() { return IsPhone() ? At(Mute, ButtonInset) : At(DeskMute, 0); }
Rect QuickKey(size_t i)
{
    return InPanel(13 + QuickPitch.x * float(i % 2), QuickTop + QuickPitch.y * float(i / 2), QuickSize.x, QuickSize.y);
}
Rect HiKey() { return InPanel(13, TextTop(), 84, TextHeight); }
Rect TextField() { return InPanel(105, TextTop(), 268, TextHeight); }
Rect SendKey() { return InPanel(381, TextTop(), 66, TextHeight); }

Vec2 BubbleOf(bool isOpponent)
{
    const float aside = isOpponent ? NameFromMiddle : -NameFromMiddle;
    if (!IsPhone()) return At({DeskMiddle + aside, BubbleTop, 0, 0}, 0, {0, 0}).Center();
    const MatchPage page;
    return {page.width / 2 - page.ViewCenterX() * MatchPage::UnitsPerWorldUnit + aside, BubbleTop};
}

} // namespace chat_places
