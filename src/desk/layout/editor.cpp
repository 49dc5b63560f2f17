/*
 * Lets authors move the pieces of the desk's home and turn its settings, on top of the general
 * LayoutEditing. Elements offers what is active, Place moves it and has the store or the room's
 * areas capture the new pose, and Write saves the store. Settings that are no poses travel as text
 * through Values and GiveValues. The same store->layout is read and changed by the properties, so
 * a change there is announced with Changed, and one to the areas with Apply.
 */
#include "desk/layout/editor.h"

#include "desk/home/card_areas.h"
#include "desk/layout/store.h"
#include "editing/keys.h"
#include "editing/layout_editing.h"
#include "engine/storage/files.h"
#include "table/rules/levels.h"

namespace {

using Store = PoolTourManualLayout;

constexpr const char* WrittenOut = "Vantrel/Home/TourManualLayout.json";

class HomeLayoutEditor final : public LayoutEditing {
public:
    HomeLayoutEditor(Store& store, DeskRooms& rooms)
        : LayoutEditing({"Home layout", "تخطيط الرئيسية"}, "VRX_DESK_HOME_LOCK_"), store(&store), rooms(&rooms)
    {
    }

protected:
    std::string Badge() const override { return "Level " + std::to_string(rooms->Level()); }

    std::vector<LayoutElement> Elements() override
    {
        std::vector<LayoutElement> all;
        // Pieces that are gone or switched off are left out, so only what is on the page now can
        // be taken hold of.
        for (const Store::Piece& piece : store->Pieces())
            if (piece.object && piece.object->IsActiveInHierarchy())
                all.push_back({piece.object, piece.label, {piece.label, ""}});
        if (const auto areas = Areas())
            for (const auto& area : areas->Areas())
                if (area.object->IsActiveInHierarchy()) all.push_back({area.object, area.label, {area.label, ""}});
        return all;
    }

    void Place(const LayoutElement& element, const LocalPose& pose) override
    {
        // The lock is for the pieces of the level's room alone; others can be moved at a locked
        // level too. It is asked before anything moves, so a refusal leaves both object and record
        // as they were.
        if (store->IsOfRoom(*element.object) && Store::IsLevelLayoutLockedV221(rooms->Level()))
            return Say({"This level is locked: unlock it to change its room", "هذا المستوى مقفل"}, Kind::Refused);
        LayoutEditing::Place(element, pose);
        // The capture has to follow the base's Place, since it is the new pose that the record
        // should get.
        for (const Store::Piece& piece : store->Pieces())
            if (piece.object == element.object) store->Capture(piece);
        if (const auto areas = Areas()) areas->Capture(*element.object);
    }

    LocalPose Built(const LayoutElement& element) const override
    {
        // The store is asked first, then the areas. The base answers only for an element that is
        // no piece while there are no areas.
        for (const Store::Piece& piece : store->Pieces())
            if (piece.object == element.object) return Store::Built(piece);
        const auto areas = Areas();
        return areas ? areas->Built(*element.object) : LayoutEditing::Built(element);
    }

    bool Write(const std::vector<LayoutElement>&) override
    {
        // The list of elements isn't needed here: Place has already brought each move into the
        // store's record.
        if (!store) return false; // the home has gone
        store->SaveNow();
        return true;
    }

    std::string Values() const override
    {
        if (!store) return {};
        const tour::LayoutData& now = store->layout;
        // The next card speaks for both: the properties and GiveValues give the two side cards the
        // same shadow and darkness.
        Turned turned{now.nextLevelCard.blackShadow, now.nextLevelCard.dimStrength, now.dialogueCharactersPerSecond,
                      now.dialogueStartDelay};
        if (const auto areas = Areas()) {
            turned.canBePressed = areas->saved.interactionsEnabled;
            turned.areSeen = areas->saved.showManualAreas;
            turned.clearness = areas->saved.manualAreaAlpha;
        }
        return engine::ToJson(turned);
    }
    void GiveValues(const std::string& values) override
    {
        const auto before = engine::FromJson<Turned>(values);
        // Text that can't be read changes nothing, rather than setting everything to the defaults
        // of Turned.
        if (!before || !store) return;
        tour::LayoutData& now = store->layout;
        now.previousLevelCard.blackShadow = now.nextLevelCard.blackShadow = before->shadows;
        now.previousLevelCard.dimStrength = now.nextLevelCard.dimStrength = before->dark;
        now.dialogueCharactersPerSecond = before->lettersASecond;
        now.dialogueStartDelay = before->delay;
        // The record is complete before this goes out, so whoever listens sees all the values
        // together.
        store->Changed.Raise();
        const auto areas = Areas();
        if (!areas) return;
        areas->saved.interactionsEnabled = before->canBePressed;
        areas->saved.showManualAreas = before->areSeen;
        areas->saved.manualAreaAlpha = before->clearness;
        areas->Apply();
    }

