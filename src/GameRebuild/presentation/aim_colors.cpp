#include "GameRebuild/presentation/aim_colors.h"

#include "GameRebuild/match/prototype_ball.h"
#include "GameRebuild/rules/levels.h"

#include <algorithm>

namespace {

constexpr uint32_t PoolColors[8] = {0xf5bd16, 0x5c8cff, 0xff6a58, 0xb07be8, 0xff9a3c, 0x4fd487, 0xe8776f, 0xdfe3ea};
constexpr uint32_t SnookerColors[8] = {0xffffff, 0xff5a52, 0xffd83a, 0x4fd07c, 0xd08a52, 0x6f9cff, 0xffa8c0, 0xd0d4dc};

} // namespace

Color AimColorOf(const PrototypeBall& ball, int level)
{
    if (ball.IsCueBall()) return engine::White;
    if (rules::OfLevel(level).game == rules::Game::Snooker) return Color::Hex(SnookerColors[std::clamp(ball.SnookerValue, 0, 7)]);
    if (rules::OfLevel(level).plainBalls)
        return Color::Hex(ball.BallNumber == 8 ? PoolColors[7] : ball.BallNumber < 8 ? PoolColors[2] : PoolColors[0]);
    return Color::Hex(PoolColors[ball.BallNumber == 8 ? 7 : (ball.BallNumber - 1) % 8]);
}
