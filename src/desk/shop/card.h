#pragma once

#include "desk/shop/parts.h"

#include <map>

class PoolClassicShopOverlay;

// On each card, for whoever finds it under the mouse.
struct VantrelGlobalShopProductMarker final : engine::Component {
    explicit VantrelGlobalShopProductMarker(std::string productId) : productId(std::move(productId)) {}
    std::string productId;
};

namespace classic {

inline constexpr int CardsOnPage = 8;

// The name of a card's cue: it is what moves under the mouse.
inline constexpr const char* CueOnCard = "DONOR CUE VISUAL V473";

// How a cue lies in its card's window: where its butt is from the middle, and how it is turned.
struct CueLay {
    engine::Vec2 butt{-103, -77};
    float length = 936, turn = -45;
};
inline CueLay cueLay; // authors compare others

// By product: a picture that is the whole card, cue and all. Authors try them.
inline std::map<std::string, std::string> finishedCards;

// One of eight on a page, in two rows of four.
Ref<Object> AddCard(Ref<Object> page, int slot, const ShopProduct& product, PoolClassicShopOverlay& shop);

} // namespace classic
