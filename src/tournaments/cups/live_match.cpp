#include "tournaments/cups/live_match.h"

#include "GameRebuild/match/prototype_ball.h"
#include "GameRebuild/physics/carom.h"
#include "GameRebuild/physics/table_picture.h"
#include "GameRebuild/presentation/carom_ball.h"
#include "Online/online_runtime.h"
#include "Online/session/connection.h"
#include "Online/session/tournament_channel.h"
#include "engine/core/time.h"
#include "tournaments/cups/kit.h"
#include "tournaments/cups/service.h"

#include <algorithm>
#include <cmath>

using namespace cups;
using engine::Vec2;
using ui::TopLeft;

namespace {

constexpr float PollEvery = 4;
constexpr Vec2 Picture{1774, 1077.3737f}; // the table's picture as it is shown here
constexpr float Head = 150, Margin = 24, BallSize = 48.896f;
constexpr Vec2 ShadowFall{2, 3};
PoolOnlineRuntime& Online() { return *PoolOnlineRuntime::Ensure(); }

Vec2 OnArt(Vec2 pixel)
{
    static constexpr auto Table = physics::TablePicture::OfLevel(rules::CaromLevel);
    return (pixel + ToEngine(Table.origin)) / ToEngine(Table.size) * Picture;
}

std::string NameOf(const LegendTournamentCup& cup, const std::string& uid)
{
    const LegendTournamentPlayer* player = cup.FindPlayer(uid);
    return player ? player->name : "Player";
}

} // namespace

void LiveMatchView::Build()
{
    ui::Build(&Owner(),
              {"Live bot match spectator", ui::Picture{Art + "CaromGameBackground", {}, false, true}, ui::Fill{}});
    const auto made =
        ui::Build(&Owner(), {Words("Live spectator heading", "Connecting to live match…", {}, 34, Color::Hex(0xffd74f)),
                             Words("Left bot progress", "", {}, 30, engine::White, engine::Anchor::MiddleLeft),
                             Words("Right bot progress", "", {}, 30, engine::White, engine::Anchor::MiddleRight)});
    watchCaption = made[0]->Get<ui::Text>();
    watchLeft = made[1]->Get<ui::Text>();
    watchRight = made[2]->Get<ui::Text>();
    for (const auto& text : {watchCaption, watchLeft, watchRight}) text->Owner().Add<ui::Shadow>()->offset = {0, -2};
    AddButton(&Owner(), "Back to draw", "Back to draw", {Margin, 16, 230, 60}, Orange, 26, [this] { Back(); });
    shots =
        Online().tournaments.LegendTournamentEvent.Subscribe([this](const std::string& event, const std::string& data) {
            if (event != "tournamentWatchShot") return;
            if (auto shot = engine::FromJson<WatchedShot>(data)) ReceiveWatchShot(std::move(*shot));
        });
    LayoutWatchForStage();
    RequestWatchSnapshot();
}

// The server need not tell any more.
void LiveMatchView::OnDestroy()
{
    Online().tournaments.SendLegendTournamentRequest("watchTournamentMatch", engine::ToJson(TournamentRequest{}),
                                                     [](const std::string&, const std::string&) {});
    CupDialog::OnDestroy();
}

void LiveMatchView::RequestWatchSnapshot()
{
    if (std::exchange(watchRequestBusy, true)) return;
    TournamentRequest request;
    request.matchID = watchedMatch;
    Online().tournaments.SendLegendTournamentRequest(
        "watchTournamentMatch", engine::ToJson(request),
        [self = Ref<LiveMatchView>(this)](const std::string& data, const std::string& error) {
            if (!self) return;
            self->watchRequestBusy = false;
            self->nextWatchPoll = engine::Time::Unscaled() + PollEvery;
            self->trouble = error;
            auto seen = engine::FromJson<WatchedMatch>(data);
            if (!error.empty() || !seen) return;
            self->ApplyWatchState(std::move(seen->state));
            if (seen->shot)
                self->ReceiveWatchShot(std::move(*seen->shot));
            else
                self->watchShot.reset();
        });
}

void LiveMatchView::ReceiveWatchShot(WatchedShot shot)
{
    if (shot.matchID != watchedMatch || shot.frames.empty() || shot.fps <= 0) return;
    if (watchShot && shot.sequence < watchShot->sequence) return;
    ApplyWatchState(shot.state);
    watchShot = std::move(shot);
}

void LiveMatchView::ApplyWatchState(WatchedTable state)
{
    watchState = std::move(state);
    if (!watchTable) BuildTable();
}

