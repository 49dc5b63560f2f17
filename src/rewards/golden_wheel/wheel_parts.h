#pragma once

#include "engine/data/text.h"
#include "engine/ui/build.h"
#include "rewards/slots/wallet_counters.h"

#include <string>

// What the golden wheel's page and its cue panel have in common.
namespace wheel {

inline const std::string Art = "SlotsGoldenWheel/goldenWheel/";

inline bool IsCoins(std::string_view currency)
{
    return engine::EqualIgnoringCase(currency, "COINS") || engine::EqualIgnoringCase(currency, "C");
}
inline std::string CoinOf(std::string_view currency)
{
    return Art + (IsCoins(currency) ? "gw_coin_chip" : "gw_coin_gold");
}

// Where the page shows the balances: beside those of the home, which is dimmed behind it.
inline constexpr SGWSlotsWalletHudV1::Places Counters{{-360, 464}, {-145, 464}};
inline engine::Vec2 CounterOf(std::string_view currency) { return IsCoins(currency) ? Counters.coins : Counters.gold; }

// By the middle of its left edge, from the middle of the page.
inline ui::Place FromLeft(float x, float y, float w, float h)
{
    return ui::Exactly{{0.5f, 0.5f}, {0.5f, 0.5f}, {0, 0.5f}, {x, y}, {w, h}};
}

} // namespace wheel
