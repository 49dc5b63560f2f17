#include "tournaments/cups/match_box.h"

#include "device/flags.h"
#include "device/player_identity.h"
#include "engine/core/time.h"
#include "kit/button.h"
#include "kit/looks.h"
#include "lobby/match_card.h"
#include "online/cups/service.h"
#include "online/match/tournament_match.h"
#include "online/online_runtime.h"
#include "tournaments/cups/ball_pictures.h"
#include "tournaments/cups/kit.h"
#include "tournaments/cups/live_match.h"

#include <algorithm>

using namespace cups;
using ui::TopLeft;

namespace {

constexpr float RingDegreesPerSecond = 180, TimeWidth = 384, TimeHeight = 20, Margin = 12, SeatTop = 12, Gap = 4;
constexpr size_t MostBalls = 8;
const Look Searching{.radius = 12,
                     .colors = {{0, Color::Hex(0x3a7fd6)}, {1, Color::Hex(0x1d4a86)}},
                     .rim = Color::Hex(0x7cbcff),
                     .rimWidth = 2},
    Nobody{.radius = 10,
           .colors = {{0, Color::Hex(0x071126)}, {1, Color::Hex(0x10234a)}},
           .rim = Color::Hex(0x35629f).WithAlpha(0.7f),
           .rimWidth = 1.6f},
    NameGround{.radius = 8, .colors = engine::Black.WithAlpha(0.55f)},
    Winner{.radius = 14, .colors = Color::Hex(0xffd74f).WithAlpha(0.13f), .rim = Color::Hex(0xffd74f), .rimWidth = 3},
    Halo{.radius = 28, .colors = Color::Hex(0xffc642).WithAlpha(0.35f)},
    TimeLeft{.radius = 1000,
             .colors = {{0, Color::Hex(0xffe58a)}, {0.48f, Color::Hex(0xffd140)}, {1, Color::Hex(0xc98a10)}}};

TournamentMatch& Matches() { return PoolOnlineRuntime::Ensure()->cupMatch; }

} // namespace

const MatchBox::Sizes MatchBox::Regular{408, 202, 190, 209, 90, 114, 51, 111, 36, 57, 34, 148, 22, 17},
    MatchBox::Small{296, 100, 134, 153, 42, 48, 33, 90, 0, 42, 30, 85, 11, 12};

void MatchBox::Awake()
{
    static const LegendTournamentMatch nobody;
    const bool isKnown = round < cup.rounds.size() && index < cup.rounds[round].size();
    const LegendTournamentMatch& match = isKnown ? cup.rounds[round][index] : nobody;
    const bool waits = !match.id.empty() && match.id == Matches().WaitingMatch();
    const bool isFinal = cup.players && size_t(1) << (round + 1) == size_t(*cup.players);
    if (waits) AddPanel(&Owner(), "Waiting light", {-8, -8, sizes.width + 16, sizes.height + 16}, Halo);
    Look look = waits ? kit::looks::Hot : kit::looks::Box;
    look.colors = kit::looks::Box.colors;
    if (isFinal && !waits) look.rim = kit::looks::Gold;
    AddPanel(&Owner(), "Ground", {0, 0, sizes.width, sizes.height}, look);
    for (const size_t side : {size_t(0), size_t(1)}) {
        AddSeat(match, side);
        AddPottedBalls(match, side);
    }
    if (waits) {
        const float y = sizes.height - 47;
        const auto bar =
            AddPanel(&Owner(), "Time left", {Margin, y, sizes.width - 2 * Margin, TimeHeight}, kit::looks::Bar);
        timeLeft = ui::Build(bar, {"Filling", ui::Box{}, TopLeft{2, 2, TimeWidth - 4, TimeHeight - 4}});
        kit::Dress(*timeLeft, TimeLeft);
    } else {
        AddStatus(match);
    }
    Update();
}

void MatchBox::AddStatus(const LegendTournamentMatch& match)
{
    const bool isOwn = std::ranges::find(match.ids, Service().LocalUid()) != match.ids.end();
    const bool isLive = match.IsPlaying() && match.watchable && !isOwn;
    if (isLive) {
        const auto ground = Owner().Find("Ground");
        ground->Get<ui::Image>()->isTarget = true;
        ground->Add<ui::Button>()->OnClick(
            [cup = cup, id = match.id] { LegendTournamentUI::OpenDialog<LiveMatchView>(cup, id); });
        kit::AddClickSound(*ground);
    }
    const std::string state = match.IsFinished()  ? "Finished"
                              : isLive            ? "Watch live · " + std::to_string(match.shotCount)
                              : match.IsPlaying() ? "Playing…"
                              : round > 0         ? ""
                              : cup.startsAt > 0  ? "Starting…"
                                                  : "Waiting for players…";
    const float height = 36, beside = &sizes == &Small ? 100 : Margin;
    ui::Build(&Owner(), Words("Match status", state,
                              {beside, sizes.height - sizes.statusUp - height / 2, sizes.width - 2 * beside, height},
                              27, Color::Hex(0xe4e7ea)));
}

