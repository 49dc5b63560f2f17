#pragma once

#include "GameRebuild/layout/screen_layout.h"
#include "author/tools/piece_editing.h"

// The editor of a screen that keeps its pieces by a `ScreenLayout`: places, pictures and words of all that it shows.
class ScreenEditing : public PieceEditing {
public:
    ScreenEditing(Words title, ScreenLayout& layout);
    static Ref<ScreenLayout> Find(const LayoutStore& store); // of the screen that is open

protected:
    std::vector<LayoutElement> Elements() override;
    void Fields(Column& column, const LayoutElement& element) override;
    std::vector<Words> ShelfWays() const override { return {{"On the element", "على العنصر"}}; }

    const Ref<ScreenLayout> layout;
};
