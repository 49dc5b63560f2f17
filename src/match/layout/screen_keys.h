#pragma once

#include "engine/core/object.h"

#include <string>
#include <string_view>

// The name by which layouts know an object whose own one tells what it shows just then. With a whole one goes all that
// lies in it. An object without a picture or text of its own that has one is a group: it can be placed, too.
struct LayoutName final : engine::Component {
    explicit LayoutName(std::string name, bool isWhole = false) : name(std::move(name)), isWhole(isWhole) {}
    const std::string name;
    const bool isWhole;
};

// What a screen's layout calls the screen's pieces.
namespace screen_keys {

using engine::Object;

std::string NameOf(const Object& piece);
std::string Names(const Object& screen, const Object& piece);  // from below the screen down: "PLATE/TITLE"
std::string Places(const Object& screen, const Object& piece); // with the place among siblings: "PLATE#0/TITLE#2"
std::string OfShop(const Object& screen, const Object& piece); // those of a card by the card's slot
std::string OfLeague(const Object& screen, const Object& piece);

std::string Loosely(std::string_view key); // without places, in small letters

} // namespace screen_keys
