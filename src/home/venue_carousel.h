#pragma once

#include "engine/ui/widgets.h"

#include <array>
#include <functional>

class LevelDots;
class RoomLock;

// The rooms to play in, as a strip of cards of which one is chosen. Every room has two tables, one that helps to aim
// and one that doesn't; a tap on the chosen card changes between them. Positions run from 1 to 15: two levels are not
// offered here, and the last position is the weekly league.
class VenueCarousel final : public engine::Component {
public:
    static constexpr int Positions = 15;
    static int RealLevelV1(int position) { return position < 2 ? position : position + 2; }
    static int PositionOfV1(int level) { return level < 2 ? level : std::max(level, 4) - 2; }

    explicit VenueCarousel(int position) : selected(position), shown(float(position)) {}
    void Awake() override;
    void Update() override;

    int SelectedLevel() const { return RealLevelV1(selected); }
    bool IsMoving() const { return moving; }
    void JumpTo(int position); // from wherever it is
    void ShowChoices(bool on); // off: the room alone, and it stays
    void ShowCards(bool on) { strip->SetActive(on); }
    void ShowLocks();       // after the balances have changed
    void ShowWhatLacks();   // for the chosen room
    engine::Event<> Passed; // another card is in the middle
    engine::Event<> Landed;

private:
    struct Card {
        engine::Ref<engine::Object> root, title;
        engine::Ref<ui::Image> rim, venue, sign, shade, trophyStandV1;
        engine::Ref<ui::Text> trophyPlaqueV1; // how many of the level's trophies the player has
        engine::Ref<RoomLock> lock;
        int level = 0;
    };
    Card BuildCard(int slot);
    const Card& CardOf(const engine::Ref<engine::Object>& root) const;
    void AddTrophyStand(Card& card);
    void ShowLevel(Card& card, int level);
    void ShowTrophies(Card& card);
    void ShowLock(Card& card);
    void TapTrophies(int level);
    void LayOut();
    void Step(int direction) { JumpTo(target + direction); }
    void TapCard(int level);
    void RefreshNavigation();

    std::array<Card, 5> cards; // left to right; they change places while the strip runs
    engine::Ref<LevelDots> dots;
    engine::Ref<engine::Object> strip, previous, next;
    int selected = 1, target = 1;
    float shown = 1, velocity = 0, landedAt = -100; // where between two positions the strip stands
    bool moving = false, choosing = true;
    engine::Subscription trophiesChanged;
};
