#include "engine/input/signs.h"

#include <string>
#include <utility>

namespace engine {

namespace {

std::string fed, down; // of this frame
bool alt = false;

} // namespace

bool Signs::WentDown(char sign) { return down.find(sign) != std::string::npos; }
bool Signs::AltIsHeld() { return alt; }
void Signs::Feed(char sign) { fed += sign; }
void Signs::FeedAlt(bool held) { alt = held; }
void Signs::BeginFrame() { down = std::exchange(fed, {}); }

} // namespace engine
