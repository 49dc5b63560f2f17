#pragma once

#include "GameRebuild/fan/cue_fan.h"

// The player's own cues at the table's left: a press takes one at once.
CuesOfSide OwnCues();
