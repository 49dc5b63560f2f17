#include "tournaments/cups/kit.h"

#include "avatars/avatar_view.h"
#include "kit/button.h"
#include "kit/looks.h"
#include "online/cups/service.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace cups {

namespace {

constexpr int SmallestLetters = 26;

} // namespace

Ref<Object> AddPanel(Ref<Object> parent, std::string name, const ui::TopLeft& place, const Look& look)
{
    const auto panel = ui::Build(parent, {std::move(name), ui::Box{}, place});
    kit::Dress(*panel, look);
    return panel;
}

Ref<Object> AddWindow(Ref<Object> parent, std::string name, const ui::TopLeft& place, const std::string& title)
{
    constexpr float Rim = 5;
    const float header = title.empty() ? 0 : WindowHeader;
    const auto window = AddPanel(parent, std::move(name), place, kit::looks::Window(place.h, header));
    const auto inside = ui::Build(window, {"Light", ui::Empty{}, ui::Fill{Rim, Rim, Rim, Rim}});
    inside->Add<ui::RectMask>();
    kit::AddLight(inside, "Light from above",
                  ui::TopLeft{-0.12f * place.w, header / 2 - 0.75f * place.h, 1.24f * place.w, 1.5f * place.h},
                  Color::Hex(0x5c9bef).WithAlpha(0.2f));
    if (header > 0)
        kit::ShadeLetters(*ui::Build(window, Words("Window title", title, {110, 0, place.w - 220, header}, 46)));
    return window;
}

ui::Piece Words(std::string name, std::string text, const ui::TopLeft& place, float size, const Color& color,
                engine::Anchor alignment)
{
    return {std::move(name), ui::Label{std::move(text), size, ui::Bold, color, alignment}.ShrinksTo(int(size * 0.55f)),
            place};
}

Ref<Object> AddButton(Ref<Object> parent, const std::string& name, const std::string& caption, const ui::TopLeft& place,
                      const Look& look, float letters, std::function<void()> click)
{
    const auto panel = AddPanel(parent, name, place, look);
    panel->Get<ui::Image>()->isTarget = true;
    const auto button = panel->Add<ui::Button>();
    button->graphic = panel->Get<ui::Image>();
    kit::AddClickSound(*panel);
    button->OnClick(std::move(click));
    if (!caption.empty()) {
        const auto words = ui::Build(panel, Words("Label", caption, {8, 0, place.w - 16, place.h}, letters));
        words->Add<ui::Shadow>()->offset = {0, -2};
    }
    return panel;
}

Ref<Object> AddContinue(Ref<Object> parent, const std::string& name, const ui::TopLeft& place, float letters,
                        std::function<void()> click)
{
    constexpr float Rim = 5;
    kit::AddLight(parent, "Waiting light",
                  ui::TopLeft{place.x - place.w * 0.12f, place.y - place.h * 0.5f, place.w * 1.24f, place.h * 2},
                  Color::Hex(0xffc642).WithAlpha(0.5f));
    Look rim = kit::looks::Hot;
    rim.radius = 18;
    AddPanel(parent, "Waiting rim", {place.x - Rim, place.y - Rim, place.w + 2 * Rim, place.h + 2 * Rim}, rim);
    return ui::Build(parent,
                     {name, kit::Button("Continue Tournament", std::move(click), kit::Style::Orange, letters), place});
}

Ref<Object> AddCapsule(Ref<Object> parent, const std::string& name, const std::string& caption,
                       const ui::TopLeft& place, float letters, bool isBlue, std::function<void()> click)
{
    const auto button =
        ui::Build(parent, {name, kit::Button(caption, std::move(click), kit::Style::Plain, letters), place});
    Look look{.radius = 1000,
              .colors = {{0, Color::Hex(0xff8a5c)}, {0.48f, Color::Hex(0xee4b26)}, {1, Color::Hex(0xa91e09)}},
              .rim = Color::Hex(0x5e1206),
              .rimWidth = 1.4f,
              .light = 1.7f,
              .gloss = 0.22f,
              .shadow = {4, 8, 0.45f}};
    if (isBlue) {
        look.colors = {{0, Color::Hex(0x5cb2f5)}, {0.48f, Color::Hex(0x2a78d6)}, {1, Color::Hex(0x1554b0)}};
        look.rim = Color::Hex(0x082044);
    }
    kit::Dress(*button, look);
    const auto words = button->Find("CAPTION");
    ui::Put(*words, ui::Fill{34, 0, 34, 0}); // clear of the round ends
    words->Get<ui::Text>()->wraps = false;
    return button;
}

void AddAmount(Ref<Object> parent, const std::string& amount, const ui::TopLeft& place, float size,
               const std::string& words, bool atEnd, const Color& color)
{
    const ui::Label label{"", size, ui::Bold, color, engine::Anchor::MiddleLeft};
    const auto made = ui::Build(parent, {{"Amount words", label, ui::TopLeft{}},
                                         {"Prize coin", ui::Fitted(Common + "VRXOrig text_cSymbol"), {}},
                                         {"Coin amount", label, ui::TopLeft{}}});
    const auto before = made[0]->Get<ui::Text>(), number = made[2]->Get<ui::Text>();
    before->wraps = number->wraps = false;
    before->SetValue(words);
    number->SetValue(amount);
    float coin = 0, gap = 0, first = 0, all = 0;
    for (;; number->fontSize = --before->fontSize) {
        coin = std::round(float(number->fontSize) * 1.2f);
        gap = float(number->fontSize) / 4;
        first = words.empty() ? 0 : before->PreferredWidth() + gap;
        all = first + coin + gap + number->PreferredWidth();
        if (all <= place.w || number->fontSize <= SmallestLetters) break;
    }
    const float left = place.x + (place.w - all) / (atEnd ? 1 : 2), middle = place.y + place.h / 2;
    ui::Put(*made[0], ui::TopLeft{left, place.y, first, place.h});
    ui::Put(*made[1], ui::TopLeft{left + first, middle - coin / 2, coin, coin});
    ui::Put(*made[2], ui::TopLeft{left + first + coin + gap, place.y, all - first - coin, place.h});
    for (const auto& text : {made[0], made[2]}) kit::ShadeLetters(*text);
}

void ShowFace(Ref<Object> slot, const LegendTournamentPlayer* player)
{
    if (!player) return;
    if (player->uid == Service().LocalUid())
        PoolAvatarHudView::TryAttach(slot);
    else if (!PoolAvatarHudView::TryAttachTopAvatarV1225659(slot, player->avatar_data)) {
        AvatarSyncPacket plain = FaceForName(player->name);
        if (!player->photoURL.empty()) {
            plain = {};
            plain.photoUrl = player->photoURL;
        }
        PoolAvatarHudView::TryAttachTopAvatarV1225659(slot, engine::ToJson(plain));
    }
}

} // namespace cups
