#pragma once

#include <string>

namespace server {

// Avatar items that move are packaged as one sheet of frames each. Whoever hasn't got the package asks for them one by
// one. Empty: no such item. Numbers beyond the last frame begin anew.
const std::string& FrameOfItem(const std::string& assets, const std::string& item, int number);

} // namespace server
