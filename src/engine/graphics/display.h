#pragma once

namespace engine {

int DisplayRate(); // pictures a second that the window's display shows; 60 when it doesn't tell

} // namespace engine