    void DrawProperties(Column& column) override
    {
        LayoutEditing::DrawProperties(column);
        tour::NextLevelCardSettings &before = store->layout.previousLevelCard, &after = store->layout.nextLevelCard;
        column.Heading({"Rooms at the sides", "الغرف الجانبية"});
        bool changed = false;
        if (bool shadows = after.blackShadow; column.Toggle({"Card shadows", "الظلال"}, shadows)) {
            before.blackShadow = after.blackShadow = shadows;
            changed = true;
        }
        // Taken from the record at each drawing, so that the slider also follows a reset or values
        // given back from elsewhere.
        dark = after.dimStrength;
        if (column.Value({"Darker by", "التعتيم"}, dark, {.most = 0.9f, .before = 0.42f})) {
            before.dimStrength = after.dimStrength = dark;
            changed = true;
        }
        // Raised once for both controls, and only after a change, not at every drawing.
        if (changed) store->Changed.Raise();
        if (const auto areas = Areas()) {
            column.Heading({"Areas of the room", "مناطق الغرفة"});
            // Joined with |= and not with ||, which would skip the later controls in the pass
            // where an earlier one changes.
            bool isOther = column.Toggle({"Can be pressed", "قابلة للضغط"}, areas->saved.interactionsEnabled);
            isOther |= column.Toggle({"Are seen", "مرئية"}, areas->saved.showManualAreas);
            isOther |= column.Value({"How clearly", "الوضوح"}, areas->saved.manualAreaAlpha,
                                    {.least = 0.01f, .most = 0.45f, .before = 0.12f});
            if (isOther) areas->Apply();
        }
        column.Heading({"How the host speaks", "كلام المضيف"});
        column.Value({"Letters a second", "حروف في الثانية"}, store->layout.dialogueCharactersPerSecond,
                     {.least = 8, .most = 80, .before = 32, .step = 1});
        column.Value({"Waits before", "التأخير"}, store->layout.dialogueStartDelay,
                     {.least = 0, .most = 1.5f, .before = 0.18f, .unit = "s"});

        const int level = rooms->Level();
        if (rules::IsVenue(level)) {
            column.Heading({"This level's room", "غرفة هذا المستوى"});
            // Read once for both the words and the deed, so the key does what it says. Place
            // refuses moves in the room as long as this lock holds.
            const bool locked = Store::IsLevelLayoutLockedV221(level);
            if (column.Button(locked ? Words{"Unlock the level", "فتح القفل"}
                                     : Words{"Save and lock the level", "حفظ وقفل"}))
                locked ? Store::UnlockLevelLayoutV221(level) : store->SaveAndLockLevelLayoutV221(level);
        }
        column.Heading({"All of it", "الكل"});
        const int pressed = column.Buttons({{"Reset", "إعادة"}, {"Take back", "استرجاع"}});
        // The answer is the place of the pressed key in the list: 0 for Reset, 1 for Take back.
        if (pressed == 0) store->ResetToDefaults();
        // The restoring itself stands in the condition: it runs only after a press on the second
        // key, and the refusal is said when it returns false.
        if (pressed == 1 && !store->RestoreLastSettingsBeforeReset())
            Say({"There is nothing to take back", "لا شيء للاسترجاع"}, Kind::Refused);
        if (column.Button({"Write out", "تصدير"})) {
            // Only the store's layout goes into the file. What the areas keep in their own record
            // isn't part of it.
            const bool written =
                engine::Files::Write(WrittenOut, engine::ToJson(store->layout, engine::JsonStyle::Indented));
            written ? Say({std::string("Written to ") + WrittenOut, "تم التصدير"})
                    : Say({"The file can't be written", "تعذر الحفظ"}, Kind::Refused);
        }
    }

private:
    // The settings beside the poses, as one record. Values and GiveValues must both know a field,
    // or it gets lost on the way there and back.
    struct Turned {
        bool shadows = true;
        float dark = 0, lettersASecond = 0, delay = 0;
        bool canBePressed = true, areSeen = false;
        float clearness = 0;
        RECORD(Turned, shadows, dark, lettersASecond, delay, canBePressed, areSeen, clearness)
    };
    // Looked up at each use, as the areas may come and go with the room. Null means there are
    // none, and each caller asks for that first.
    static Ref<PoolTourInteractiveHotspotsV210> Areas() { return engine::FindFirst<PoolTourInteractiveHotspotsV210>(); }

    // The home can go while the editor is still there, so Write, Values and GiveValues test this
    // before they use it.
    Ref<Store> store;
    Ref<DeskRooms> rooms;
    float dark = 0; // a slider knows its value by the address
};

} // namespace

void AddHomeLayoutEditor()
{
    // isHere lets the key work only where a store is found, and open relies on that. It needs a
    // DeskRooms in the scene as well, for both are dereferenced without a further look.
    AuthorKeys::Add({.key = engine::Key::F3,
                     .name = "home layout",
                     .isHere = [] { return bool(engine::FindFirst<Store>()); },
                     .open =
                         [] {
                             return Object::Create("HOME LAYOUT EDITOR")
                                 ->Add<HomeLayoutEditor>(*engine::FindFirst<Store>(), *engine::FindFirst<DeskRooms>());
                         }});
}
