// One player's card in the list of the best.
#include "avatars/avatar_view.h"
#include "device/flags.h"
#include "device/player_identity.h"
#include "home/top_players/panel.h"
#include "kit/looks.h"
#include "online/online_runtime.h"
#include "online/session/ranking_sync.h"

using engine::Color;
using Panel = VantrelGlobalTopPlayersDonorV114;

namespace {

constexpr float Width = 272, Height = 460, Pitch = 292, Top = 18, Left = 28, SizeOfSix = 0.84f;
const std::string Art = "vantrelglobal/Texture2D/";

kit::Stops Metal(const Color& color)
{
    const Color light = engine::Lerp(color, engine::White, 0.4f);
    return {{0, light}, {0.45f, color}, {0.7f, engine::Lerp(color, engine::Black, 0.3f)}, {1, light}};
}

// Gold, silver and bronze, then blue.
kit::Stops RimOf(int rank)
{
    if (rank == 1) return kit::looks::Gold;
    return Metal(Color::Hex(rank == 2 ? 0xbfc9d9 : rank == 3 ? 0xc77b3c : 0x4a7fc8));
}

} // namespace

// "1." and the name stand in the middle together; only a name may run from right to left.
static void AddRank(const engine::Ref<engine::Object>& card, ui::Text& name, int rank)
{
    constexpr float Room = 228, Gap = 8, Y = 12, RowHeight = 50;
    const auto number =
        ui::Build(card, {"VRX RANK V2", ui::Label{std::to_string(rank) + ".", 34, ui::Bold}, ui::TopLeft{}});
    const auto text = number->Get<ui::Text>();
    text->wraps = name.wraps = false;
    const float own = text->PreferredWidth(), room = Room - own - Gap;
    const float width = std::min(name.PreferredWidth(), room), left = (Width - own - Gap - width) / 2;
    name.bestFit = true;
    name.bestFitMin = 16;
    name.bestFitMax = 34;
    ui::Put(*number, ui::TopLeft{left - 1, Y, own + 2, RowHeight});
    ui::Put(name.Owner(), ui::TopLeft{left + own + Gap - 1, Y, width + 2, RowHeight});
}

Panel::Card Panel::MakeCard(const LeaderboardRowV86& row, int rank, int place)
{
    const bool isMe = ranking::IsMe(row);
    const float size = cardsAPage == 6 ? SizeOfSix : 1, x = Left + Pitch * size * float(place);
    const auto card = ui::Build(cardsRoot, {"VRX RANK CARD V2 " + std::to_string(rank), ui::Box{},
                                            ui::TopLeft{fromRight ? 1496 - x - Width * size : x, Top, Width, Height}});
    card->transform.SetLocalScale(size);
    kit::Look look = kit::looks::Card;
    look.rim = RimOf(rank);
    look.rimWidth = 4;
    kit::Dress(*card, look);

    const auto grounds = ui::Build(card, {{"NAME GROUND", ui::Box{}, ui::TopLeft{12, 12, 248, 50}},
                                          {"FACE GROUND", ui::Box{}, ui::TopLeft{12, 70, 248, 298}}});
    kit::Dress(*grounds[0], {.radius = 10, .colors = Color::Hex(0x0a1636).WithAlpha(0.8f)});
    kit::Dress(*grounds[1], {.radius = 12,
                             .colors = {{0, Color::Hex(0x5e9ce8)}, {1, Color::Hex(0x163c80)}},
                             .rim = look.rim,
                             .rimWidth = 3});
    const auto clip = ui::Build(grounds[1], {"ROUND CORNERS", ui::Box{}, ui::Fill{3, 3, 3, 3}});
    kit::CutRound(*clip, 9);
    const auto face =
        ui::Build(clip, {"VRX AVATAR V2", ui::Picture{Art + "Default Avatar_0"}, ui::Centre{0, 0, 298, 298}});

    const auto made = ui::Build(
        card, {{"VRX NAME V2", ui::Label{isMe ? "You" : row.displayName, 34, ui::Bold}, ui::TopLeft{}},
               {"VRX FLAG V2", ui::Box{}, ui::TopLeft{194, 80, 57, 38}},
               {"VRX LEVEL STAR V2", ui::Fitted(Art + "VRXTop Star"), ui::TopLeft{-8, 56, 84, 82}},
               {"VRX LEVEL TEXT V2",
                ui::Label{std::to_string(ranking::LevelOf(row)), 34, ui::Bold, Color::Hex(0x482c00)}.ShrinksTo(20),
                ui::TopLeft{4, 76, 60, 50}},
               {"VRX WIN ICON V2", ui::Fitted(Art + "Winning symbol"), ui::TopLeft{}},
               {"VRX WINNERS V2", ui::Label{ranking::ShortCount(row.winnerCount), 42, ui::Bold}, ui::TopLeft{}}});
    made[0]->Get<ui::Text>()->foreign = !isMe;
    AddRank(card, *made[0]->Get<ui::Text>(), rank);
    ZQOriginalFlags::Show(*made[1]->Get<ui::Image>(), isMe ? PlayerIdentity::ShownCountry().code : row.country);
    if (!made[1]->Get<ui::Image>()->Enabled())
        ui::Build(card,
                  {"VRX NO FLAG", ui::Label{"?", 34, ui::Bold, Color::Hex(0xc9d3e2)}, ui::TopLeft{194, 80, 57, 38}});

    // Sign and number stand in the middle together.
    constexpr float Sign = 52, Gap = 10, Middle = 414;
    const auto count = made[5]->Get<ui::Text>();
    count->wraps = false;
    const float width = count->PreferredWidth(), left = (Width - Sign - Gap - width) / 2;
    ui::Put(*made[4], ui::TopLeft{left, Middle - Sign / 2, Sign, Sign});
    ui::Put(*made[5], ui::TopLeft{left + Sign + Gap - 2, Middle - 30, width + 4, 60});
    for (const size_t words : {size_t(0), size_t(5)}) kit::ShadeLetters(*made[words]);

    if (isMe) PoolAvatarHudView::TryAttach(face);
    return {card, face, isMe ? "" : row.userId, ""};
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
