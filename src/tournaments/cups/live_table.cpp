#include "tournaments/cups/live_table.h"

#include "engine/core/time.h"
#include "engine/storage/assets.h"
#include "engine/ui/build.h"
#include "match/core/prototype_ball.h"
#include "match/presentation/carom_ball.h"
#include "match/presentation/match_scene.h"
#include "table/physics/carom.h"
#include "table/physics/table_picture.h"
#include "tournaments/cups/ball_pictures.h"

#include <algorithm>
#include <cmath>

using engine::Object;
using engine::Ref;
using engine::Vec2;
using ui::TopLeft;

namespace {

constexpr Vec2 ShadowFall{1.5f, 2.5f};
constexpr float GlidePerSecond = 7;

int TableLevel(const WatchedTable& table)
{
    if (table.mode == "carom") return rules::CaromLevel;
    return table.mode == "miniSnooker" ? rules::MiniSnookerLevel : table.level;
}

} // namespace

Ref<engine::Sprite> LiveTable::Picture(const WatchedTable& table, const std::string& kind)
{
    return MatchScene::TableSprite(TableLevel(table), table.level, kind);
}

void LiveTable::Awake()
{
    const Vec2 size = ToEngine(physics::TablePicture::OfLevel(TableLevel(state)).size);
    ui::Put(Owner(), TopLeft{0, 0, size.x, size.y});
    const auto add = [this](const std::string& name, Ref<engine::Sprite> sprite, const auto& place) {
        const auto picture = ui::Build(&Owner(), {name, ui::Box{}, place});
        picture->template Get<ui::Image>()->sprite = sprite;
        return picture;
    };
    add("Normal game cloth", Picture(state, "Table"), ui::Fill{});
    const auto shadow = engine::Assets::Sprite(CaromBallVisual::Shadow);
    for (const WatchedBall& ball : state.balls) {
        balls.push_back({{}, add("Original live ball contact shadow " + std::to_string(ball.n), shadow, TopLeft{})});
        balls.back().shadow->Get<ui::Image>()->color.a = CaromBallVisual::ShadowAlpha;
    }
    for (size_t i = 0; i < balls.size(); ++i) {
        const int number = state.balls[i].n;
        const size_t ofCarom = std::min(size_t(std::max(number, 0)), physics::CaromNumbers.size() - 1);
        const auto sprite = state.mode == "carom"
                                ? engine::Assets::Sprite(CaromBallVisual::PictureOf(physics::CaromNumbers[ofCarom]))
                                : LegendTournamentBallArt::Get(state.level, number);
        balls[i].picture = add("Live ball " + std::to_string(number), sprite, TopLeft{});
    }
    if (const auto frame = Picture(state, "TableFrame")) add("Normal game pocket frame", frame, ui::Fill{});
}

void LiveTable::Fit(Vec2 corner, Vec2 room)
{
    const Vec2 size = ToEngine(physics::TablePicture::OfLevel(TableLevel(state)).size);
    const float scale = std::min(room.x / size.x, room.y / size.y);
    Owner().transform.SetLocalScale(scale);
    ui::Put(Owner(), TopLeft{corner.x + (room.x - size.x * scale) / 2, corner.y + (room.y - size.y * scale) / 2, size.x,
                             size.y});
}

void LiveTable::Roll(WatchedShot next)
{
    if (next.frames.empty() || next.fps <= 0 || (shot && next.sequence < shot->sequence)) return;
    state = next.state;
    shot = std::move(next);
}

void LiveTable::Place(size_t ball, Vec2 at, bool isAlive)
{
    const Vec2 middle = at + ToEngine(physics::TablePicture::OfLevel(TableLevel(state)).origin);
    const auto put = [&](Object& picture, Vec2 place, float size) {
        ui::Put(picture, TopLeft{place.x - size / 2, place.y - size / 2, size, size});
        picture.SetActive(isAlive);
    };
    const float size = 2 * state.radius;
    put(*balls[ball].picture, middle, size);
    put(*balls[ball].shadow, middle + ShadowFall, size * CaromBallVisual::ShadowSize);
    balls[ball].at = isAlive ? std::optional(at) : std::nullopt;
}

bool LiveTable::ShowShot(double serverNowMs)
{
    const auto& frames = shot->frames;
    const double at = std::max(serverNowMs - double(shot->startsAt), 0.0) / 1000 * shot->fps;
    if (at >= double(frames.size() - 1)) return false;
    const auto now = size_t(at);
    for (size_t ball = 0; ball < balls.size(); ++ball) {
        const size_t x = 2 * ball, y = x + 1;
        if (y >= frames[now].size() || y >= frames[now + 1].size()) continue;
        const Vec2 from(frames[now][x], frames[now][y]), to(frames[now + 1][x], frames[now + 1][y]);
        const bool isAlive = from.x >= 0;
        Place(ball, isAlive && to.x >= 0 ? engine::Lerp(from, to, float(at - double(now))) : from, isAlive);
    }
    return true;
}

void LiveTable::Follow(double serverNowMs)
{
    if (shot && ShowShot(serverNowMs)) return;
    const float share = 1 - std::exp(-GlidePerSecond * engine::Time::UnscaledDelta());
    for (size_t i = 0; i < std::min(balls.size(), state.balls.size()); ++i) {
        const Vec2 goal(state.balls[i].x, state.balls[i].y);
        Place(i, engine::Lerp(balls[i].at.value_or(goal), goal, share), state.balls[i].alive);
    }
}
