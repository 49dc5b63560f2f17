#pragma once

#include "engine/data/record.h"

#include <boost/json/value.hpp>

namespace engine {

// Any JSON as a tree, for texts whose shape isn't known ahead. Heavy: include it in source files only.
// Doubles are exact, which the library's own reading does not promise. Nesting ends at 64.
boost::json::value ReadDocument(std::string_view text, JsonError& error, boost::json::storage_ptr memory = {});

} // namespace engine
