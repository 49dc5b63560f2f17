#pragma once

#include "device/errands.h"

#include <string>

// What a reward has brought whose window is closed by now. Empty: nothing that the player must know.
struct RewardNews {
    static std::string OfFreeCoins(const Errands::Settled& errand);
    static std::string OfDailySpin(const Errands::Settled& errand);
    static std::string OfWheelSpin(const Errands::Settled& errand);
    static std::string OfWheelPrize(const Errands::Settled& errand);
    static std::string OfWheelCue(const Errands::Settled& errand);
    static std::string OfSlotSpin(const Errands::Settled& errand);
    static std::string OfSlotWin(const Errands::Settled& errand);
    static std::string OfPassDay(const Errands::Settled& errand);
};
