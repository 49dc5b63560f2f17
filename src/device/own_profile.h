#pragma once

#include "wire/player_profile.h"

#include <string_view>

// What the player tells of himself, as this device keeps it until another one signs in. The next hello tells the server
// what he has chosen here, however late that is.
struct OwnProfile {
    static PlayerProfile Read();
    static void Choose(std::string PlayerProfile::*field, std::string_view text); // empty: he has none any more

    static PlayerProfile ReadUntold();                      // a telling: what the server was told is empty
    static void NoteTold(const PlayerProfile& told);        // what was chosen since remains untold
    static void TakeFromAccount(const PlayerProfile& told); // but for what is untold: that is newer
    static void Forget();
};
