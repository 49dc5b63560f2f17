#pragma once

#include "match/core/match_panel.h"

#include <functional>
#include <string>
#include <vector>

// The small buttons at the upper left of a match, and the window that each of them opens: what the player owns, as
// cards to tap. The window knows nothing of the things themselves: a shelf lists them and acts on taps.
class VantrelSkinsHudV22 final : public engine::Component, public MatchPanel {
public:
    struct ItemV22 {
        std::string id;
        Ref<Sprite> picture; // none: looked for again while the window is open
        std::string badge{}; // in the card's corner
        bool isInUse = false;
        bool isScene = false; // it has a ground of its own, and fills its card
    };
    struct Shelf {
        std::string title, buttonPicture, whenEmpty;
        int place = 0;    // of its button, from the left
        Vec2 moved{0, 0}; // from there, on the match's page
        std::function<std::vector<ItemV22>()> CollectHudItemsV22;
        std::function<bool(const std::string& id)> HudItemClickedV22; // true: the window closes
        std::function<void()> HudBuyMoreV22;
    };

    explicit VantrelSkinsHudV22(GameRebuildBootstrap& match) : MatchPanel(match), match(match) {}
    void AddShelf(Shelf shelf); // when the match is built
    const std::vector<Ref<Object>>& Buttons() const { return buttons; }

    void Awake() override;
    void Update() override;
    void OnDestroy() override;

    void OpenWindow(size_t shelf);
    void CloseWindow();
    bool BlocksGameInputV22() const { return bool(window); }
    bool HasInput() const override { return BlocksGameInputV22(); }
    bool HandlePointerPress(Vec2 screen) override;

private:
    void PlaceButtons();
    void PlaceWindow();
    void AddCard(Ref<Object> panel, const ItemV22& item, Vec2 at);
    void AddBuyMore(Ref<Object> panel, float y);
    void FindMissingPictures();

    GameRebuildBootstrap& match;
    std::vector<Shelf> shelves;
    std::vector<Ref<Object>> buttons; // of each shelf
    Ref<Object> buttonScreen, window, panel;
    float placedFor = 0; // the page's width
    size_t openShelf = 0;
    struct Card {
        std::string id;
        Ref<Object> picture;
    };
    std::vector<Card> withoutPicture;
    float nextLookAt = 0;
};
