/*
 * Builds the row of keys above the desk's pages: four with a picture, and one that opens the
 * game's page in the browser. AddTo makes them all through one helper, which dresses the key,
 * gives it a lit plate for the press and asks mayPress before it opens what belongs to it. The
 * network's key is then dressed anew and gets a sign in place of a picture.
 */
#include "desk/home_keys.h"

#include "desk/coming_soon.h"
#include "desk/home/places.h"
#include "device/server_address.h"
#include "engine/data/text.h"
#include "engine/platform/services.h"
#include "engine/storage/assets.h"
#include "kit/button.h"
#include "kit/plate.h"
#include "rewards/slots/selector.h"
#include "shop/shop_window.h"

using engine::Color;

namespace {

const kit::Look Usual{12,
                      {{0, Color::Hex(0x35507e)}, {0.5f, Color::Hex(0x1d335c)}, {1, Color::Hex(0x122344)}},
                      Color::Hex(0x7fa3d8),
                      1.5f},
    Network{12, {{0, Color::Hex(0x599bff)}, {1, Color::Hex(0x2869df)}}, Color::Hex(0x9cc4f8), 1.5f};
const kit::Look Pressed{12, {{0, Color::Hex(0x6fb4f2)}, {1, Color::Hex(0x2464ad)}}, engine::White, 1.5f};

// The game's page on the social network. Until somebody packages its address, the page that the game server shows.
void OpenPage()
{
    // An absent text and one of blanks alone both end as an empty address, and then the server's
    // page opens.
    const std::string address(engine::Trim(engine::Assets::Text("DeskHome/Page").value_or("")));
    engine::platform::OpenBrowser(address.empty() ? GameServerAddress::Url("/") : address);
}

} // namespace

void HomeKeys::AddTo(const engine::Ref<engine::Object>& strip) const
{
    constexpr float Icon = 54; // of a key's width
    const auto key = [&](const char* name, const char* words, const desk::Place& place, std::function<void()> open) {
        // The key holds copies of mayPress and open, so it needs this HomeKeys no longer once it
        // is built. mayPress is asked at every press.
        const auto made =
            kit::AddKey(strip, name, words, place.In(desk::Strip), 23, [mayPress = mayPress, open = std::move(open)] {
                if (mayPress()) open();
            });
        kit::Dress(*made, Usual);
        const auto button = made->Get<ui::Button>();
        button->transition = ui::Button::Transition::Swap; // it lights up, where others grow dark
        button->pressedSprite = kit::Plate({place.w, place.h}, Pressed);
        return made;
    };
    const auto picturedKey = [&](const char* name, const char* words, const char* picture, const desk::Place& place,
                                 std::function<void()> open) {
        const auto made = key(name, words, place, std::move(open));
        ui::Put(*made->Find("CAPTION"), ui::Fill{Icon, 0, 8, 0});
        // Centre counts from the key's middle: a key 200 wide gets -73, which is 27 from its left
        // edge, the middle of the 54 that the caption leaves free.
        ui::Build(made, {"ICON", ui::Fitted(picture), ui::Centre{(Icon - place.w) / 2, 0, 46, 34}});
    };
    picturedKey("DESK SHOP", "Shop", "DeskHome/Shop", desk::Shop,
                [] { VRXMobileTourShopV3550::OpenForMobile("cues"); });
    picturedKey("DESK GET COINS", "Get FREE Coins", "DeskHome/Free Coins", desk::GetCoins, getCoins);
    picturedKey("DESK INVITE", "Invite", "DeskHome/Invite", desk::Invite,
                [] { VRXTopBarComingSoonV11::Show("Invite"); });
    picturedKey("SGW MOBILE SLOTS BUTTON", "Slots", "DeskHome/Slots", desk::Slots, [] { SGWSlotSelectorV1::Open(); });

    const auto like = key("FACEBOOK PAGE BUTTON", "Like", desk::Like, OpenPage);
    kit::Dress(*like, Network);
    ui::Put(*like->Find("CAPTION"), ui::Fill{10, 0, 42, 0});
    // The sign's middle is 25 from the right edge, so it takes up 11 to 39 there, within the
    // caption's margin of 42.
    const auto sign = ui::Build(like, {"SIGN", ui::Box{}, ui::Centre{desk::Like.w / 2 - 25, 0, 28, 28}});
    kit::Dress(*sign, {6, engine::White});
    ui::Build(sign, {"LETTER", ui::Label{"f", 26, ui::Bold, Color::Hex(0x1850aa)}, ui::Fill{}});
}
