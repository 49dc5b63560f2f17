/*
 * Lets an author arrange the leave popup on the real one, which the controller opens for the
 * purpose. Places and sizes live in the objects and are measured by Write; letters, opacity and
 * darkness live in layout, from where Show puts them on the objects. The file keeps each piece as
 * fractions of the popup, and the popup as scales and an offset from the middle of the screen.
 * When the editor goes, the controller closes the popup and resumes the match.
 */
#include "author/match/exit_popup_editor.h"

#include "editing/keys.h"
#include "editing/layout_editing.h"
#include "engine/graphics/screen.h"
#include "engine/storage/files.h"
#include "engine/ui/painter.h"
#include "engine/ui/widgets.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/panels/exit_popup.h"

#include <cmath>

namespace {

// object is the name to find below the popup, id the key in the layout. Place compares some ids as
// text, so a renamed id has to change there too.
const struct {
    const char *object, *id;
    Words label;
} Pieces[] = {{"TITLE", "title", {"Title", "العنوان"}},
              {"QUESTION", "question", {"Question", "السؤال"}},
              {"WARNING", "warning", {"Warning", "التحذير"}},
              {"ORIGINAL LEAVE BUTTON", "leave", {"Leave Match", "مغادرة المباراة"}},
              {"ORIGINAL CANCEL BUTTON", "cancel", {"Cancel", "إلغاء"}},
              {"CLOSE", "close", {"Close", "إغلاق"}}};
// The key of the popup itself, which has no entry in Pieces and is treated apart in each method
// that goes by key.
constexpr std::string_view Whole = "popup";

Vec2 ScreenSize() { return {float(engine::Screen::Width()), float(engine::Screen::Height())}; }

class ExitPopupEditor final : public LayoutEditing {
public:
    explicit ExitPopupEditor(ExitMatchPopupController& controller)
        : LayoutEditing({"Leave popup", "نافذة المغادرة"}, "VRX_EXIT_POPUP_LOCK_"), controller(&controller),
          popup(controller.ShowForAuthor())
    {
    }
    void OnDestroy() override
    {
        LayoutEditing::OnDestroy();
        if (controller) controller->ClosePopupAndResume();
    }

protected:
    std::vector<LayoutElement> Elements() override
    {
        std::vector<LayoutElement> all{{popup, std::string(Whole), {"Popup", "النافذة"}, tool::Icon::Group}};
        for (const auto& [object, id, label] : Pieces)
            all.push_back({popup->Find(object), id, label, tool::Icon::Text});
        return all;
    }

    LocalPose Built(const LayoutElement& element) const override
    {
        const auto usual = ExitPopupLayoutFile::BuiltIn(ScreenSize().y);
        // The popup is placed on the screen, a piece inside the popup's local rectangle.
        const Rect at = element.key == Whole ? usual.PopupOn(ScreenSize())
                                             : usual.PlaceOf(element.key, popup->transform.LocalRect().Size());
        const Vec2 size = element.object->transform.LocalRect().Size();
        // The layout counts y downward and the object upward, hence the minus. Sizes become
        // scales: a width of 300 for a rectangle 200 wide gives 1.5.
        return {.position = {at.x, -at.y, 0}, .scale = {at.w / size.x, at.h / size.y, 1}};
    }

    // Nothing turns. The two buttons have their place below the texts, and these begin beside the picture.
    void Place(const LayoutElement& element, const LocalPose& pose) override
    {
        LocalPose kept = pose;
        // The quaternion of no turn, with w first.
        kept.rotation = {1, 0, 0, 0};
        // The two buttons return to their built pose whole, size included. Question and warning
        // can still move up and down and change size, as their x alone is put back.
        if (element.key == "leave" || element.key == "cancel") {
            kept = Built(element);
            Say({"The buttons keep their places", "للأزرار مكان ثابت"}, Kind::Refused);
        } else if (element.key == "question" || element.key == "warning") {
            kept.position.x = Built(element).position.x;
        }
        kept.Give(*element.object);
    }

    void Fields(Column& column, const LayoutElement& element) override
    {
        bool isChanged = false;
        if (element.key == Whole) {
            isChanged |= column.Value({"Darkness", "التعتيم"}, layout.dimOpacity, {0, 0.95f, 0.58f, 0.01f});
            isChanged |=
                column.Value({"Typing time", "مدة الكتابة"}, layout.textDurationSeconds, {0, 10, 0.15f, 0.05f});
        } else {
            ExitElementState& piece = layout.Element(element.key);
            // The layout holds a whole number and the slider works on a float, so the size passes
            // through letters and is rounded on its way back: 24.6 becomes 25.
            letters = float(piece.fontSize);
            isChanged |= column.Value({"Letters", "حجم الخط"}, letters, {8, 160, letters, 1});
            isChanged |= column.Value({"Opacity", "الشفافية"}, piece.opacity, {0, 1, 1, 0.01f});
            piece.fontSize = int(std::nearbyint(letters));
        }
        // Merely looking at an element ends here and doesn't mark it as changed.
        if (!isChanged) return;
        MarkChanged(element);
        Show();
    }

