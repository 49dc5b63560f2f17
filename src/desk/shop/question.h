#pragma once

#include "desk/shop/parts.h"

#include <functional>

// The pages that ask before something is bought or sold, and what they show while the server thinks.
namespace classic {

struct Question {
    const ShopProduct& product;
    bool sell = false;
    std::function<void()> confirm, close;
};
Ref<Object> Ask(Ref<Object> screen, const Question& question); // gives what lies over the shop
// The page keeps its title and its cross; all else gives way to a turning wheel.
void ShowWaiting(const Object& question);

// A cue lying across a page, tip to the right.
Ref<Object> AddLyingCue(Ref<Object> page, const std::string& cueId, float y);
// A page over the darkened shop, with a title and a cross.
inline constexpr const char *PageTitle = "CONFIRM TITLE V2", *PageCross = "CLOSE CONFIRMATION V2";
Ref<Object> AddPage(Ref<Object> cover, const std::string& title, std::function<void()> close);

} // namespace classic
