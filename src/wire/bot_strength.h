#pragma once

// How well a computer opponent plays. The server tells it of the bots that it seats; a match without a server takes the
// same values.
struct BotStrength {
    int accountLevel, skillPercent, cuePower, cueSpin, cueAim;
};
BotStrength BotStrengthOn(int level);