    std::string Values() const override { return engine::ToJson(layout); }
    void GiveValues(const std::string& values) override
    {
        // Values that can't be read leave the layout as it is. The elements are then all marked,
        // since the new values may differ in each of them.
        layout = engine::FromJson<ExitPopupLayoutFile>(values).record.value_or(layout);
        for (const LayoutElement& element : Elements()) MarkChanged(element);
        Show();
    }
    void ResetMore(const LayoutElement& element) override
    {
        const auto usual = ExitPopupLayoutFile::BuiltIn(ScreenSize().y);
        if (element.key == Whole) {
            layout.dimOpacity = usual.dimOpacity;
            layout.textDurationSeconds = usual.textDurationSeconds;
        } else {
            // A piece takes back its entire built-in entry, letters and opacity included, while
            // the popup above takes back just the two values that its pose doesn't hold.
            layout.Element(element.key) = usual.Element(element.key);
        }
        Show();
    }
    bool CanFade() const override { return false; }

    bool Write(const std::vector<LayoutElement>& changed) override
    {
        if (!popup) return false; // the match has gone
        // Measured before the loop, because the pieces are kept as fractions of this box.
        const Rect whole = ui::ScreenBox(*popup);
        for (const LayoutElement& element : changed) {
            const Rect box = ui::ScreenBox(*element.object);
            if (element.key == Whole) {
                ExitPopupLayoutFile plain; // the built-in one is larger than the size that scales count from
                plain.popupScaleX = plain.popupScaleY = 1;
                const Rect usual = plain.PopupOn(ScreenSize());
                layout.popupScaleX = box.w / usual.w;
                layout.popupScaleY = box.h / usual.h;
                // Offsets count to the right and downward from the middle: on a screen 1080 high,
                // a popup centred at y 600 gets 540 - 600 = -60.
                layout.popupOffsetX = box.Center().x - ScreenSize().x / 2;
                layout.popupOffsetY = ScreenSize().y / 2 - box.Center().y;
                continue;
            }
            ExitElementState& piece = layout.Element(element.key);
            // With the popup at x 400 and 800 wide, a piece at x 600 gets 0.25. Heights count down
            // from the top edge: 900 for the popup, 840 for the piece and a height of 600 give
            // 0.1.
            piece.x = (box.x - whole.x) / whole.w;
            piece.y = (whole.Top() - box.Top()) / whole.h;
            piece.width = box.w / whole.w;
            piece.height = box.h / whole.h;
        }
        // The layout is written whole, so pieces that weren't changed keep their entries.
        return engine::Files::Write(ExitPopupLayoutFile::SavedAt, engine::ToJson(layout, engine::JsonStyle::Indented));
    }

private:
    void Show() const
    {
        if (!popup) return;
        // The shade lies beside the popup and not below it, so it is reached through the parent.
        popup->Parent()->Find("DIM")->Get<ui::Image>()->color.a = layout.dimOpacity;
        for (const auto& [object, id, label] : Pieces)
            for (const auto& text : popup->Find(object)->GetBelow<ui::Text>()) {
                // The text's upper limit stays between 10 and 64, while the layout keeps the
                // number as set: 80 is stored as 80 and applied as 64.
                text->bestFitMax = std::clamp(layout.Element(id).fontSize, 10, 64);
                text->color.a = layout.Element(id).opacity;
            }
    }

    const Ref<ExitMatchPopupController> controller;
    const Ref<Object> popup;
    ExitPopupLayoutFile layout = ExitPopupLayoutFile::ForScreen(ScreenSize().y);
    float letters = 0; // of the chosen piece: a slider knows its value by the address
};

} // namespace

void AddExitPopupEditor()
{
    AuthorKeys::Add(
        {.key = engine::Key::F6, .name = "leave popup", .isHere = IsAtMatch, .open = [] {
             // The popup's controller belongs to the match, so the editor can be made only where
             // there is one.
             const auto match = engine::FindFirst<GameRebuildBootstrap>();
             return Object::Create("EXIT POPUP EDITOR")->Add<ExitPopupEditor>(*match->exitMatchPopupController);
         }});
}
