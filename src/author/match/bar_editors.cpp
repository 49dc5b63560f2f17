/*
 * Lets an author arrange the language flag with its menu, and the round buttons of a match.
 * AddBarEditors binds the keys that create the editors and sets up a small watcher, which turns a
 * right-click on the flag into the same key press. While an editor lives, the static IsEditing of
 * the thing it edits is true. Edits act on the live objects, and Save or Write then hands the
 * result to DeskLanguageButton or DeskUtilityBar to keep.
 */
#include "author/match/bar_editors.h"

#include "desk/language_button.h"
#include "desk/match/utility_bar.h"
#include "device/doors.h"
#include "editing/keys.h"
#include "editing/layout_editing.h"
#include "editing/value_undo.h"
#include "engine/core/object.h"
#include "engine/data/log.h"
#include "engine/gui/controls.h"
#include "engine/input/input.h"

#include <algorithm>

using engine::Input;
using engine::Object;
using engine::Ref;
using engine::Vec2;

namespace {

// Drag the flag, turn the wheel over it to size it.
class LanguageButtonEditor final : public Editor {
public:
    void Awake() override { DeskLanguageButton::IsEditing = true; }
    void OnDestroy() override { DeskLanguageButton::IsEditing = false; }
    bool Save() override
    {
        // Home and match are told apart by IsAtMatch(), so the page that is open decides which
        // layout gets written. With no flag in the scene nothing is written.
        if (const auto button = engine::FindFirst<DeskLanguageButton>())
            DeskLanguageButton::Save(IsAtMatch(), button->layout, button->menu);
        return true;
    }
    bool KeepWork() override { return Save(); }
    void Update() override
    {
        const auto button = engine::FindFirst<DeskLanguageButton>();
        if (!button) return;
        // Follow gets a copy that it may change, as on an undo, and the copy then goes back to the
        // button. Layout and menu travel as one value, so one undo step covers both.
        Turned now{button->layout, button->menu};
        // The history can't start before a flag is found: its first entry is what the flag has at
        // that moment.
        if (!undo) undo.emplace(now);
        undo->Follow(now);
        button->layout = now.layout;
        button->menu = now.menu;
    }
    void OnGui() override
    {
        const auto button = engine::FindFirst<DeskLanguageButton>();
        if (panelsHidden || !button) return;
        gui::SetDepth(-40000);
        gui::Rows rows(window);
        rows.Text("Drag flag = move. Mouse wheel over a number = change. F6 or right-click = close.");
        DeskLanguageButton::Layout& layout = button->layout;
        rows.Number("X", layout.x);
        rows.Number("Y", layout.y);
        rows.Number("Button Size", layout.size);
        rows.Number("Menu Width", button->menu.width);
        rows.Number("Row Height", button->menu.row);
        // Limits come after the rows, so a number turned too far is corrected in the same pass.
        button->menu = button->menu.Clamped();
        layout = DeskLanguageButton::OnPage(layout, IsAtMatch());
        const int pressed = rows.Buttons({"SAVE", "RESET"});
        // After Reset the layout is read again through Load, so the flag at once shows what now
        // holds. The menu goes back to its default values.
        if (pressed == 1) {
            DeskLanguageButton::Reset(IsAtMatch());
            layout = DeskLanguageButton::Load(IsAtMatch());
            button->menu = {};
        }
        if (pressed == 0 || window.isClosed) AuthorKeys::CloseEditor();
    }

private:
    struct Turned {
        DeskLanguageButton::Layout layout;
        DeskLanguageButton::Menu menu;
        bool operator==(const Turned&) const = default;
    };
    std::optional<ValueUndo<Turned>> undo;
    gui::Window window{"LANGUAGE BUTTON EDIT", {18, 120, 410, 0}};
};

class UtilityBarEditor final : public LayoutEditing {
public:
    UtilityBarEditor() : LayoutEditing({"Round buttons", "الأزرار الدائرية"}, "VRX_UTILITY_BAR_LOCK_") {}
    void Awake() override
    {
        DeskUtilityBar::IsEditing = true;
        engine::LogInfo("VANTREL V253 F2: drag the round buttons; they keep their places.");
    }
    void OnDestroy() override { DeskUtilityBar::IsEditing = false; }

protected:
    bool OnlyMoves() const override { return true; }
    std::vector<LayoutElement> Elements() override
    {
        std::vector<LayoutElement> all;
        // The item's name is both the object to find and the key by which Built and Write look the
        // item up again. Buttons that aren't in the scene are left out.
        for (const DeskUtilityBar::Item& item : DeskUtilityBar::Items)
            if (const auto button = engine::FindObject(item.name)) all.push_back({button, item.name, {item.name, ""}});
        return all;
    }
    LocalPose Built(const LayoutElement& element) const override
    {
        // Scale and turn stay as they are now and the position alone is replaced, which suits an
        // editor that only moves.
        LocalPose built = LocalPose::Of(*element.object);
        const auto& item = *std::ranges::find(DeskUtilityBar::Items, element.key, &DeskUtilityBar::Item::name);
        const ui::Centre at = DeskUtilityBar::At(item.middle);
        built.position = {at.x, at.y, 0};
        return built;
    }
    bool Write(const std::vector<LayoutElement>& changed) override
    {
        for (const LayoutElement& element : changed) {
            // The search isn't checked for a miss, so a key has to be a name from Items, as
            // Elements makes it.
            const auto& item = *std::ranges::find(DeskUtilityBar::Items, element.key, &DeskUtilityBar::Item::name);
            const Vec2 at = element.object->transform.AnchoredPosition();
            // The anchored position has y growing upward and the kept middle has it growing
            // downward: {-860, 440} becomes {100, 100}, and {0, 0} becomes {960, 540}.
            DeskUtilityBar::Keep(item, {at.x + 960, 540 - at.y});
        }
        return true;
    }
};

// Makes the open function for a key: each call creates a new object with a T on it. The pointer
// alone is captured, so name has to outlive the registration, as a string literal does.
template <class T>
std::function<Ref<engine::Component>()> Opens(const char* name)
{
    return [name] { return Ref<engine::Component>(Object::Create(name)->Add<T>()); };
}

// The right button on the flag does what F6 does.
class RightClickOnFlag final : public engine::Component {
public:
    void Update() override
    {
        const auto button = engine::FindFirst<DeskLanguageButton>();
        // The second argument picks the binding. In a match the flag's editor is on Shift+F6,
        // because plain F6 opens the leave popup there; at home it is on plain F6.
        if (button && Input::RightButtonWentDown() && button->IsUnder(Input::MousePosition()))
            AuthorKeys::Press(engine::Key::F6, IsAtMatch());
    }
};

} // namespace

void AddBarEditors()
{
    if (!Launch::desk) return;
    AuthorKeys::Add({.key = engine::Key::F6,
                     .name = "language button",
                     .isHere = IsAtHome,
                     .open = Opens<LanguageButtonEditor>("LANGUAGE BUTTON EDITOR")});
    AuthorKeys::Add({.key = engine::Key::F6,
                     .shift = true,
                     .name = "language button",
                     .isHere = IsAtMatch,
                     .open = Opens<LanguageButtonEditor>("LANGUAGE BUTTON EDITOR")});
    AuthorKeys::Add({.key = engine::Key::F2,
                     .shift = true,
                     .name = "utility bar",
                     .isHere = IsAtMatch,
                     .open = Opens<UtilityBarEditor>("UTILITY BAR EDITOR")});
    // The watcher is made after the first scene and kept across loads, so one object serves both
    // home and match.
    Doors::hooks.push_back({engine::Stage::AfterFirstScene, [] {
                                const auto object = Object::Create("RIGHT CLICK ON FLAG");
                                object->KeepAcrossLoads();
                                object->Add<RightClickOnFlag>();
                            }});
}
