#pragma once

#include <set>
#include <vector>

namespace rules {

// What one stroke did, in the order in which it happened.
struct ShotRecord {
    struct Potted {
        int ball, pocket;
    };
    int firstContact = 0;       // the ball that the cue ball touched first; 0: none
    std::vector<Potted> potted; // without the cue ball
    bool cueBallPotted = false;
    bool cushionAfterContact = false;
    std::set<int> ballsAtCushions; // object balls that reached one after the first contact
    std::vector<int> touched;      // carom: by the cue ball, each once

    void NoteBallContact(int first, int second); // balls by their numbers
    void NoteCushion(int ball);
    void NotePot(const Potted& fallen);
};

} // namespace rules
