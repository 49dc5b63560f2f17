/*
 * Lets the shared piece editor work on one open screen layout. Elements turns the layout's pieces
 * into list entries, LookOf adds sibling order and text alignment to the look read by the base,
 * and Dress writes both back. Moving a layer or pressing an alignment button changes no object
 * directly: each builds a changed look and hands it to Wear.
 */
#include "editing/screen_editing.h"

#include "editing/piece_names.h"
#include "engine/ui/widgets.h"

#include <algorithm>

Ref<ScreenLayout> ScreenEditing::Find(const LayoutStore& store)
{
    const auto all = engine::FindAll<ScreenLayout>();
    const auto found = std::ranges::find(all, store, [](const auto& layout) { return layout->store; });
    return found == all.end() ? Ref<ScreenLayout>{} : *found;
}

// The two pointers and the save callback reach straight into the layout, so they hold only as long
// as it exists.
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
    // The Ref was filled from a real layout, so an empty one means the screen has gone since; the
    // list is then empty.
    if (!layout) return all;
    for (const ScreenLayout::Piece& piece : layout->Pieces()) {
        all.push_back(NamedElement(piece.object, piece.key));
        all.back().isGroup = piece.isGroup;
    }
    return all;
}

std::optional<ElementLook> ScreenEditing::LookOf(const LayoutElement& element) const
{
    auto look = PieceEditing::LookOf(element);
    look->order = element.object->SiblingIndex();
    if (const auto text = element.object->Get<ui::Text>()) look->alignment = int(text->alignment);
    return look;
}

void ScreenEditing::Dress(const LayoutElement& element, const ElementLook& look)
{
    PieceEditing::Dress(element, look);
    // A negative order or alignment means that the look says nothing about it, so the object keeps
    // its own.
    if (look.order >= 0 && look.order != element.object->SiblingIndex()) element.object->SetSiblingIndex(look.order);
    if (const auto text = element.object->Get<ui::Text>(); text && look.alignment >= 0)
        text->alignment = engine::Anchor(look.alignment);
}

void ScreenEditing::MoveLayer(const LayoutElement& element, Layer to)
{
    ElementLook look = *LookOf(element);
    const int front = element.object->Parent()->ChildCount() - 1;
    // A higher sibling index lies further in front. With four siblings front is 3, so Up at 3 and
    // Down at 0 change nothing.
    look.order = to == Layer::Back    ? 0
                 : to == Layer::Front ? front
                                      : std::clamp(look.order + (to == Layer::Up ? 1 : -1), 0, front);
    Wear(look);
}

void ScreenEditing::MoveNextTo(const LayoutElement& element, const LayoutElement& other, bool isAbove)
{
    if (element.object->Parent() != other.object->Parent())
        return Say({"Only what lies in the same group", "لازم يكونوا في نفس المجموعة"}, Kind::Refused);
    ElementLook look = *LookOf(element);
    const int there = other.object->SiblingIndex();
    // The index counts the siblings without the moved element, so one that comes from below shifts
    // the target down by one. In A B C D, moving A above C gives 2 + 1 - 1 = 2, thus B C A D;
    // moving D above A gives 0 + 1 - 0 = 1, thus A D B C.
    look.order = there + (isAbove ? 1 : 0) - (look.order < there ? 1 : 0);
    Wear(look);
}

void ScreenEditing::Fields(Column& column, const LayoutElement& element)
{
    TextFields(column, element);
    if (ElementLook look = *LookOf(element); look.alignment >= 0) {
        // The row stays: upper, middle or lower.
        const int pressed =
            column.Buttons({{"Left", "شمال"}, {"Centre", "وسط"}, {"Right", "يمين"}}, look.alignment % 3);
        if (pressed >= 0) {
            // Alignments run three to a row, so the remainder is the column: 7 with Left pressed
            // becomes 7 + 0 - 1 = 6.
            look.alignment += pressed - look.alignment % 3;
            Wear(look);
        }
    }
    PieceEditing::Fields(column, element);
}
