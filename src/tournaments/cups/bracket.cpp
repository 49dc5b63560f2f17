#include "tournaments/cups/bracket.h"

#include "device/flags.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "kit/button.h"
#include "lobby/match_card.h"
#include "online/cups/service.h"
#include "online/match/tournament_match.h"
#include "online/online_runtime.h"
#include "tournaments/cups/ball_pictures.h"
#include "tournaments/cups/entry_dialogs.h"
#include "tournaments/cups/kinds.h"
#include "tournaments/cups/kit.h"
#include "tournaments/cups/live_match.h"

#include <algorithm>
#include <bit>
#include <cmath>

using namespace cups;
using ui::TopLeft;

// Sixteen players need smaller boxes than eight.
struct CupBracket::Sizes {
    float pitch, boxWidth, boxHeight, seatWidth, faceX, faceWidth, faceHeight, nameHeight, ballsY, ball, statusHeight,
        statusLetters, nameLetters;
};

namespace {

constexpr float Width = 940, Height = 710, TreeHeight = 626, RingDegreesPerSecond = 180;
constexpr size_t MostBalls = 8;
constexpr Color LineColor = Color::Hex(0xeef3f7);
const Look Box{7, {{0, Color::Hex(0x2a2e33, 0.91f)}, {1, Color::Hex(0x202327, 0.91f)}}, Color::Hex(0x3b4046), 1},
    Searching{4, {{0, Color::Hex(0x3a7fd6)}, {1, Color::Hex(0x1d4a86)}}, Color::Hex(0x7cbcff), 2},
    Nobody{3, {{0, Color::Hex(0x3a3e43)}, {1, Color::Hex(0x303338)}}},
    WinnerRim{5, {{0, engine::Clear}, {1, engine::Clear}}, Color::Hex(0xffd74f), 2},
    Prize{10, {{0, Color::Hex(0x26292e, 0.94f)}, {1, Color::Hex(0x1a1c20, 0.94f)}}, Gold, 4},
    SecondPrize{10, Prize.colors, Color::Hex(0xe6e6e6), 4},
    Room{10,
         {{0, Color::Hex(0x1b5ea8)}, {0.55f, Color::Hex(0x0f4384)}, {1, Color::Hex(0x0a3166)}},
         Color::Hex(0x0a1f3d),
         3};

PoolOnlineRuntime& Online() { return *PoolOnlineRuntime::Ensure(); }

void AddLine(Ref<Object> parent, float x, float y, float w, float h)
{
    ui::Build(parent, {"Original connector", ui::Box{LineColor}, TopLeft{x - 2, y - 2, w + 4, h + 4}});
}

} // namespace

void CupBracket::Awake()
{
    static constexpr Sizes Regular{215, 190, 143, 86, 2.5f, 81, 78, 24, 107, 16, 21, 16, 17},
        Small{154, 143, 70, 63, 8.5f, 46, 26, 18, 47, 11, 14, 10, 12};
    sizes = cup.players == 16 ? &Small : &Regular;
    const float scale = std::min((Stage.x - 32) / Width, (Stage.y - 140) / Height);
    frame = ui::Build(&Owner(), {"Original tournament bracket", ui::Empty{},
                                 TopLeft{(Stage.x - Width * scale) / 2, 110, Width, Height}});
    frame->transform.SetLocalScale(scale);
    tree = ui::Build(frame, {"Original bracket tree", ui::Empty{}, TopLeft{22, 12, 660, TreeHeight}});
    AddTree();
    AddPrizes();
    AddActions();
    status =
        ui::Build(&Owner(), Words("Live tournament status", "", {30, 1038, Stage.x - 60, 34}, 24, Color::Hex(0xd7e3f5)))
            ->Get<ui::Text>();
    Update();
}

void CupBracket::AddTree()
{
    const int players = cup.players.value_or(0);
    if (players < 2 || players > 64 || !std::has_single_bit(unsigned(players))) {
        ui::Build(tree, Words("Unavailable draw", "Waiting for tournament draw…", {0, 200, 640, 80}, 23));
        return;
    }
    struct Place {
        size_t round, index;
        engine::Rect box;
    };
    std::vector<Place> places;
    for (size_t round = 0, matches = size_t(players) / 2; matches > 0; ++round, matches /= 2) {
        const float row = TreeHeight / float(matches), x = float(round) * sizes->pitch;
        for (size_t i = 0; i < matches; ++i) {
            const float middle = row * (float(i) + 0.5f);
            places.push_back({round, i, {x, middle - sizes->boxHeight / 2, sizes->boxWidth, sizes->boxHeight}});
            if (matches == 1) continue;
            const float right = x + sizes->boxWidth, half = (sizes->pitch - sizes->boxWidth) / 2;
            const float next = row * 2 * (float(i / 2) + 0.5f);
            AddLine(tree, right, middle, half, 0);
            AddLine(tree, right + half, std::min(middle, next), 0, std::abs(next - middle));
            AddLine(tree, right + half, next, half, 0);
        }
    }
    for (const Place& place : places) AddMatch(place.round, place.index, place.box);
}

