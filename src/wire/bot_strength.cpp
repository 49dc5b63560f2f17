#include "wire/bot_strength.h"

#include "table/rules/levels.h"

BotStrength BotStrengthOn(int level)
{
    static constexpr struct {
        int accountLevel, skill;
    } Pairs[] = {{5, 50}, {12, 58}, {20, 65}, {30, 72}, {40, 78}, {48, 82}, {54, 85}, {60, 88}};
    const auto& pair = Pairs[(rules::NearestVenue(level) - 1) / 2];
    if (level < 5) return {pair.accountLevel, pair.skill, 4, 2, 2};
    return {pair.accountLevel, pair.skill, 6, 4, 4};
}
