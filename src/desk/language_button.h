#pragma once

#include "engine/core/component.h"
#include "engine/core/event.h"
#include "engine/gui/gui.h"

// The round flag of the player's language, on the home and in matches at a desk. A click lists all languages, each by
// its own name. Authors move and size it: F6, or the right button on it.
class DeskLanguageButton final : public engine::Component {
public:
    static void Boot();
    void Awake() override;
    void Update() override;
    void OnGui() override;

    // Where it stands on a page of 1920 x 1080, y down; one place for the home, one for matches.
    struct Layout {
        float x, y, size;
        bool operator==(const Layout&) const = default;
    };
    static Layout Load(bool inMatch);
    struct Menu { // units of the same page
        float width = 315, row = 55;
        static Menu Load();
        Menu Clamped() const;
        bool operator==(const Menu&) const = default;
    };
    static void Save(bool inMatch, Layout layout, Menu menu);
    static void Reset(bool inMatch);
    static Layout Clamped(Layout layout, bool inMatch);
    static Layout OnPage(Layout layout, bool inMatch); // where it can be pressed
    static inline bool IsEditing = false;
    bool IsUnder(engine::Vec2 screen) const; // pixels from the lower left
    Layout layout{};
    Menu menu;

private:
    gui::Rect ButtonRect() const;
    void DrawMenu(const gui::Rect& button);
    void OpenMenu(bool on);
    bool IsShown() const;
    void LookWhetherCovered();

    engine::Subscription sceneLoaded;
    bool menuOpen = false, inMatch = false, dragging = false, isCovered = false;
    float nextLook = 0;
    engine::Vec2 grip{0, 0};
};
