/*
 * Adds to the shared editing of a match's screen a filter for the top row, copying, and a way to
 * dress buttons while pressed. Overrides that extend a list, a menu or the keys call
 * MatchScreenEditing for its share and put their own beside it. RuntimeDesignEditor::IsEditing is
 * true from construction to destruction.
 */
#include "author/match/layout_editor.h"
#include "author/match/match_screen_editing.h"
#include "engine/graphics/screen.h"
#include "match/layout/editor_flags.h"
#include "match/layout/piece_keys.h"

using engine::Input;

namespace {

// Texts too, the pictures of pressed buttons, and copies.
class DesignEditor final : public MatchScreenEditing {
public:
    explicit DesignEditor(Layout& layout)
        : MatchScreenEditing({"Design editor", "محرر التصميم"}, DesignLocks, layout, Kind::Design)
    {
        RuntimeDesignEditor::IsEditing = true;
    }
    ~DesignEditor() override { RuntimeDesignEditor::IsEditing = false; }

    void Update() override
    {
        MatchScreenEditing::Update();
        // The element is copied for the call, so AddCopy doesn't work on a reference into the
        // selection.
        if (Selected() && Input::WentDown(engine::Key::D) && Input::CtrlIsHeld()) AddCopy(LayoutElement(*Selected()));
    }

protected:
    void DeleteOwn(const LayoutElement& element) override
    {
        // An element of the screen itself is hidden through its look, and its object isn't
        // destroyed here.
        ElementLook look = *LookOf(element);
        look.isHidden = true;
        Wear(look);
    }

    std::vector<LayoutElement> Elements() override
    {
        auto all = MatchScreenEditing::Elements();
        // Heights count from the bottom: on a screen 1000 high, elements whose middle lies below
        // 820 drop out of the list.
        const float edge = float(engine::Screen::Height()) * 0.82f;
        if (showsTopRow) std::erase_if(all, [&](const LayoutElement& one) { return BoxOf(one).Center().y < edge; });
        return all;
    }
    void DrawList(Column& column) override
    {
        // The filter sits in Elements, so the list has to be collected again when the switch
        // changes.
        if (column.Toggle({"Top row only", "الشريط العلوي فقط"}, showsTopRow)) Collect();
        MatchScreenEditing::DrawList(column);
    }
    // A new piece may lie below the top row, where the filter would keep it out of the list.
    void ShowAdded() override { showsTopRow = false; }
    int MenuRows() const override { return 2; }
    void DrawMenuRows(Column& column) override
    {
        MatchScreenEditing::DrawMenuRows(column);
        const int pressed = column.Buttons({{"While pressed", "بعد الضغط"}, {"Copy", "نسخ"}});
        if (pressed == 0) way = WhilePressed;
        if (pressed == 1) AddCopy(LayoutElement(*Selected()));
    }

    std::vector<Words> ShelfWays() const override
    {
        auto ways = MatchScreenEditing::ShelfWays();
        // Appended last, so the base's ways keep their indices.
        ways.push_back({"While pressed", "بعد الضغط"});
        return ways;
    }
    bool CanFade() const override { return false; }

    void Fields(Column& column, const LayoutElement& element) override
    {
        TextFields(column, element);
        // Leaves right after copying, so the base's rows aren't drawn for the old element in that
        // pass.
        if (PictureOn(*element.object) && column.Button({"Copy", "نسخ العنصر"})) return AddCopy(element);
        MatchScreenEditing::Fields(column, element);
    }

    Keys OwnKeys() const override
    {
        Keys keys = MatchScreenEditing::OwnKeys();
        keys.insert(keys.end(), {{"Ctrl D", "copy"}, {"Del", "hide or delete"}});
        return keys;
    }

private:
    bool showsTopRow = false;
};

} // namespace

void AddDesignEditor()
{
    AuthorKeys::Add(
        {.key = engine::Key::F2, .name = "design", .isHere = IsAtMatch, .open = OpenMatchScreenEditor<DesignEditor>});
}
