#pragma once

#include <span>
#include <string>
#include <string_view>

// Who the local player is to the server and to opponents. Read afresh at each call.
struct PlayerIdentity {
    static std::string Id();
    static std::string AccountKey(std::string_view prefix); // for preferences that each account has for itself
    static std::string Name();                              // "Player" when none is known
    static std::string Country();                           // as the server writes it
    static std::string CountryCode();                       // two lower-case letters, "krd", or empty
    static std::string DeviceId();                          // made once for each device
    static std::string CodeOfCountry(std::string_view codeOrName);

    struct Nation {
        const char *name, *code;
    };
    static std::span<const Nation> Countries(); // to choose from
    static const Nation& ShownCountry();        // the first one until another is known
    static void ChooseCountry(const Nation& country);
    static void CopyCountry(); // to where others look for it
};
