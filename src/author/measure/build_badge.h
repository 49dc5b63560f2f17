#pragma once

#include <string>

// The build that runs, as authors name it to one another: the first eight signs of its id. Empty, with a warning in the
// log, when the packaged record of the build is damaged.
std::string BuildBadge();
std::string ShortBuildId(std::string id);
