#include "tournaments/cups/header.h"

#include "avatars/avatar_view.h"
#include "device/player_identity.h"
#include "engine/graphics/shapes.h"
#include "kit/home_layout.h"
#include "lobby/balance_pills.h"
#include "rewards/top_up.h"
#include "tournaments/cups/kit.h"
#include "tournaments/cups/overlay.h"

#include <algorithm>

namespace cups {

void AddHeader(Ref<Object> screen)
{
    const auto header = ui::Build(screen, {"Account", ui::Empty{}, ui::Centre{0, 0, home::Width, home::Height}});
    const engine::Rect room = screen->transform.LocalRect();
    const float scale = std::min(room.w / home::Width, room.h / home::Height);
    header->transform.SetLocalScale(scale);
    header->transform.SetAnchoredPosition({0, (room.h - home::Height * scale) / 2}); // at the upper edge
    const Look look{26, {{0, Color::Hex(0x2f7fe0)}, {1, Color::Hex(0x124a9c)}}, Color::Hex(0x9fd0ff), 2};
    const auto back =
        AddButton(header, "Back to the home", "", {16, 29, 52, 52}, look, 0, [] { LegendTournamentUI::CloseShared(); });
    const auto arrow = ui::Build(back, {"Arrow", ui::Empty{}, ui::Centre{0, 0, 52, 52}})->Add<ui::Shape>();
    arrow->isTarget = false;
    for (const engine::Vec2 corner : {engine::Vec2(7, 12), {7, -12}, {-11, 0}})
        arrow->triangles.push_back({corner, engine::White});

    const auto face = ui::Build(header, {"Local portrait",
                                         ui::Box{Color::Hex(0x16305c)},
                                         ui::TopLeft{84, 24, 62, 62},
                                         {{"Face", ui::Box{}, ui::Fill{}}}});
    face->Get<ui::Image>()->sprite = engine::RoundedBox(14);
    face->Get<ui::Image>()->type = ui::Image::Type::Sliced;
    face->Add<ui::ShapeMask>();
    PoolAvatarHudView::TryAttach(face->Child(0));
    const auto name = ui::Build(header, Words("Local name", PlayerIdentity::Name(), {158, 33, 262, 44}, 26,
                                              engine::White, engine::Anchor::MiddleLeft));
    name->Get<ui::Text>()->foreign = true;
    header->Add<BalancePills>([](bool gold) {
        LegendTournamentUI::CloseShared();
        OpenTopUp(gold);
    });
}

} // namespace cups
