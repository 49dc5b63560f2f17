#pragma once

#include "GameRebuild/fan/cue_fan.h"

// The computer plays with the one that is pressed; those of an online opponent can only be looked at.
CuesOfSide OpponentCues(GameRebuildBootstrap& match);
