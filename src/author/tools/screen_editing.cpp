/*
 * Edits the pieces of one ScreenLayout: Find looks up the layout of a store, the constructor hands
 * its places, file and Save to PieceEditing, and Elements turns its pieces into the list to choose
 * from.
 */
#include "author/tools/screen_editing.h"

#include "author/tools/piece_names.h"

#include <algorithm>

Ref<ScreenLayout> ScreenEditing::Find(const LayoutStore& store)
{
    const auto all = engine::FindAll<ScreenLayout>();
    const auto found = std::ranges::find(all, store, [](const auto& layout) { return layout->store; });
    return found == all.end() ? Ref<ScreenLayout>{} : *found;
}

// The store's name in the lock prefix keeps the locks of two screens apart where their piece keys
// are equal.
ScreenEditing::ScreenEditing(Words title, ScreenLayout& layout)
    : PieceEditing(std::move(title), std::string("VRX_SCREEN_EDITOR_LOCK_") + layout.store.name + "_",
                   {.keeper = Ref<ScreenLayout>(&layout),
                    .places = &layout.places,
                    .file = &layout.file,
                    .save = [&layout](const auto& changed) { return layout.Save(changed); }}),
      layout(&layout)
{
}

std::vector<LayoutElement> ScreenEditing::Elements()
{
    std::vector<LayoutElement> all;
    // The layout may have gone since the editor opened; the list is then empty.
    if (!layout) return all;
    for (const ScreenLayout::Piece& piece : layout->Pieces()) all.push_back(NamedElement(piece.object, piece.key));
    return all;
}

void ScreenEditing::Fields(Column& column, const LayoutElement& element)
{
    TextFields(column, element);
    PieceEditing::Fields(column, element);
}
