#pragma once

#include "match/core/match_types.h"

// How an author wants the chat of a match: where its bubbles stand, and how large its lines are written.
struct ChatLook {
    Vec2 own{0, 0}, opponents{0, 0}; // from where the bubbles stand by themselves, in units of the match's page, y down
    float letters = 1;               // times the usual size

    static const ChatLook& Now();
    void Save() const;
    static inline bool isPreviewed = false; // both bubbles, also where nobody talks
};
