#include "tournaments/cups/kit.h"

#include "avatars/avatar_view.h"
#include "kit/button.h"
#include "online/cups/service.h"

#include <cmath>
#include <cstdio>

namespace cups {

Ref<Object> AddPanel(Ref<Object> parent, std::string name, const ui::TopLeft& place, const Look& look)
{
    const auto panel = ui::Build(parent, {std::move(name), ui::Box{}, place});
    kit::Dress(*panel, look);
    return panel;
}

ui::Piece Words(std::string name, std::string text, const ui::TopLeft& place, float size, const Color& color,
                engine::Anchor alignment)
{
    return {std::move(name), ui::Label{std::move(text), size, ui::Bold, color, alignment, {}, int(size * 0.55f)},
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

Ref<Object> AddPaintedButton(Ref<Object> parent, const std::string& name, const std::string& caption,
                             const ui::TopLeft& place, float letters, std::function<void()> click)
{
    const auto button = ui::Build(parent, {name, ui::Press{"", caption, std::move(click), letters}, place});
    button->Get<ui::Image>()->color = engine::Clear;
    kit::AddClickSound(*button);
    return button;
}

void AddAmount(Ref<Object> parent, const std::string& amount, const ui::TopLeft& place, float size)
{
    const float coin = size + 4, gap = size / 4;
    const auto made = ui::Build(
        parent, {{"Prize coin", ui::Picture{Common + "VRXOrig text_cSymbol", {}, true}, ui::TopLeft{}},
                 {"Coin amount", ui::Label{amount, size, ui::Bold, {}, engine::Anchor::MiddleLeft}, ui::TopLeft{}}});
    const auto text = made[1]->Get<ui::Text>();
    text->wraps = false;
    text->foreign = true;
    const float width = text->PreferredWidth(), left = place.x + (place.w - coin - gap - width) / 2;
    ui::Put(*made[0], ui::TopLeft{left, place.y + (place.h - coin) / 2, coin, coin});
    ui::Put(*made[1], ui::TopLeft{left + coin + gap, place.y, width + 4, place.h});
}

void ShowFace(Ref<Object> slot, const LegendTournamentPlayer* player)
{
    if (!player) return;
    if (player->uid == Service().LocalUid())
        PoolAvatarHudView::TryAttach(slot);
    else if (!PoolAvatarHudView::TryAttachTopAvatarV1225659(slot, player->avatar_data) && !player->photoURL.empty()) {
        AvatarSyncPacket photo;
        photo.photoUrl = player->photoURL;
        PoolAvatarHudView::TryAttachTopAvatarV1225659(slot, engine::ToJson(photo));
    }
}

} // namespace cups
