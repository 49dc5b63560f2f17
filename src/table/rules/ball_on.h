#pragma once

// Balls 1 to 7 and 9 to 15. `Level12` in a name means every 8-ball level.
enum class Level12ColorGroup { Open = 0, Red = 1, Yellow = 2 };

enum class SnookerTarget {
    Red = 0,
    Colour = 1,
    Yellow = 2,
    Green = 3,
    Brown = 4,
    Blue = 5,
    Pink = 6,
    Black = 7,
    Finished = 8
};

// Which balls count, and for what. Balls go by their numbers: 0 is the cue ball; in snooker reds run
// from 101 on, and a colour is 200 and its value.
namespace rules {

inline constexpr int FirstRed = 101, FirstColour = 200;

constexpr Level12ColorGroup GetLevel12BallGroup(int ball)
{
    if (ball >= 1 && ball <= 7) return Level12ColorGroup::Red;
    return ball >= 9 && ball <= 15 ? Level12ColorGroup::Yellow : Level12ColorGroup::Open;
}
constexpr bool IsRed(int ball) { return ball >= FirstRed && ball < FirstColour; }
constexpr bool IsColour(int ball) { return ball > FirstColour; }
constexpr int ValueOf(int ball) { return IsColour(ball) ? ball - FirstColour : 1; }

constexpr bool IsSnookerLegalFirstContact(int ball, SnookerTarget target)
{
    if (target == SnookerTarget::Red) return IsRed(ball);
    if (target == SnookerTarget::Colour) return IsColour(ball);
    return IsColour(ball) && target != SnookerTarget::Finished && ValueOf(ball) == int(target);
}

} // namespace rules
