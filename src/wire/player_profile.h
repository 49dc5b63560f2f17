#pragma once

#include "engine/data/record.h"

#include <string>

// What a player tells of himself: his account keeps it, and whoever sits opposite sees it. Every field is a text, and
// travels by itself. Where his device keeps one stands in device/own_profile.cpp.
struct PlayerProfile {
    std::string country, facebookId;
    RECORD(PlayerProfile, country, facebookId)

    // Of a telling an empty field says nothing: this one says that the player has none any more.
    static constexpr const char* TakenBack = " ";
    void Take(const PlayerProfile& told);
};
