#pragma once

#include "engine/data/record.h"

#include <array>
#include <string>
#include <vector>

// The golden wheel's prizes, clockwise from the pointer at its left edge.
struct WheelPrize {
    enum Kind { Gems, Gold, Coins } kind;
    int amount;
    const char* name;
};
inline constexpr std::array<WheelPrize, 12> WheelPrizes{{{WheelPrize::Gems, 1, "Gem 1"},
                                                         {WheelPrize::Gold, 5, "Gold 5"},
                                                         {WheelPrize::Coins, 5000, "Coins 5k"},
                                                         {WheelPrize::Gold, 10, "Gold 10"},
                                                         {WheelPrize::Coins, 25000, "Coins 25k"},
                                                         {WheelPrize::Gold, 25, "Gold 25"},
                                                         {WheelPrize::Gems, 2, "Gem 2"},
                                                         {WheelPrize::Coins, 2000, "Coins 2k"},
                                                         {WheelPrize::Gold, 55, "Gold 55"},
                                                         {WheelPrize::Coins, 1000, "Coins 1k"},
                                                         {WheelPrize::Gold, 200, "Gold 200"},
                                                         {WheelPrize::Coins, 500, "Coins 500"}}};

// The wheel stands, and its prizes are paid: by their names.
struct WheelClaim {
    bool ok = true;
    std::vector<std::string> prizes;
    RECORD(WheelClaim, ok, prizes)
};

// What every question about the golden wheel is answered with: the prize of a spin, the gems held, and the cue that
// they lead to.
struct SGWWheelState {
    bool ok = false;
    std::string error;
    int index = 0;
    std::string prizeName;
    int lastGem = 0;      // after this spin
    bool giftCue = false; // the gems are complete: ask for the cue
    int sgem = 0;
    std::string notOwned;
    int gemsRequired = 0;
    int spinAmount = 0;
    std::string spinCurrency;
    std::string targetId, targetName;
    int targetPrice = 0;
    std::string targetCurrency, targetImage;
    int targetPower = 0, targetSpin = 0, targetAim = 0, targetCharge = 0;
    bool targetOwned = false, justGranted = false;
    std::vector<std::string> targetFrames;
    float targetFps = 0;
    bool targetYoyo = false;
    RECORD(SGWWheelState, ok, error, index, prizeName, lastGem, giftCue, sgem, notOwned, gemsRequired, spinAmount,
           spinCurrency, targetId, targetName, targetPrice, targetCurrency, targetImage, targetPower, targetSpin,
           targetAim, targetCharge, targetOwned, justGranted, targetFrames, targetFps, targetYoyo)
};
