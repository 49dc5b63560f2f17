#include "match/presentation/aim_colors.h"

#include "engine/core/math_records.h"
#include "engine/storage/assets.h"
#include "match/core/prototype_ball.h"
#include "table/rules/levels.h"

#include <algorithm>

namespace {

constexpr uint32_t PoolColors[8] = {0xf5bd16, 0x5c8cff, 0xff6a58, 0xb07be8, 0xff9a3c, 0x4fd487, 0xe8776f, 0xdfe3ea};
constexpr uint32_t SnookerColors[8] = {0xffffff, 0xff5a52, 0xffd83a, 0x4fd07c, 0xd08a52, 0x6f9cff, 0xffa8c0, 0xd0d4dc};

struct BallColor {
    int number = 0;
    Color color = engine::White;
    RECORD(BallColor, number, color)
};
struct ColorSet {
    std::vector<int> levels;
    std::vector<BallColor> balls;
    RECORD(ColorSet, levels, balls)
};
struct ColorSettings {
    std::vector<ColorSet> sets;
    std::vector<Color> snooker;
    RECORD(ColorSettings, sets, snooker)
};

const AimColors& Packaged()
{
    static const AimColors Known(engine::Assets::Text("ZQOriginalPool/BallAimColors").value_or("{}"));
    return Known;
}

} // namespace

AimColors::AimColors(const std::string& json)
{
    const auto read = engine::FromJson<ColorSettings>(json);
    if (!read) return;
    snooker = read->snooker;
    for (const ColorSet& set : read->sets) {
        std::map<int, Color> balls;
        for (const auto& [number, color] : set.balls) balls[number] = color;
        for (const int level : set.levels) pool[level] = balls;
    }
}

std::optional<Color> AimColors::Find(int level, int ballNumber, int snookerIndex) const
{
    if (rules::OfLevel(level).game == rules::Game::Snooker)
        return size_t(snookerIndex) < snooker.size() ? std::optional(snooker[size_t(snookerIndex)]) : std::nullopt;
    const auto balls = pool.find(level);
    if (balls == pool.end()) return {};
    const auto ball = balls->second.find(ballNumber);
    return ball == balls->second.end() ? std::nullopt : std::optional(ball->second);
}

Color AimColorOf(const PrototypeBall& ball, int level)
{
    const int index = ball.IsCueBall() ? 0 : ball.SnookerIsRed ? 1 : std::clamp(ball.SnookerValue, 2, 7);
    if (const auto own = Packaged().Find(level, ball.BallNumber, index)) return *own;
    const rules::Game game = rules::OfLevel(level).game;
    if (ball.IsCueBall()) return engine::White;
    if (game == rules::Game::Carom)
        return Color::Hex(PoolColors[ball.BallNumber == 5 ? 1 : ball.BallNumber == 2 ? 2 : 0]);
    if (game == rules::Game::Snooker) return Color::Hex(SnookerColors[std::clamp(ball.SnookerValue, 0, 7)]);
    if (rules::OfLevel(level).plainBalls)
        return Color::Hex(ball.BallNumber == 8 ? PoolColors[7] : ball.BallNumber < 8 ? PoolColors[2] : PoolColors[0]);
    return Color::Hex(PoolColors[ball.BallNumber == 8 ? 7 : (ball.BallNumber - 1) % 8]);
}