void CupBracket::AddMatch(size_t round, size_t index, const engine::Rect& at)
{
    static const LegendTournamentMatch nobody;
    const bool isKnown = round < cup.rounds.size() && index < cup.rounds[round].size();
    const LegendTournamentMatch& match = isKnown ? cup.rounds[round][index] : nobody;
    const auto box = AddPanel(tree, "Round " + std::to_string(round + 1) + " match " + std::to_string(index + 1),
                              {at.x, at.y, at.w, at.h}, Box);
    for (const size_t side : {size_t(0), size_t(1)}) {
        const size_t drawn = 2 * index + side;
        const std::string uid = side < match.ids.size()                ? match.ids[side]
                                : round == 0 && drawn < cup.ids.size() ? cup.ids[drawn]
                                                                       : "";
        const float x = side == 0 ? 4 : at.w - sizes->seatWidth - 4;
        AddSeat(box, uid, match.winner, x, round > 0);
        AddPottedBalls(box, match, side, x);
    }
    const bool isOwn = std::ranges::find(match.ids, Service().LocalUid()) != match.ids.end();
    const bool isLive = match.IsPlaying() && match.watchable && !isOwn;
    if (isLive) {
        box->Get<ui::Image>()->isTarget = true;
        const auto button = box->Add<ui::Button>();
        button->graphic = box->Get<ui::Image>();
        kit::AddClickSound(*box);
        button->OnClick([cup = cup, id = match.id] { LegendTournamentUI::OpenDialog<LiveMatchView>(cup, id); });
    }
    const std::string state = match.IsFinished()  ? "Finished"
                              : isLive            ? "Watch live · " + std::to_string(match.shotCount)
                              : match.IsPlaying() ? "Playing…"
                              : round > 0         ? ""
                              : cup.startsAt > 0  ? "Starting…"
                                                  : "Waiting for players…";
    ui::Build(box, Words("Match status", state, {4, at.h - sizes->statusHeight - 2, at.w - 8, sizes->statusHeight},
                         sizes->statusLetters, Color::Hex(0xe4e7ea)));
}

void CupBracket::AddSeat(Ref<Object> box, const std::string& uid, const std::string& winner, float x, bool isFuture)
{
    const LegendTournamentPlayer* player = cup.FindPlayer(uid);
    const auto seat = ui::Build(
        box, {"Player " + uid, ui::Empty{}, TopLeft{x, 4, sizes->seatWidth, sizes->faceHeight + sizes->nameHeight}});
    const TopLeft face{sizes->faceX, 0, sizes->faceWidth, sizes->faceHeight},
        name{0, sizes->faceHeight, sizes->seatWidth, sizes->nameHeight};
    if (!player) {
        const auto place = AddPanel(seat, "Empty seat", face, isFuture ? Nobody : Searching);
        if (isFuture) return;
        const float size = std::min(face.w, face.h) * 0.62f;
        const auto ring = ui::Build(place, {"Searching ring", ui::Box{}, ui::Centre{0, 0, size, size}});
        ring->Get<ui::Image>()->sprite = SearchingRing();
        rings.push_back(ring);
        ui::Build(seat, Words("Searching caption", "Searching...", name, sizes->nameLetters - 2));
        return;
    }
    AddPanel(seat, "Portrait ground", face, Searching);
    const bool hasWon = !winner.empty() && winner == uid;
    if (!winner.empty() && !hasWon) seat->Add<ui::CanvasGroup>()->alpha = 0.45f;
    const auto made = ui::Build(
        seat, {{"Player portrait", ui::Picture{Art + "AvatarDefault"}, face},
               {"Player flag", ui::Box{}, TopLeft{0, 0, sizes->seatWidth * 0.29f, sizes->seatWidth * 0.2f}},
               Words("Player rank", "★" + std::to_string(player->rank), {sizes->seatWidth - 48, -2, 46, 22},
                     sizes->nameLetters, Color::Hex(0xffcf43), engine::Anchor::MiddleRight),
               {"Player name background", ui::Box{Color::Hex(0x050505, 0.66f)}, name},
               Words("Player name", player->name, {name.x + 2, name.y, name.w - 4, name.h}, sizes->nameLetters)});
    ShowFace(made[0], player);
    ZQOriginalFlags::Show(*made[1]->Get<ui::Image>(), player->country);
    made[2]->Add<ui::Shadow>()->outline = true;
    made[2]->Get<ui::Text>()->foreign = made[4]->Get<ui::Text>()->foreign = true;
    if (hasWon) AddPanel(seat, "Winner outline", {-2, -2, name.w + 4, face.h + name.h + 4}, WinnerRim);
}

