#pragma once

#include "server/stroke.h"

#include <random>

// A stroke as a fair player finds it: he tries some in his head, and takes the one that brings most. Who is in a hurry
// wants the match to end, and if he loses it.
ToldStroke FindStroke(const server::Referee& referee, const server::Match& match, bool isInHurry, std::mt19937& random);