void LiveMatchView::BuildTable()
{
    watchTable = ui::Build(&Owner(), {"Normal game table with source coordinate mapping", ui::Empty{},
                                      TopLeft{0, 0, Picture.x, Picture.y}});
    ui::Build(watchTable, {"Normal game cloth", ui::Picture{Art + "carom-table"}, ui::Fill{}});
    const auto add = [this](const std::string& name, const std::string& picture, float size) {
        return ui::Build(watchTable, {name, ui::Picture{picture}, TopLeft{0, 0, size, size}});
    };
    for (const WatchedBall& ball : watchState.balls) {
        const std::string number = std::to_string(ball.n);
        const auto shadow = add("Original live ball contact shadow " + number, CaromBallVisual::Shadow,
                                BallSize * CaromBallVisual::ShadowSize);
        shadow->Get<ui::Image>()->color.a = CaromBallVisual::ShadowAlpha;
        watchShadows.push_back(shadow);
    }
    for (const WatchedBall& ball : watchState.balls) {
        const size_t place = std::min(size_t(std::max(ball.n, 0)), physics::CaromNumbers.size() - 1);
        watchBalls.push_back(add("Live ball " + std::to_string(ball.n),
                                 CaromBallVisual::PictureOf(physics::CaromNumbers[place]), BallSize));
    }
    ui::Build(watchTable, {"Normal game pocket frame", ui::Picture{Art + "carom-tab"}, ui::Fill{}});
    LayoutWatchForStage();
}

void LiveMatchView::PlaceWatchBall(size_t ball, Vec2 at, bool isAlive)
{
    if (ball >= watchBalls.size()) return;
    const Vec2 middle = OnArt(at);
    const auto put = [&](Object& picture, Vec2 place, float size) {
        ui::Put(picture, TopLeft{place.x - size / 2, place.y - size / 2, size, size});
        picture.SetActive(isAlive);
    };
    put(*watchBalls[ball], middle, BallSize);
    put(*watchShadows[ball], middle + ShadowFall, BallSize * CaromBallVisual::ShadowSize);
}

void LiveMatchView::ShowRunningShot()
{
    const auto& frames = watchShot->frames;
    const double passed = std::max(Online().connection.ServerNowMs() - double(watchShot->startsAt), 0.0) / 1000;
    const double at = std::min(passed * watchShot->fps, double(frames.size() - 1));
    const auto now = size_t(at), next = std::min(now + 1, frames.size() - 1);
    const float share = float(at - double(now));
    for (size_t ball = 0; ball < watchBalls.size(); ++ball) {
        const size_t x = 2 * ball, y = x + 1;
        if (y >= frames[now].size() || y >= frames[next].size()) continue;
        const Vec2 from(frames[now][x], frames[now][y]), to(frames[next][x], frames[next][y]);
        const bool isAlive = from.x >= 0;
        PlaceWatchBall(ball, isAlive && to.x >= 0 ? engine::Lerp(from, to, share) : from, isAlive);
    }
}

void LiveMatchView::UpdateWatchCaption()
{
    const LegendTournamentCup* now = Service().Current();
    const LegendTournamentMatch* match = now ? now->FindMatch(watchedMatch) : nullptr;
    if (match)
        cup = *now;
    else
        match = cup.FindMatch(watchedMatch);
    if (!trouble.empty()) return watchCaption->SetValue(trouble);
    if (!watchTable || !match || match->ids.size() < 2) return;
    const std::string names[] = {NameOf(cup, match->ids[0]), NameOf(cup, match->ids[1])};
    watchCaption->SetValue(match->IsFinished() ? "Winner: " + NameOf(cup, match->winner)
                                               : "LIVE · " + names[match->turnSeat != 0] + " to play");
    const auto line = [&](size_t seat) {
        const int points = seat < match->scores.size() ? match->scores[seat] : 0;
        return names[seat] + "\nPoints: " + std::to_string(points);
    };
    watchLeft->SetValue(line(0));
    watchRight->SetValue(line(1));
}

void LiveMatchView::LayoutWatchForStage()
{
    const Vec2 stage = Pose().LocalRect().Size();
    ui::Put(watchCaption->Owner(), TopLeft{280, 16, stage.x - 560, 60});
    ui::Put(watchLeft->Owner(), TopLeft{Margin, 86, stage.x / 2 - 2 * Margin, 84});
    ui::Put(watchRight->Owner(), TopLeft{stage.x / 2 + Margin, 86, stage.x / 2 - 2 * Margin, 84});
    if (!watchTable) return;
    const float scale = std::min((stage.x - 2 * Margin) / Picture.x, (stage.y - Head - Margin) / Picture.y);
    watchTable->transform.SetLocalScale(scale);
    ui::Put(*watchTable, TopLeft{(stage.x - Picture.x * scale) / 2, Head, Picture.x, Picture.y});
}

void LiveMatchView::Follow()
{
    if (engine::Time::Unscaled() >= nextWatchPoll) RequestWatchSnapshot();
    UpdateWatchCaption();
    LayoutWatchForStage();
    if (!watchTable) return;
    if (watchShot) return ShowRunningShot();
    for (size_t i = 0; i < watchState.balls.size(); ++i)
        PlaceWatchBall(i, {watchState.balls[i].x, watchState.balls[i].y}, watchState.balls[i].alive);
}
