#pragma once

#include "engine/data/record.h"

#include <string>
#include <string_view>
#include <vector>

// One thing that can be owned: a cue, a table print, a celebration, an avatar item.
struct ShopProduct {
    std::string id, group;
    bool enabled = false;
    int priority = 0, fromRank = 0, price = 0;
    bool hasSellPrice = false;
    int sellPrice = 0;
    std::string currency;
    bool purchasable = false;
    int power = 0, spin = 0, aim = 0, time = 0; // a cue's ratings, 0 to 8
    bool hasChargePrice = false;
    int chargePrice = 0; // of a full battery, in coins
    std::string skin, animationKey;
    std::string visualPath; // packaged, or a web address
    std::string atlasKey, atlasFrame, shopTab;
    int lifetime = 0; // shots of a full battery; below 1 means 100
    int dashboardOrder = 0;
    std::string remoteFrames; // web addresses, "|" between them
    float remoteFps = 0;      // 0 means 12
    bool remoteYoyo = false;
    std::string remoteAtlasUrls, remoteAtlasFrames;

    RECORD(ShopProduct, id, group, enabled, priority, fromRank, price, hasSellPrice, sellPrice, currency, purchasable,
           power, spin, aim, time, hasChargePrice, chargePrice, skin, animationKey, visualPath, atlasKey, atlasFrame,
           shopTab, lifetime, dashboardOrder, remoteFrames, remoteFps, remoteYoyo, remoteAtlasUrls, remoteAtlasFrames)

    bool IsCue() const;
    bool IsAvatar() const;
    bool IsTablePrint() const;
    bool IsCelebration() const;
    bool IsAnimated() const;
    bool HasRemoteArt() const;

    int Price() const;
    int SellPrice() const;            // half the price unless the catalogue says more
    std::string_view Section() const; // of the shop: "cues", "celebrations", "tableprints" or none
    std::string_view CueShelf() const;
};
