#pragma once

#include <string>

// Choices of the player that the game server may not have heard of yet, each under the preference that holds it. They
// outlive the game, and count for the account that made them alone.
struct Untold {
    static void Note(const char* preference); // before it changes
    static bool Has(const char* preference);
    static void Forget(const char* preference); // the server has answered

    // A choice that was sent may have arrived though its link was lost. The next welcome shows it: what the account has
    // now is either as old as before, or newer, by the player's other device.
    static void NoteSent(const char* preference);
    static bool IsUnderWay(const char* preference);
    static void Compare(const char* preference, const std::string& ofAccount);

    static void PutAway(); // who has chosen signs out: until he signs in here again
    static void TakeUp();
};
