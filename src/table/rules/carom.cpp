#include "table/rules/judge.h"

#include <algorithm>

namespace rules {

// The second ball gives one, the third two more.
int CaromPoints(size_t ballsTouched)
{
    constexpr int Points[]{0, 0, 1, 3};
    return Points[std::min(ballsTouched, std::size(Points) - 1)];
}

Ruling JudgeCarom(const ShotRecord& shot, const TableView& table)
{
    Ruling ruling;
    ruling.points = CaromPoints(shot.touched.size());
    if (ruling.points == 0) return ruling;
    ruling.next = Side::Shooter;
    if (table.shooterScore + ruling.points >= table.targetScore) ruling.winner = Side::Shooter;
    return ruling;
}

} // namespace rules
