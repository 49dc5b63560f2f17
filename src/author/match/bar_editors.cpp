#include "author/match/bar_editors.h"

#include "desk/language_button.h"
#include "desk/match/utility_bar.h"
#include "device/doors.h"
#include "editing/editor.h"
#include "editing/keys.h"
#include "engine/core/object.h"
#include "engine/data/log.h"
#include "engine/graphics/screen.h"
#include "engine/gui/controls.h"
#include "engine/input/input.h"
#include "engine/ui/painter.h"

using engine::Input;
using engine::Object;
using engine::Ref;
using engine::Vec2;

namespace {

// Drag the flag, turn the wheel over it to size it.
class LanguageButtonEditor final : public Editor {
public:
    void Awake() override { DeskLanguageButton::IsEditing = true; }
    void OnDestroy() override
    {
        Save();
        DeskLanguageButton::IsEditing = false;
    }
    void Save() override
    {
        if (const auto button = engine::FindFirst<DeskLanguageButton>())
            DeskLanguageButton::Save(IsAtMatch(), button->layout);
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
        layout = DeskLanguageButton::Clamped(layout, IsAtMatch());
        const int pressed = rows.Buttons({"SAVE", "RESET"});
        if (pressed == 1) {
            DeskLanguageButton::Reset(IsAtMatch());
            layout = DeskLanguageButton::Load(IsAtMatch());
        }
        if (pressed == 0 || window.isClosed) AuthorKeys::CloseEditor();
    }

private:
    gui::Window window{"LANGUAGE BUTTON EDIT", {18, 120, 410, 0}};
};

class UtilityBarEditor final : public Editor {
public:
    void Awake() override
    {
        DeskUtilityBar::IsEditing = true;
        engine::LogInfo("VANTREL V253 F2: drag the round buttons; they keep their places.");
    }
    void OnDestroy() override { DeskUtilityBar::IsEditing = false; }
    void Update() override
    {
        if (Input::PointerWentDown())
            for (const DeskUtilityBar::Item& item : DeskUtilityBar::Items)
                if (const auto button = engine::FindObject(item.name);
                    button && ui::ScreenBox(*button).Contains(Input::PointerPosition())) {
                    held = &item;
                    grip = Input::PointerPosition();
                    start = DeskUtilityBar::PlaceOf(item);
                }
        if (held) {
            const float unit = std::min(float(engine::Screen::Width()) / 1920, float(engine::Screen::Height()) / 1080);
            const Vec2 moved = (Input::PointerPosition() - grip) / unit;
            DeskUtilityBar::Keep(*held, start + Vec2(moved.x, -moved.y));
        }
        if (!Input::PointerIsHeld()) held = nullptr;
    }

private:
    const DeskUtilityBar::Item* held = nullptr;
    Vec2 grip{0, 0}, start{0, 0};
};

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
    Doors::hooks.push_back({engine::Stage::AfterFirstScene, [] {
                                const auto object = Object::Create("RIGHT CLICK ON FLAG");
                                object->KeepAcrossLoads();
                                object->Add<RightClickOnFlag>();
                            }});
}
