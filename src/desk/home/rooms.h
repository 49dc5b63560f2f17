#pragma once

#include "desk/home/places.h"
#include "desk/layout/store.h"
#include "engine/ui/widgets.h"

#include <array>

class LevelDots;

// The rooms to play in, at a desk: the chosen one in the middle, its neighbours dimmed at both sides. The last stop is
// the weekly league. Positions are those of the phone's carousel.
class DeskRooms final : public engine::Component {
public:
    DeskRooms(PoolTourManualLayout& layout, int position) : layout(layout), selected(position), target(position) {}
    void Awake() override;
    void Update() override;

    int Level() const;
    bool IsMoving() const { return target != selected || isFar; }
    bool IsChoosing() const { return choosing; }
    void JumpTo(int position);
    bool IsUnder(engine::Vec2 screen) const; // any of its pictures
    void Step(int direction) { JumpTo(target + direction); }
    void ShowChoices(bool on); // off: the room alone, and it stays
    void StandAside(float by) { strip->transform.SetAnchoredPosition({by, 0}); }
    // The arrows, where the window lacks so much of the page at each side and the page has moved away so far.
    void KeepInSight(float aside, float shift);
    PoolTourManualLayout::Piece Sign() const { return SignOf(cards[2]); } // of the chosen room
    engine::Ref<engine::Object> ChosenRoom() const { return cards[2].room->Owner().Parent(); }
    static desk::Place CuesOf(int level); // in its picture
    engine::Event<> Landed;

private:
    struct Card {
        engine::Ref<engine::Object> root, stand, cues;
        engine::Ref<ui::Image> room, sign, shade;
        engine::Ref<ui::Text> trophies;
        engine::Ref<ui::Image> shadow;
        int level = 0;
        bool isSignAtRight = false;
    };
    Card BuildCard(int slot);
    void ShowLevel(Card& card, int level);
    void ShowTrophies(Card& card);
    PoolTourManualLayout::Piece SignOf(const Card& card) const;
    static void HangSign(Card& card, float from);
    void LayOut(float way); // -1 to 1: how far the strip has run to a neighbour
    void Fade();
    void Land();
    void ShowNavigation();

    std::array<Card, 5> cards; // from two before the chosen one to two after it
    engine::Ref<LevelDots> dots;
    engine::Ref<engine::Object> strip, previous, next, numberBefore, numberAfter;
    engine::Ref<ui::Text> nextTip;
    engine::Subscription trophiesChanged, placed;
    PoolTourManualLayout& layout;
    int selected, target;
    float elapsed = 0;
    bool choosing = true, isFar = false; // the latter: on its way to a distant room
};
