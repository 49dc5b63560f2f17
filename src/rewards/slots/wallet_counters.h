#pragma once

#include "engine/ui/build.h"

#include <functional>

// Coins and gold on the pages of the slot machines and the golden wheel. What is spent counts down in red, what is won
// up in green.
class SGWSlotsWalletHudV1 final : public engine::Component {
public:
    struct Places {
        engine::Vec2 coins, gold;
    };

    // `Announced` changes count with their difference below, others jump; `All` count, and the page tells the
    // difference.
    enum class Counts : uint8_t { Announced, All };
    explicit SGWSlotsWalletHudV1(const Places& places, Counts counts = Counts::Announced,
                                 std::function<void(bool gold)> more = {}) // what the plus signs lead to
        : places(places), counts(counts), more(std::move(more))
    {
    }
    void Awake() override;
    void Update() override;
    void AnimateBalanceChange(bool gold, int64_t before, int64_t after); // `after` is in the wallet already
    void SetDesktopSingleCurrency(bool gold);                            // the other is hidden

private:
    struct Counter {
        engine::Ref<ui::Text> value, difference;
        int64_t shown = 0, from = 0, target = 0;
        float age = -1; // of the running count; below 0: at rest
    };
    Counter BuildCounter(const char* word, const char* bar, const char* symbol, engine::Vec2 at);
    void RefreshBalances();
    static void Snap(Counter& counter, int64_t value);
    void Count(Counter& counter, int64_t target);
    static void Advance(Counter& counter, float seconds);

    Places places;
    Counts counts;
    const std::function<void(bool gold)> more;
    Counter coins, gold;
    engine::Subscription changed;
};
