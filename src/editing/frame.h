#pragma once

#include "editing/column.h"
#include "editing/editor.h"
#include "editing/freeze.h"
#include "engine/graphics/camera.h"

#include <utility>

// What an editor stands in: a bar above, a list at the left, properties at the right, its keys below, and between them
// the whole game, drawn smaller. Without panels the game has its full size again, and editing goes on. Time and the
// match stand still meanwhile.
class EditorFrame : public Editor {
public:
    explicit EditorFrame(Words title) : title(std::move(title)) {}
    ~EditorFrame() override;
    void OnGui() final;
    void TellDiskIsFull() override;

protected:
    virtual std::string Badge() const { return {}; } // beside the title
    virtual std::vector<Words> Tabs() const { return {}; }
    virtual void TabChanged() {}
    virtual void DrawList(Column&) {}
    virtual void DrawProperties(Column&) {}
    // Below the game, for editors with pictures to choose from.
    virtual bool HasShelf() const { return false; }
    virtual void DrawShelf(const gui::Rect&) {}
    virtual void DrawOverGame() {} // in units of the page; see `OnPage`
    virtual void DrawMenu() {}     // over everything else, and the first to hear a finger
    using Keys = std::vector<std::pair<const char*, const char*>>;
    virtual Keys OwnKeys() const { return {}; }

    // A finger on the game. All points of the game are pixels of its screen, from the lower left.
    virtual void Pressed(gui::Vec2) {}
    virtual void Dragged(gui::Vec2) {}
    virtual void Released() {}
    gui::Vec2 MouseInGame() const;
    bool IsMouseOverGame() const;
    void MoveView(gui::Vec2 by); // of the page: shows what a panel hides, or what lies beyond the game's edge

    gui::Vec2 OnPage(gui::Vec2 game) const; // y down
    gui::Rect OnPage(const gui::Rect& game) const;
    float PagePerPixel() const { return game.h / screenHeight; }

    enum class Kind : uint8_t { Done, Refused };
    void Say(Words words, Kind kind = Kind::Done);

    int tab = 0;

private:
    void LayOut();
    void HearViewKeys();
    void TakeGame();
    void DrawBar();
    void DrawKeys();
    void DrawToast();
    gui::Vec2 InGame(gui::Vec2 page) const;

    Words title, said;
    Kind saidKind = Kind::Done;
    float saidAt = -100;
    Freeze freeze;
    engine::Ref<engine::RenderTarget> picture;
    float unit = 1, width = 1920, height = 1080, screenHeight = 1080; // the page, in units of that many pixels
    gui::Rect game, view;                                             // the latter: between the panels
    gui::Vec2 moved{0, 0}, mouseBefore{0, 0};
    bool isHeld = false;
    Column::State listState, propertiesState;
};
