#include "wire/bot_strength.h"

#include "table/rules/levels.h"

BotStrength BotStrengthOn(int level)
{
    static constexpr struct {
        int accountLevel, skill;
    } ByRoom[rules::RoomCount] = {{5, 50}, {12, 58}, {20, 65}, {30, 72}, {40, 78}, {48, 82}, {54, 85}, {60, 88}};
    const auto& [accountLevel, skill] = ByRoom[rules::RoomOf(level)];
    if (level < 5) return {accountLevel, skill, 4, 2, 2};
    return {accountLevel, skill, 6, 4, 4};
}
