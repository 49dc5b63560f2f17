#pragma once

struct CuesOfSide;

// The player's own cues at the table's left: a press takes one at once.
CuesOfSide OwnCues();
