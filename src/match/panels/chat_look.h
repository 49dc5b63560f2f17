#pragma once

#include "match/core/match_types.h"

// How an author wants the chat of a match: where its bubbles stand, how large its lines are written, and, on each level
// for itself, where its buttons and its window are.
struct ChatLook {
    Vec2 own{0, 0}, opponents{0, 0}; // from where the bubbles stand by themselves, in units of the match's page, y down
    Vec2 window{0, 0};               // with the buttons; it never leaves the page
    float letters = 1;               // times the usual size

    static const ChatLook& Now();
    static const Rect& WindowReach(); // its least and greatest way
    void Save() const;
    static inline int level = 1;            // of the match
    static inline bool isPreviewed = false; // both bubbles, also where nobody talks
    static inline bool showsWindow = false; // there too
};
