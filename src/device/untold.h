#pragma once

// Choices of the player that the game server may not have heard of yet, each under the preference that holds it. They
// outlive the game, and count for the account that made them alone.
struct Untold {
    static void Note(const char* preference);
    static bool Has(const char* preference);
    static void Forget(const char* preference); // the server has answered
    static void PutAway();                      // who has chosen signs out: until he signs in here again
    static void TakeUp();
};
