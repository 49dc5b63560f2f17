// One player's card in the list of the best.
#include "avatars/avatar_view.h"
#include "device/doors.h"
#include "device/flags.h"
#include "device/player_identity.h"
#include "home/top_players/panel.h"
#include "online/online_runtime.h"
#include "online/session/ranking_sync.h"

using engine::Color;
using Panel = VantrelGlobalTopPlayersDonorV114;

namespace {

constexpr float Width = 170, Height = 292, Scale = 1.1504f, SizeOfSix = 0.84f;
const std::string Art = "vantrelglobal/Texture2D/";

// Middles from the card's upper left corner, y down.
constexpr ui::Centre At(float x, float y, float w, float h) { return {x - Width / 2, Height / 2 - y, w, h}; }

} // namespace

// "1." and the name stand in the middle together; only a name may run from right to left.
static void AddRank(const engine::Ref<engine::Object>& card, ui::Text& name, int rank)
{
    constexpr float Room = 156, Gap = 4, Y = 21;
    const auto number =
        ui::Build(card, {"VRX RANK V2", ui::Label{std::to_string(rank) + ".", 15, ui::Bold}, At(85, Y, 0, 30)});
    const auto text = number->Get<ui::Text>();
    text->wraps = name.wraps = false;
    text->foreign = true; // "2." is "2nd" elsewhere
    const float own = text->PreferredWidth(), room = Room - own - Gap;
    const float width = std::min(name.PreferredWidth(), room), left = 85 - (own + Gap + width) / 2;
    name.bestFit = true;
    name.bestFitMin = 8;
    name.bestFitMax = 15;
    ui::Put(*number, At(left + own / 2, Y, own + 2, 30));
    ui::Put(name.Owner(), At(left + own + Gap + width / 2, Y, width + 2, 30));
}

void Panel::AddCard(const LeaderboardRowV86& row, int rank, float x)
{
    constexpr float ClipLeft = 72, Top = 5;
    const bool isMe = ranking::IsMe(row);
    const auto card =
        ui::Build(cardsRoot, {"VRX RANK CARD V2 " + std::to_string(rank), ui::Picture{Art + "VRXTop Card"},
                              ui::TopLeft{x - ClipLeft, Top, Width, Height}});
    card->transform.SetLocalScale(cardsAPage == 6 ? Scale * SizeOfSix : Scale);

    const auto made = ui::Build(
        card, {{"VRX NAME V2", ui::Label{isMe ? "You" : row.displayName, 15, ui::Bold}, At(85, 21, 156, 30)},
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
    made[0]->Get<ui::Text>()->foreign = !isMe;
    AddRank(card, *made[0]->Get<ui::Text>(), rank);
    ZQOriginalFlags::Show(*made[2]->Get<ui::Image>(), isMe ? PlayerIdentity::ShownCountry().code : row.country);
    if (!made[2]->Get<ui::Image>()->Enabled())
        ui::Build(card, {"VRX NO FLAG", ui::Label{"?", 19, ui::Bold, Color::Hex(0x8f98a5)}, At(141, 49, 33, 22)});

    // Sign and number stand in the middle together.
    constexpr float IconWidth = 25, Gap = 5;
    const float countY = IsPhone() ? 221 : 244; // a desk has it in the middle of the foot
    const auto count = made[6]->Get<ui::Text>();
    count->wraps = false;
    const float width = count->PreferredWidth(), left = 85 - (IconWidth + Gap + width) / 2;
    ui::Put(*made[5], At(left + IconWidth / 2, countY, IconWidth, IconWidth));
    ui::Put(*made[6], At(left + IconWidth + Gap + width / 2, countY, width + 4, 34));

    if (isMe) PoolAvatarHudView::TryAttach(made[1]);
    cards.push_back({isMe ? "" : row.userId, "", made[1]});
}

void Panel::RefreshFaces()
{
    for (Card& card : cards) {
        if (card.userId.empty()) continue;
        const std::string& payload = PoolOnlineRuntime::Ensure()->rankings.GetTopAvatarPayloadV1225659(card.userId);
        if (payload == card.payload) continue;
        card.payload = payload;
        PoolAvatarHudView::TryAttachTopAvatarV1225659(card.face, payload);
    }
}
