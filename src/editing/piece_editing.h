#pragma once

#include "editing/layout_editing.h"
#include "editing/picture_shelf.h"
#include "match/layout/unified_layout.h"

#include <functional>

// The editor of a screen that is placed by a file of pieces: places, looks, pictures and words. An editor derives from
// it and says which pieces there are.
class PieceEditing : public LayoutEditing {
public:
    void Update() override;

protected:
    // What it works on. All belong to the component that holds the pieces in their places.
    struct Target {
        Ref<engine::Component> keeper;
        PoseOverlay* places;
        UnifiedLayout::LayoutFile* file;
        std::function<bool(const UnifiedLayout::LayoutFile&)> save; // whole or not at all
        Ref<Object> added = {}; // below it stand pictures that authors have added, where a screen has a place for them
    };
    PieceEditing(Words title, std::string lockPrefix, Target target);
    std::vector<LayoutElement> AddedElements() const;

    bool Write(const std::vector<LayoutElement>& changed) override;
    void Place(const LayoutElement& element, const LocalPose& pose) override;
    LocalPose Built(const LayoutElement& element) const override;
    std::optional<ElementLook> LookOf(const LayoutElement& element) const override;
    void Dress(const LayoutElement& element, const ElementLook& look) override;
    std::optional<ElementLook> LookToday(const LayoutElement& element) const override;
    bool IsLockedInFile(const LayoutElement& element) const override;
    int MenuRows() const override { return HasShelf() ? 1 : 0; }
    void DrawMenuRows(Column& column) override;
    void Fields(Column& column, const LayoutElement& element) override;
    void TextFields(Column& column, const LayoutElement& element);

    bool HasShelf() const override { return true; }
    void DrawShelf(const gui::Rect& place) override;
    enum Way { OnElement, AsNew, WhilePressed }; // what a press on a picture does
    virtual std::vector<Words> ShelfWays() const;
    void TakePicture(const std::string& path);
    void WearPicture(const ElementLook& look); // at the size of the one before
    virtual void ShowAdded() {}                // so that a new picture stands in the list

    bool IsAdded(const LayoutElement& element) const
    {
        return target.added && element.object->Parent() == target.added;
    }
    void AddCopy(const LayoutElement& element);
    void DeleteAdded(); // the chosen one
    int way = OnElement;

private:
    void AddPicture(const std::string& path, const LocalPose& pose);
    void Capture(const LayoutElement& element, UnifiedLayout::ElementState& state) const;
    const UnifiedLayout::ElementState* Saved(const LayoutElement& element) const;
    bool IsAsBuilt(const LayoutElement& element) const;

    const Target target;
    PictureShelf shelf;
    std::string text, textOf; // being typed, and of which element
    float textSize = 0;
};