void MatchBox::AddSeat(const LegendTournamentMatch& match, size_t side)
{
    const size_t drawn = 2 * index + side;
    const std::string uid = side < match.ids.size()                ? match.ids[side]
                            : round == 0 && drawn < cup.ids.size() ? cup.ids[drawn]
                                                                   : "";
    const LegendTournamentPlayer* player = cup.FindPlayer(uid);
    const float nameY = sizes.face + Gap, top = &sizes == &Small ? 5 : SeatTop;
    const auto seat = ui::Build(
        &Owner(), {"Player " + uid, ui::Empty{},
                   TopLeft{side == 0 ? 9 : sizes.secondSeat, top, sizes.seatWidth, nameY + sizes.nameHeight}});
    if (!player) return AddEmptySeat(seat);
    const bool hasWon = !match.winner.empty() && match.winner == uid;
    if (hasWon) AddPanel(seat, "Winner outline", {-5, -5, sizes.seatWidth + 10, nameY + sizes.nameHeight + 9}, Winner);
    if (!match.winner.empty() && !hasWon) seat->Add<ui::CanvasGroup>()->alpha = 0.42f;

    Look frame = Searching;
    if (hasWon) frame.rim = Color::Hex(0xffd74f);
    const auto portrait = AddPanel(seat, "Portrait ground", {0, 0, sizes.face, sizes.face}, frame);
    const auto clip = ui::Build(portrait, {"Round corners", ui::Box{}, ui::Fill{2, 2, 2, 2}});
    kit::CutRound(*clip, 10);
    ShowFace(ui::Build(clip, {"Player portrait", ui::Picture{Art + "AvatarDefault"}, ui::Fill{}}), player);

    AddPanel(seat, "Player name background", {0, nameY, sizes.seatWidth, sizes.nameHeight}, NameGround);
    const float star = sizes.star;
    const auto made = ui::Build(
        seat, {{"Player flag", ui::Box{}, TopLeft{sizes.flagX, 2, sizes.flagWidth, sizes.flagWidth * 2 / 3}},
               {"Rank star", ui::Fitted(Common + "VRXTop Star"), TopLeft{sizes.starX, sizes.starY, star, star}},
               Words("Player rank", std::to_string(player->rank), {sizes.starX, sizes.starY + star * 0.06f, star, star},
                     26, Color::Hex(0x482c00)),
               Words("Player name", player->name, {4, nameY, sizes.seatWidth - 8, sizes.nameHeight}, 28)});
    const bool isMe = uid == Service().LocalUid();
    ZQOriginalFlags::Show(*made[0]->Get<ui::Image>(), isMe ? PlayerIdentity::ShownCountry().code : player->country);
    const auto name = made[3]->Get<ui::Text>();
    made[2]->Get<ui::Text>()->foreign = name->foreign = true;
    name->wraps = false;
    name->bestFitMin = 22; // a long one is cut before nobody can read it
}

void MatchBox::AddEmptySeat(Ref<Object> seat)
{
    const TopLeft face{0, 0, sizes.seatWidth, sizes.face}, name{0, sizes.face + Gap, sizes.seatWidth, sizes.nameHeight};
    const auto place = AddPanel(seat, "Empty seat", face, round > 0 ? Nobody : Searching);
    if (round > 0) {
        AddPanel(seat, "Empty name", name, Nobody);
        ui::Build(place, {"Cup", ui::Fitted(Common + "VRXOrig trophiesicon", engine::White.WithAlpha(0.13f)),
                          ui::Centre{0, 0, sizes.face * 0.6f, sizes.face * 0.62f}});
        return;
    }
    const float size = sizes.face * 2 / 3;
    const auto ring = ui::Build(place, {"Searching ring", ui::Box{}, ui::Centre{0, 0, size, size}});
    ring->Get<ui::Image>()->sprite = SearchingRing();
    rings.push_back(ring);
    AddPanel(seat, "Searching name", name, {.radius = 8, .colors = Color::Hex(0x3a7fd6).WithAlpha(0.28f)});
    ui::Build(seat, Words("Searching caption", "Searching...", name, 27));
}

// The last ones.
void MatchBox::AddPottedBalls(const LegendTournamentMatch& match, size_t side)
{
    if (side >= match.pocketed.size()) return;
    const std::vector<int>& all = match.pocketed[side];
    const size_t count = std::min(all.size(), MostBalls);
    const bool hasLost = !match.winner.empty() && side < match.ids.size() && match.winner != match.ids[side];
    for (size_t i = 0; i < count; ++i) {
        const int number = all[all.size() - count + i];
        const float x = (side == 0 ? 9 : sizes.secondSeat) + 4 + float(i) * (sizes.ball + 1);
        const auto ball = ui::Build(&Owner(), {"Potted ball " + std::to_string(number), ui::Box{},
                                               TopLeft{x, sizes.ballsY, sizes.ball, sizes.ball}});
        ball->Get<ui::Image>()->sprite = LegendTournamentBallArt::Get(cup.rank, number);
        ball->Get<ui::Image>()->color = engine::White.WithAlpha(hasLost ? 0.42f : 1);
    }
}

void MatchBox::Update()
{
    for (const auto& ring : rings)
        ring->transform.SetLocalRotation(engine::TurnZ(-RingDegreesPerSecond * engine::Time::Unscaled()));
    if (!timeLeft) return;
    const float width = timeLeft->Parent()->transform.LocalRect().w - 4;
    const float left = float(Matches().WaitingSecondsLeft() / ReadyInTournamentSeconds);
    timeLeft->transform.SetSizeDelta({std::max(width * left, TimeHeight - 4), TimeHeight - 4});
}
