#pragma once

#include "table/physics/shot.h"

#include <string>

// The table as an SVG picture: where each ball rolled, what it met and where it came to rest.
std::string Draw(int level, const physics::Shot& shot);
