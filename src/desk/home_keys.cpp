#include "desk/home_keys.h"

#include "desk/coming_soon.h"
#include "desk/home/places.h"
#include "kit/button.h"
#include "kit/plate.h"
#include "rewards/slots/selector.h"
#include "shop/shop_window.h"

using engine::Color;

namespace {

const kit::Look Usual{12,
                      {{0, Color::Hex(0x35507e)}, {0.5f, Color::Hex(0x1d335c)}, {1, Color::Hex(0x122344)}},
                      Color::Hex(0x7fa3d8),
                      1.5f};
const kit::Look Pressed{12, {{0, Color::Hex(0x6fb4f2)}, {1, Color::Hex(0x2464ad)}}, engine::White, 1.5f};

} // namespace

void HomeKeys::AddTo(const engine::Ref<engine::Object>& strip) const
{
    const auto key = [&](const char* name, const char* words, const char* picture, const desk::Place& place,
                         std::function<void()> open) {
        const auto made =
            kit::AddKey(strip, name, words, place.In(desk::Strip), 23, [mayPress = mayPress, open = std::move(open)] {
                if (mayPress()) open();
            });
        kit::Dress(*made, Usual);
        const auto button = made->Get<ui::Button>();
        button->transition = ui::Button::Transition::Swap; // it lights up, where others grow dark
        button->pressedSprite = kit::Plate({place.w, place.h}, Pressed);
        ui::Put(*made->Find("CAPTION"), ui::Fill{54, 0, 8, 0});
        ui::Build(made, {"ICON", ui::Picture{picture, {}, true}, ui::Centre{27 - place.w / 2, 0, 46, 34}});
    };
    key("DESK SHOP", "Shop", "DeskHome/Shop", desk::Shop, [] { VRXMobileTourShopV3550::OpenForMobile("cues"); });
    key("DESK GET COINS", "Get FREE Coins", "DeskHome/Free Coins", desk::GetCoins, getCoins);
    key("DESK INVITE", "Invite", "DeskHome/Invite", desk::Invite, [] { VRXTopBarComingSoonV11::Show("Invite"); });
    key("SGW MOBILE SLOTS BUTTON", "Slots", "DeskHome/Slots", desk::Slots, [] { SGWSlotSelectorV1::Open(); });
}
