// One player's card in the list of the best.
#include "Online/online_runtime.h"
#include "avatars/avatar_view.h"
#include "avatars/flags.h"
#include "home/top_players/panel.h"

using engine::Color;
using Panel = VantrelGlobalTopPlayersDonorV114;

namespace {

constexpr float Width = 170, Height = 292, Scale = 1.1504f;
const std::string Art = "vantrelglobal/Texture2D/";

// Middles from the card's upper left corner, y down.
constexpr ui::Centre At(float x, float y, float w, float h) { return {x - Width / 2, Height / 2 - y, w, h}; }

} // namespace

void Panel::AddCard(const LeaderboardRowV86& row, int rank, float x)
{
    constexpr float ClipLeft = 72, Top = 5;
    const bool isMe = ranking::IsMe(row);
    const auto card =
        ui::Build(cardsRoot, {"VRX RANK CARD V2 " + std::to_string(rank), ui::Picture{Art + "VRXTop Card"},
                              ui::TopLeft{x - ClipLeft, Top, Width, Height}});
    card->transform.SetLocalScale(Scale);

    const std::string name = std::to_string(rank) + ". " + (isMe ? "You" : row.displayName);
    const auto made = ui::Build(
        card,
        {{"VRX NAME V2", ui::Label{name, 15, ui::Bold, {}, engine::Anchor::MiddleCenter, {}, 11}, At(85, 21, 156, 30)},
         {"VRX AVATAR V2", ui::Picture{Art + "Default Avatar_0"}, At(85, 117.5f, 150, 150)},
         {"VRX FLAG V2", ui::Box{}, At(141, 49, 33, 22)},
         {"VRX LEVEL STAR V2", ui::Picture{Art + "VRXTop Star", {}, true}, At(17, 51, 36, 35)},
         {"VRX LEVEL TEXT V2",
          ui::Label{std::to_string(ranking::LevelOf(row)),
                    16,
                    ui::Bold,
                    Color::Hex(0x482c00),
                    engine::Anchor::MiddleCenter,
                    {},
                    10},
          At(17, 53, 30, 22)},
         {"VRX WIN ICON V2", ui::Picture{Art + "Winning symbol", {}, true}, At(0, 0, 25, 25)},
         {"VRX WINNERS V2", ui::Label{ranking::ShortCount(row.winnerCount), 21, ui::Bold}, At(0, 0, 0, 0)}});
    made[0]->Get<ui::Text>()->foreign = true;
    ZQOriginalFlags::Show(*made[2]->Get<ui::Image>(), row.country);

    // Sign and number stand in the middle together.
    constexpr float IconWidth = 25, Gap = 5, CountY = 221;
    const auto count = made[6]->Get<ui::Text>();
    count->wraps = false;
    const float width = count->PreferredWidth(), left = 85 - (IconWidth + Gap + width) / 2;
    ui::Put(*made[5], At(left + IconWidth / 2, CountY, IconWidth, IconWidth));
    ui::Put(*made[6], At(left + IconWidth + Gap + width / 2, CountY, width + 4, 34));

    if (isMe) PoolAvatarHudView::TryAttach(made[1]);
    cards.push_back({isMe ? "" : row.userId, "", made[1]});
}

void Panel::RefreshFaces()
{
    for (Card& card : cards) {
        if (card.userId.empty()) continue;
        const std::string& payload = PoolOnlineRuntime::Ensure()->GetTopAvatarPayloadV1225659(card.userId);
        if (payload == card.payload) continue;
        card.payload = payload;
        PoolAvatarHudView::TryAttachTopAvatarV1225659(card.face, payload);
    }
}
