#include "server/cups/rolling_balls.h"

#include <algorithm>
#include <cmath>

namespace server {

// A ball that has fallen, now or before, is nowhere.
RollingBalls Roll(std::vector<WatchedBall>& balls, const physics::Shot& shot)
{
    constexpr int TicksPerPicture = 60 / RollingBalls::PicturesPerSecond;
    const auto fellAt = [&](int number) {
        for (const physics::ShotEvent& event : shot.events)
            if (event.kind == physics::ShotEvent::Pocket && event.ball == number) return event.tick;
        return shot.ticks + 1;
    };
    const auto rounded = [](float pixels) { return std::round(pixels * 10) / 10; }; // nobody sees less
    RollingBalls told{std::vector<std::vector<float>>(size_t((shot.ticks + TicksPerPicture - 1) / TicksPerPicture) + 1),
                      shot.Seconds()};
    size_t next = 0;
    for (WatchedBall& ball : balls) {
        const physics::Shot::Ball* rolled = ball.alive ? &shot.balls[next++] : nullptr;
        const int fell = rolled ? fellAt(ball.n) : 0;
        for (size_t i = 0; i < told.frames.size(); ++i) {
            const int tick = std::min(int(i) * TicksPerPicture, shot.ticks);
            const physics::Vec2 place = tick < fell ? rolled->path[size_t(tick)] : physics::Vec2{-1, -1};
            told.frames[i].insert(told.frames[i].end(), {rounded(place.x), rounded(place.y)});
        }
        if (rolled) ball = {ball.n, rolled->path.back().x, rolled->path.back().y, rolled->pocket < 0};
    }
    return told;
}

} // namespace server