void CupBracket::AddPottedBalls(Ref<Object> box, const LegendTournamentMatch& match, size_t seat, float x)
{
    if (seat >= match.pocketed.size()) return;
    const std::vector<int>& all = match.pocketed[seat];
    const size_t count = std::min(all.size(), MostBalls);
    const float size = std::min(sizes->ball, sizes->seatWidth / float(std::max<size_t>(count, 1)));
    for (size_t i = 0; i < count; ++i) {
        const int number = all[all.size() - count + i];
        const auto ball = ui::Build(box, {"Potted ball " + std::to_string(number), ui::Box{},
                                          TopLeft{x + float(i) * size, sizes->ballsY, size, size}});
        ball->Get<ui::Image>()->sprite = LegendTournamentBallArt::Get(cup.rank, number);
    }
}

void CupBracket::AddPrizes()
{
    const CupPrizes prizes = Prizes(cup);
    const auto room = AddPanel(frame, "Original prize room border", {720, 20, 195, 165}, Room);
    ui::Build(room, {{"Original prize room", ui::Picture{Art + KindOf(cup.DefinitionId()).emblem, {}, true},
                      TopLeft{12, 8, 171, 120}},
                     Words("Cup title", TitleOf(cup), {8, 130, 179, 30}, 23, Gold)});
    const auto first = AddPanel(frame, "First place prize", {720, 195, 195, 130}, Prize);
    ui::Build(first, {"Gold cup", ui::Picture{Common + "VRXOrig trophiesicon", {1, 0.8f, 0.28f}, true},
                      TopLeft{57, 10, 80, 74}});
    AddAmount(first, engine::Grouped(prizes.first), {5, 86, 185, 38}, 27);
    if (prizes.second <= 0) return;
    const auto second = AddPanel(frame, "Second place prize", {720, 335, 195, 84}, SecondPrize);
    ui::Build(second, Words("Second place", "2nd", {4, 8, 187, 30}, 23));
    AddAmount(second, engine::Grouped(prizes.second), {5, 40, 185, 36}, 24);
}

void CupBracket::AddActions()
{
    if (Online().cupMatch.HasPendingLegendTournamentMatchV160()) {
        AddButton(frame, "Continue Tournament", "Continue Tournament", {702, 450, 231, 56}, Orange, 23,
                  [] { Online().cupMatch.ContinuePendingLegendTournamentMatchV160(); });
    } else {
        const auto made = ui::Build(
            frame, {Words("Lobby phase caption", "Match starts in", {710, 432, 215, 30}, 21, Color::Hex(0xfff4c7)),
                    Words("Lobby phase countdown", "", {710, 460, 215, 62}, 54, Color::Hex(0xffd74f))});
        caption = made[0]->Get<ui::Text>();
        countdown = made[1]->Get<ui::Text>();
    }
    const bool isOver = cup.IsFinished();
    AddButton(frame, "Leave cup", isOver ? "Tournaments" : "Leave cup", {727, 560, 181, 50}, isOver ? Blue : Red, 23,
              [isOver] {
                  if (!isOver) return LegendTournamentUI::OpenDialog<CupLeaveDialog>();
                  Online().cupMatch.CancelPendingLegendTournamentMatchV160();
                  Service().ClearFinished();
              });
}

std::string CupBracket::WhatHappens() const
{
    if (!Service().Status().empty()) return Service().Status();
    if (cup.testBots) return "BOT TEST · No entry charge or coin rewards.";
    if (cup.startsAt > 0 && cup.IsWaiting()) return "Draw complete. Your match will start shortly.";
    if (cup.IsWaiting()) return "Waiting for players to complete the draw…";
    return cup.IsFinished() ? "Tournament complete." : "Winners advance to the next round.";
}

void CupBracket::Update()
{
    for (const auto& ring : rings)
        ring->transform.SetLocalRotation(engine::TurnZ(-RingDegreesPerSecond * engine::Time::Unscaled()));
    status->SetValue(WhatHappens());
    if (!countdown) return;
    const bool counts = cup.IsWaiting() && cup.startsAt > 0;
    caption->SetEnabled(counts);
    countdown->SetEnabled(counts);
    const int seconds = int(std::ceil(Service().SecondsUntil(cup.startsAt)));
    countdown->SetValue(seconds > 0 ? std::to_string(seconds) : "…");
}
