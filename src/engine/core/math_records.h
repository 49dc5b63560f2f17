#pragma once

#include "engine/core/math.h"
#include "engine/data/record.h"

// Vectors and colours as fields of records: {"x":1,"y":2} and {"r":1,"g":1,"b":1,"a":1}.
OUTSIDE_RECORD(glm::vec2, x, y)
OUTSIDE_RECORD(glm::vec3, x, y, z)
OUTSIDE_RECORD(glm::vec4, x, y, z, w)
OUTSIDE_RECORD(glm::quat, x, y, z, w)
OUTSIDE_RECORD(engine::Color, r, g, b, a)
OUTSIDE_RECORD(engine::Rect, x, y, w, h)
