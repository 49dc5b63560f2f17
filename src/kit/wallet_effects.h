#pragma once

#include "engine/ui/build.h"

#include <array>
#include <string>

// Makes it seen that coins come and go: a note under the counter when a bet is placed, and coins that fly into the
// counter when they are won. The wallet has them at once; a counter shows them as they land.
class VRXWalletDeltaFxV1 final : public engine::Component {
public:
    static void RegisterCoinsCounter(engine::Ref<engine::Object> counter); // the newest that is seen counts
    // Nothing for less than one coin, or where no counter is seen.
    static void PlayEntry(int64_t fee);
    static void Tell(const std::string& words); // in a bubble under the counter
    static inline bool tableOpens = false;      // told by the match: a bet can be read until the table stands
    static void FlashEntryCounter();
    // Waits a moment for a counter that isn't seen yet, as when a window still closes over it.
    static void PlayWin(int64_t credit, const engine::Object& from);
    // The price of something flies from the balance to what it has bought.
    static void PlayPurchase(int64_t price, bool isGold, const engine::Object& balance, const engine::Object& bought);
    // Won, and in the wallet, but still to be shown: they count as on their way until `PlayWin`, at most so long. So
    // does a fee that is as good as paid.
    static void Announce(int64_t credit, float seconds);
    static int64_t OnTheWay();

    void Update() override;

private:
    static engine::Ref<VRXWalletDeltaFxV1> Begin();
    engine::Vec2 Place(engine::Vec2 screen) const;
    void AddNote(const std::string& words);
    void AddFlash();
    void AddFlight(int64_t change, const std::string& picture);
    void MoveFlight(float age);
    engine::Color ColorOfChange() const;

    int64_t NotYetLanded() const;
    void LookForCounter();

    float bornAt = 0, counterUntil = 0;
    int64_t credit = 0;
    engine::Vec2 counter{0, 0}, from{0, 0}; // in pixels of the screen
    bool isLeaving = false;                 // towards what is bought, and not into the counter
    engine::Ref<ui::CanvasGroup> note, flash;
    engine::Ref<ui::Text> amount;
    std::array<engine::Ref<ui::Image>, 7> coins;
};
