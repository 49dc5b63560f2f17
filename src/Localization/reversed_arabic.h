#pragma once

#include <string>
#include <string_view>

// Arabic for the layout tools, whose labels mix it with the names of objects: each line is turned round as a whole, and
// every word of Latin letters or digits turned back. No lam-alef, and brackets stay as they stand.
std::string ArabicVisual(std::string_view text);
