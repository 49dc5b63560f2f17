#pragma once

#include "editing/piece_editing.h"
#include "match/layout/screen_layout.h"

// Edits the pieces of a screen that is open: places, looks, pictures, words, and what lies over what.
class ScreenEditing : public PieceEditing {
public:
    ScreenEditing(Words title, ScreenLayout& layout);
    static Ref<ScreenLayout> Find(const LayoutStore& store); // none while no such screen is open

protected:
    std::vector<LayoutElement> Elements() override;
    void Fields(Column& column, const LayoutElement& element) override;
    std::optional<ElementLook> LookOf(const LayoutElement& element) const override;
    void Dress(const LayoutElement& element, const ElementLook& look) override;
    bool HasLayers(const LayoutElement& element) const override { return element.object->Parent()->ChildCount() > 1; }
    void MoveLayer(const LayoutElement& element, Layer to) override;
    void MoveNextTo(const LayoutElement& element, const LayoutElement& other, bool isAbove) override;

    const Ref<ScreenLayout> layout;
};
