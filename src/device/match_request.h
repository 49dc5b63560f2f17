#pragma once

#include <string>

// What is to be played. Whoever starts a match writes it, the table reads it, and the way home forgets it. It stands in
// the preferences, where it outlives the change of scenes, and nobody else touches it there.
struct MatchRequest {
    int level = 0;             // of a match that the server runs; the others are told by their scene
    bool isOnline = false;     // the server runs it, whoever the opponent is
    bool amongFriends = false; // there: for nothing
    bool bothHere = false;     // two people share this device

    void Write() const;
    static void WriteAgainstComputer(); // without a server: nobody of an earlier match lends it his name
    static MatchRequest Current();
    static void Forget();

    // The way to the table: the level is written before the home goes away, pinned while it does, and found again by
    // the match.
    static void Launch(int level, const std::string& fromScene);
    static void Pin();
    static void Unpin();
    static void Arrive(int sceneLevel);
    static int ResolveCurrentGameplayLevel();
    static std::string ReturnScene(); // the one that launched the match, or the home
};
