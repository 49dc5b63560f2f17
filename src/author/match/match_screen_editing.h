/*
 * Joins the general piece editor to one level's layout, so that both editors of the match screen
 * list, lock, layer and delete pieces in the same way. The constructor hands PieceEditing the
 * places, the file and the save function of one kind of layout. Layer changes go through Layers
 * with the level, and StackNow and GiveStack let the whole order be read and restored.
 * OpenMatchScreenEditor creates an editor for the layout found in the scene.
 */
#pragma once

#include "editing/keys.h"
#include "editing/piece_editing.h"
#include "editing/piece_names.h"
#include "engine/input/input.h"
#include "match/layout/design_element.h"
#include "match/layout/layer_stack.h"

// What both editors of the match screen share. One places whole pieces, the other works on all that lies in them.
class MatchScreenEditing : public PieceEditing {
public:
    void Update() override
    {
        PieceEditing::Update();
        // While somebody types, Delete belongs to the text and must not remove the selected piece.
        if (!Selected() || engine::Input::SomebodyTypes() || !engine::Input::WentDown(engine::Key::Delete)) return;
        // Added pictures can be deleted in either editor. One of the game's own goes to DeleteOwn,
        // which does nothing unless an editor overrides it.
        IsAdded(*Selected()) ? DeleteAdded() : DeleteOwn(*Selected());
    }

protected:
    using Layout = VantrelGameplayLayoutControllerV26;
    using Kind = UnifiedLayout::Kind;
    // The level becomes part of the lock prefix, so a prefix ending in "L" gives "L3_" on level 3
    // and locks on one level don't reach another. The base receives pointers into layout, and save
    // holds a reference to it, so layout must stay alive while they are used.
    MatchScreenEditing(Words title, const char* lockPrefix, Layout& layout, Kind kind)
        : PieceEditing(std::move(title), lockPrefix + std::to_string(layout.level) + "_",
                       {.keeper = Ref<Layout>(&layout),
                        .places = &layout.places,
                        .file = &layout.files[size_t(kind)],
                        .save = [&layout, kind](const auto& file) { return layout.Save(file, kind); },
                        .added = layout.AddedImages(kind)}),
          level(layout.level), kind(kind)
    {
        layout.Entries(kind); // are found by the keys that their pieces have now
    }

    virtual void DeleteOwn(const LayoutElement&) {} // one of the game's

    std::string Badge() const override { return "Level " + std::to_string(level); }

    std::vector<LayoutElement> Elements() override
    {
        auto all = AddedElements();
        for (const Layout::Piece& piece : Layout::Pieces(kind)) all.push_back(NamedElement(piece.object, piece.key));
        return all;
    }

    bool IsLockedInFile(const LayoutElement& element) const override
    {
        // Either lock is enough: the mark on the object or the entry in the file. An element
        // without an object has only the latter.
        const auto marked = element.object ? element.object->Get<RuntimeDesignElement>() : Ref<RuntimeDesignElement>{};
        return (marked && marked->locked) || PieceEditing::IsLockedInFile(element);
    }
    bool HasLayers(const LayoutElement& element) const override
    {
        // The layer methods below use the sprite renderer without checking it, so this has to be
        // true before they are called.
        return bool(element.object->Get<engine::SpriteRenderer>());
    }
    void MoveLayer(const LayoutElement& element, Layer to) override
    {
        const auto picture = element.object->Get<engine::SpriteRenderer>();
        // Comes before the move, while the stack still has its old order.
        Remember();
        // Up and Down go one step, +1 or -1. Of the others, Front goes to the very top and the
        // rest to the bottom.
        if (to == Layer::Up || to == Layer::Down)
            Layers::MoveOne(picture, to == Layer::Up ? 1 : -1, level);
        else
            Layers::MoveExtreme(picture, to == Layer::Front, level);
    }
    Layers::Stack StackNow() const override { return Layers::Now(); }
    void GiveStack(const Layers::Stack& stack) override { Layers::Give(stack, level); }
    void ResetMore(const LayoutElement& element) override
    {
        if (HasLayers(element)) Layers::Reset(element.object->Get<engine::SpriteRenderer>(), level);
    }

    void MoveNextTo(const LayoutElement& element, const LayoutElement& other, bool isAbove) override
    {
        // A neighbour without a sprite has no place in the stack to lie next to. It is refused
        // before Remember(), so a refusal leaves no step behind.
        const auto picture = other.object->Get<engine::SpriteRenderer>();
        if (!picture)
            return Say({"That one lies over the whole table", "العنصر ده فوق كل الطبقات"}, EditorFrame::Kind::Refused);
        Remember();
        Layers::PlaceRelative(element.object->Get<engine::SpriteRenderer>(), *picture, isAbove, level);
        Say({isAbove ? "Now above it" : "Now below it", "تم"});
    }

    std::vector<Words> ShelfWays() const override
    {
        return {{"On the element", "على العنصر"}, {"As a new one", "عنصر جديد"}};
    }

    const int level;
    const Kind kind;
};

template <class Editor>
Ref<engine::Component> OpenMatchScreenEditor()
{
    // Without a layout in the scene there is nothing to edit, and the empty Ref says so. Editor
    // needs a constructor that takes the layout.
    const auto layout = engine::FindFirst<VantrelGameplayLayoutControllerV26>();
    if (!layout) return {};
    return Object::Create("MATCH SCREEN EDITOR")->Add<Editor>(*layout);
}
