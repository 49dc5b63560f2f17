#pragma once

class GameRebuildBootstrap;
struct CuesOfSide;

// The computer plays with the one that is pressed; those of an online opponent can only be looked at.
CuesOfSide OpponentCues(GameRebuildBootstrap& match);
