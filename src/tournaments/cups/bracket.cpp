#include "tournaments/cups/bracket.h"

#include "engine/data/text.h"
#include "kit/looks.h"
#include "online/cups/service.h"
#include "online/match/tournament_match.h"
#include "online/online_runtime.h"
#include "online/session/account_sync.h"
#include "tournaments/cups/entry_dialogs.h"
#include "tournaments/cups/kinds.h"
#include "tournaments/cups/kit.h"
#include "tournaments/cups/match_box.h"
#include "tournaments/cups/overlay.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <functional>

using namespace cups;
using ui::TopLeft;

namespace {

constexpr float Left = 322, Top = 144, TreeHeight = 848;
const Look Room{.radius = 16,
                .colors = {{0, Color::Hex(0x2f6fcb)}, {0.5f, Color::Hex(0x17498f)}, {1, Color::Hex(0x0a3166)}},
                .rim = kit::looks::Gold,
                .rimWidth = 3,
                .shadow = {4, 10, 0.45f}};

// Where the winner of a match goes on: a bright way once that is known.
void AddWay(Ref<Object> parent, const engine::Vec2& from, const engine::Vec2& to, bool isTaken)
{
    const float thick = isTaken ? 6 : 4, middle = (from.x + to.x) / 2;
    const Color color = Color::Hex(isTaken ? 0xf1cc7d : 0x6e93c9);
    const auto line = [&](float x0, float y0, float x1, float y1) {
        ui::Build(parent, {"Original connector", ui::Box{color},
                           OnSheet(std::min(x0, x1) - thick / 2, std::min(y0, y1) - thick / 2,
                                   std::abs(x1 - x0) + thick, std::abs(y1 - y0) + thick)});
    };
    line(from.x, from.y, middle, from.y);
    line(middle, from.y, middle, to.y);
    line(middle, to.y, to.x, to.y);
}

PoolOnlineRuntime& Online() { return *PoolOnlineRuntime::Ensure(); }

} // namespace

void CupBracket::Awake()
{
    AddTree();
    AddPrizes();
    AddActions();
    const auto line = ui::Build(
        &Owner(), Words("Live tournament status", "", OnSheet(330, 1020, 1740, 40), 30, Color::Hex(0xd6e4fb)));
    status = line->Get<ui::Text>();
    Update();
}

void CupBracket::AddTree()
{
    const int players = cup.players.value_or(0);
    if (players < 2 || players > 64 || !std::has_single_bit(unsigned(players))) {
        ui::Build(&Owner(), Words("Unavailable draw", "Waiting for tournament draw…", OnSheet(322, 500, 1364, 80), 40));
        return;
    }
    const auto& sizes = players > 8 ? MatchBox::Small : MatchBox::Regular;
    const float apart = players > 8 ? 60 : 70;
    const auto tree = ui::Build(&Owner(), {"Original bracket tree", ui::Empty{}, ui::Fill{}});
    std::vector<std::function<void()>> boxes; // they lie on the ways
    for (size_t round = 0, matches = size_t(players) / 2; matches > 0; ++round, matches /= 2) {
        const float row = TreeHeight / float(matches), x = Left + float(round) * (sizes.width + apart);
        for (size_t i = 0; i < matches; ++i) {
            const float middle = Top + row * (float(i) + 0.5f);
            boxes.emplace_back([=, this, &sizes] {
                const std::string name = "Round " + std::to_string(round + 1) + " match " + std::to_string(i + 1);
                ui::Build(tree, {name, ui::Empty{}, OnSheet(x, middle - sizes.height / 2, sizes.width, sizes.height)})
                    ->Add<MatchBox>(cup, round, i, sizes);
            });
            if (matches == 1) continue;
            const bool isOver =
                round < cup.rounds.size() && i < cup.rounds[round].size() && cup.rounds[round][i].IsFinished();
            AddWay(tree, {x + sizes.width, middle}, {x + sizes.width + apart, Top + row * 2 * (float(i / 2) + 0.5f)},
                   isOver);
        }
    }
    for (const auto& add : boxes) add();
}

void CupBracket::AddPrizes()
{
    const CupPrizes prizes = Prizes(cup);
    const auto room = AddPanel(&Owner(), "Original prize room border", OnSheet(1756, 149, 312, 236), Room);
    ui::Build(room,
              {{"Original prize room", ui::Fitted(Art + KindOf(cup.DefinitionId()).emblem), TopLeft{20, 10, 272, 176}},
               Words("Cup title", TitleOf(cup), {10, 186, 292, 44}, 36, Color::Hex(0xffd74f))});
    Look prize = kit::looks::Box;
    prize.rim = Gold;
    prize.rimWidth = 4;
    prize.shadow = Room.shadow;
    const auto first = AddPanel(&Owner(), "First place prize", OnSheet(1756, 399, 312, 186), prize);
    ui::Build(first,
              {"Gold cup", ui::Fitted(Common + "VRXOrig trophiesicon", {1, 0.8f, 0.28f}), TopLeft{106, 16, 100, 100}});
    AddAmount(first, engine::Grouped(prizes.first), {8, 124, 296, 54}, 42);
    if (prizes.second <= 0) return;
    prize.rim = Color::Hex(0xc9d2e2);
    prize.rimWidth = 3;
    const auto second = AddPanel(&Owner(), "Second place prize", OnSheet(1756, 599, 312, 110), prize);
    ui::Build(second, Words("Second place", "2nd", {8, 10, 296, 44}, 34));
    AddAmount(second, engine::Grouped(prizes.second), {8, 54, 296, 46}, 38);
}

void CupBracket::AddActions()
{
    const bool isElsewhere = !cup.IsFinished() && Online().account.IsSentAway(); // then this key brings it back
    if (isElsewhere || Online().cupMatch.HasPendingLegendTournamentMatchV160()) {
        AddContinue(&Owner(), "Continue Tournament", OnSheet(1278, 887, 408, 98), 42, [isElsewhere] {
            if (isElsewhere) return Online().account.ComeBackHere();
            Online().cupMatch.ContinuePendingLegendTournamentMatchV160();
        });
    } else {
        const auto made = ui::Build(
            &Owner(),
            {Words("Lobby phase caption", "Match starts in", OnSheet(1716, 730, 392, 44), 32, Color::Hex(0xfff4c7)),
             Words("Lobby phase countdown", "", OnSheet(1716, 762, 392, 116), 96, Color::Hex(0xffd74f))});
        caption = made[0]->Get<ui::Text>();
        countdown = made[1]->Get<ui::Text>();
    }
    const bool isOver = cup.IsFinished();
    const auto leave = [isOver, isOut = !isOver && cup.IsOut(Service().LocalUid())] {
        if (isOut) return Service().Leave(); // nothing is left to lose
        if (!isOver) return LegendTournamentUI::OpenDialog<CupLeaveDialog>();
        Online().cupMatch.CancelPendingLegendTournamentMatchV160();
        Service().ClearFinished();
    };
    AddCapsule(&Owner(), "Leave cup", isOver ? "Tournaments" : "Leave cup", OnSheet(1756, 899, 312, 80), 40, isOver,
               leave);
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
    status->SetValue(WhatHappens());
    if (!countdown) return;
    const bool counts = cup.IsWaiting() && cup.startsAt > 0;
    caption->SetEnabled(counts);
    countdown->SetEnabled(counts);
    const int seconds = int(std::ceil(Service().SecondsUntil(cup.startsAt)));
    countdown->SetValue(seconds > 0 ? std::to_string(seconds) : "…");
}
