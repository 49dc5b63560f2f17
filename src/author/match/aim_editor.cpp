/*
 * Shapes the aiming guide during a match, by handles dragged on its pieces, arrow keys or sliders,
 * all of which write to the guide's manual settings. The table in Groups says which settings
 * belong to which piece, and the list, the sliders and the handles are drawn from it. Each Update
 * lets the undo follow the values and then redraws the guide in the chosen group's view. A drag
 * begins in Pressed, which notes the value, scale and direction that Dragged counts from. Closing
 * hides the guide and ends the author's view.
 */
#include "author/match/aim_editor.h"

#include "editing/frame.h"
#include "editing/keys.h"
#include "editing/value_undo.h"
#include "engine/input/input.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/core/prototype_ball.h"
#include "match/input/aim_line.h"
#include "match/presentation/aim_guide.h"
#include "match/presentation/match_scene.h"

#include <algorithm>

using engine::Input;
using engine::Key;
using engine::Object;
using engine::Ref;
using engine::Vec2;
using gui::Rect;
using Guide = OriginalCueBallView;
using Settings = AimGuideSettings;

namespace {

constexpr float BallPixels = 50; // the settings count them to a ball's diameter
constexpr Vec2 HandleSize{84, 28};
// Zero is free to serve as a mark in perPixel, because a handle with a real rate of zero would
// never move.
constexpr float OneLength = 0; // a drag as long as the piece is adds one to the value

// One draggable value. The pointer to member lets the same entry read the guide's settings and a
// fresh default set.
struct Handle {
    Words label;
    float Settings::*value = nullptr;
    // From 0 where the piece begins to 1 where it ends; PointOf interpolates between the two.
    float along = 0; // its place on the piece
    // The change in value for each pixel of the settings, not of the screen: at 0.04, 25 pixels
    // add 1. A negative rate lowers the value as the handle is dragged forward.
    float perPixel = 1;
    float least = -180, most = 180;
    bool isWidth = false; // stands at the piece's edge and is drawn away from it
};
// A piece with its handles. Two groups may share a piece and differ only in the view the guide is
// put into, as the two circles do.
struct Group {
    Words name, help;
    Guide::Piece piece;
    std::vector<Handle> handles;
    Guide::AuthorView view = Guide::AuthorView::None;
};

Handle Start(float Settings::*value, float most = 180) { return {{"Start", "بداية"}, value, 0, 1, -180, most}; }
// Stands at the piece's far end. The Arabic word is passed in because it differs between pieces,
// unlike the English one.
Handle Length(const char* arabic, float Settings::*value, float least, float most)
{
    return {{"Length", arabic}, value, 1, OneLength, least, most};
}
Handle Width(float Settings::*value, float along, float perPixel, float least, float most)
{
    return {{"Width", "سمك"}, value, along, perPixel, least, most, true};
}

// Built at the first call and kept, so the references and handle pointers taken from it stay
// valid.
const std::vector<Group>& Groups()
{
    using enum Guide::Piece;
    using View = Guide::AuthorView;
    // Braces fill a Handle in the order of its fields: label, value, along, perPixel, least, most,
    // isWidth. START_JOIN has the rate -1, so 10 pixels forward lower it by 10. CUE_ARROW_START
    // stands in two groups, and moving it in one moves it in the other.
    static const std::vector<Group> all{
        {{"Main line", "الخط الرئيسي"},
         {"From the cue ball to its first contact.",
          "اسحب بداية لتحديد من أين يبدأ الخط واسحب وصل لتوصيله بالدائرة واسحب سمك لتغيير عرضه"},
         Line,
         {{{"Start", "بداية"}, &Settings::START_JOIN, 0, -1, -195, 175},
          {{"Joint", "وصل"}, &Settings::END_JOIN, 1, 1, -120, 180},
          Width(&Settings::MAIN_WIDTH, 0.55f, 0.04f, 0.1f, 4)}},
        {{"Start of the power", "بداية شد الباور"},
         {"Where the circle sets out as the power is drawn. Only this editor shows it.",
          "اسحب مكان البداية على نفس اتجاه التصويب لتحدد من أين تبدأ دائرة شد الباور بالحركة"},
         Circle,
         {{{"Place", "مكان البداية"}, &Settings::POWER_START_CIRCLE, 0.5f, 1, -100, 260}},
         View::PowerStart},
        {{"Collision circle", "دائرة الاصطدام"},
         {"Players see it where the balls will touch, as large as a ball. Only this editor moves it.",
          "اسحب مكان لتحريك الدائرة للأمام أو الخلف واسحب حجم لتكبيرها أو تصغيرها"},
         Circle,
         {{{"Place", "مكان"}, &Settings::GHOST_POS, 0.5f},
          {{"Size", "حجم"}, &Settings::GHOST_SCALE, 0.5f, 0.04f, 0.2f, 4, true}},
         View::Collision},
        {{"Dashed line", "الخط المتقطع"},
         {"Straight on behind the contact. Its length is also how far a cue foretells.",
          "اسحب بداية لتحريك أول الخط واسحب نهاية لتطويله أو تقصيره واسحب سمك لتغيير عرضه"},
         Dashes,
         {Start(&Settings::DASH_START, 220), Length("نهاية", &Settings::DASH_LENGTH, 0.05f, 20),
          Width(&Settings::DASH_WIDTH, 0.25f, 1 / 12.0f, 0.1f, 8)}},
        {{"Cue ball's path", "مسار الكرة البيضاء"},
         {"The soft light behind the contact. It begins where the cue ball's arrow does.",
          "تحكم في بداية وطول وسمك مسار الكرة البيضاء بعد الاصطدام"},
         CueStreak,
         {Start(&Settings::CUE_ARROW_START), Length("طول", &Settings::CUE_POST_LENGTH, 0.2f, 3.5f),
          Width(&Settings::CUE_POST_WIDTH, 0.45f, 0.04f, 0.2f, 3.5f)}},
        {{"Cue ball's arrow", "سهم الإسبن"},
         {"Where the cue ball goes with its spin.", "تحكم في بداية وطول وسمك سهم الإسبن الخاص بالكرة البيضاء"},
         CueArrow,
         {Start(&Settings::CUE_ARROW_START), Length("طول", &Settings::CUE_ARROW_LENGTH, 0.1f, 5),
          Width(&Settings::CUE_ARROW_WIDTH, 0.45f, 0.1f, 0.1f, 8)}},
        {{"Other ball's path", "مسار الكرة المصابة"},
         {"The soft light before the ball that is met.", "تحكم في بداية وطول وسمك مسار الكرة التي ستصطدم بها"},
         TargetStreak,
         {Start(&Settings::TARGET_POST), Length("طول", &Settings::TARGET_POST_LENGTH, 0.2f, 3.5f),
          Width(&Settings::TARGET_POST_WIDTH, 0.45f, 0.04f, 0.2f, 3.5f)}},
        {{"Other ball's arrow", "سهم الكرة المصابة"},
         {"Where the ball that is met goes.", "تحكم في بداية وطول وسمك سهم الكرة التي ستصطدم بها"},
         TargetArrow,
         {Start(&Settings::TARGET_ARROW_START), Length("طول", &Settings::TARGET_ARROW_LENGTH, 0.1f, 5),
          Width(&Settings::TARGET_ARROW_WIDTH, 0.45f, 0.1f, 0.1f, 8)}}};
    return all;
}

// The shot that is aimed stands still, as the best cue shows it at full power. One piece at a time has handles, so that
// they don't lie over each other.
class AimEditor final : public EditorFrame {
public:
    AimEditor() : EditorFrame({"Aim guide", "محرر التصويب والإسبن"}) {}

    bool Save() override
    {
        if (!guide) return false; // the match has gone
        guide->manual.SaveManualAimSettings();
        // From here on HasChanges compares with these values.
        undo.NoteSaved(guide->manual);
        Say({"Saved for all levels", "تم الحفظ لكل المستويات"});
        return true;
    }
    bool HasChanges() const override { return guide && !undo.IsSaved(guide->manual); }
    void Update() override
    {
        if (!guide) return;
        // Looks at the settings every frame, so handles, keys, sliders and Reset needn't report
        // their changes to the undo.
        undo.Follow(guide->manual);
        if (const Handle* handle = Chosen(); handle && !Input::SomebodyTypes()) {
            const auto pressed = [](Key key) { return float(Input::WentDown(key)); };
            // Opposite keys pressed in the same frame cancel out.
            const float steps = pressed(Key::Right) + pressed(Key::Up) - pressed(Key::Left) - pressed(Key::Down);
            // A key counts as a drag of one pixel, or five with Shift: a width at 0.04 grows by
            // 0.04 or 0.2. For a length the step depends on the scale measured when its handle was
            // last pressed.
            if (steps != 0) Move(*handle, steps * (Input::ShiftIsHeld() ? 5.0f : 1.0f), guide->manual.*handle->value);
        }
        // Set before UpdateView, so that the guide is already updated in the chosen group's view.
        guide->authorView = Current().view;
        guide->UpdateView(1, {8, 8, 8}, true);
    }
    void OnDestroy() override
    {
        if (!guide) return;
        // Otherwise the guide would stay in the author's view after the editor has closed.
        guide->authorView = Guide::AuthorView::None;
        guide->SetVisible(false); // the match shows it again when it is due
    }

protected:
    std::string Badge() const override { return "All levels"; }
    Keys OwnKeys() const override
    {
        return {{"Drag", "a handle"}, {"Arrows", "its value, Shift further"}, {"Ctrl Z", "undo"}};
    }

    void DrawList(Column& column) override
    {
        column.Title({"Pieces", "اختر الجزء الذي تريد تعديله"});
        for (size_t i = 0; i < Groups().size(); ++i)
            if (column.Choose({.words = Groups()[i].name, .icon = tool::Icon::Handles, .isChosen = i == group})) {
                group = i;
                // The index belongs to the old group's handles and could lie past the end of the
                // new one: the main line has three, the start of the power one.
                chosen = -1;
            }
    }

    void DrawProperties(Column& column) override
    {
        if (!guide) return;
        // Resets the settings of all pieces, not just the chosen one. Nothing is stored until
        // Save.
        if (column.FootButtons({{"Reset", "إرجاع الافتراضي"}}) == 0) guide->manual = {};
        column.Title(Current().name);
        column.Text(Current().help);
        // A fresh set supplies each slider's default value.
        const Settings usual;
        // Values that change by one for each pixel step in whole units; the others step in
        // hundredths.
        for (const Handle& handle : Current().handles)
            column.Value(handle.label, guide->manual.*handle.value,
                         {handle.least, handle.most, usual.*handle.value, handle.perPixel == 1 ? 1 : 0.01f});
        if (!guide->AsDrawn(Current().piece))
            column.Text({"This piece doesn't show in the shot that is aimed. Close the editor, aim at a ball, and open "
                         "it again.",
                         "هذا الجزء غير ظاهر في لقطة التصويب الحالية اختر اتجاهًا يصطدم بكرة ثم افتح المحرر من جديد"});
    }

    void DrawOverGame() override
    {
        // Besides sparing the drawing, this test is what PointOf and AxisOf rely on: they
        // dereference AsDrawn without asking again.
        if (!guide || !guide->AsDrawn(Current().piece)) return;
        for (size_t i = 0; i < Current().handles.size(); ++i) {
            const Rect plate = PlaceOf(i);
            const Vec2 point = PointOf(Current().handles[i]);
            const bool isChosen = int(i) == chosen;
            // Runs to the plate's middle; the plate is drawn later and covers that end.
            gui::Line(point, {plate.x + plate.w / 2, plate.y + plate.h / 2}, 1.5f, gui::tone::Accent);
            gui::Ring(point, 4, 3, gui::tone::Accent);
            gui::Rounded(plate, gui::tone::Accent, 6);
            // Lies 1.5 inside the first plate, which leaves a rim in the accent colour.
            gui::Rounded({plate.x + 1.5f, plate.y + 1.5f, plate.w - 3, plate.h - 3},
                         isChosen ? gui::tone::Chosen : gui::tone::Ground, 5);
            tool::Stacked({plate.x, plate.y - 6, plate.w, plate.h}, {Current().handles[i].label.First(), ""}, 14, 0,
                          gui::tone::Words);
        }
    }

    void Pressed(Vec2 at) override
    {
        // A press beside the handles starts no drag but leaves the chosen one as it is, for the
        // arrow keys.
        isHeld = false;
        if (!guide || !guide->AsDrawn(Current().piece)) return;
        // Runs on after a hit, so where plates overlap the last one wins, which is also the one
        // drawn on top.
        for (size_t i = 0; i < Current().handles.size(); ++i) {
            if (!PlaceOf(i).Contains(OnPage(at))) continue;
            chosen = int(i);
            isHeld = true;
            // Kept as it came, not turned into page coordinates: Dragged measures its way along an
            // axis taken from the scene, and only the hit test needs the page.
            grip = at;
            before = guide->manual.*Chosen()->value;
            const Guide::Drawn drawn = *guide->AsDrawn(Current().piece);
            // How many of the settings' pixels stand for a value of 1: a piece drawn 300 long at
            // value 1.5 gives 200, so dragging 100 adds 0.5. The floors of 0.1 and 20 keep a tiny
            // value or a short piece from making the scale useless.
            length = std::max(glm::length(drawn.to - drawn.from) / Pixel() / std::max(before, 0.1f), 20.0f);
            // Fixed for the whole drag, so changes to the piece don't turn the direction under the
            // pointer.
            axis = AxisOf(*Chosen());
        }
    }
    void Dragged(Vec2 at) override
    {
        if (isHeld && guide)
            Move(*Chosen(), glm::dot(at - grip, axis) / (Pixel() * match->scene.PixelsPerUnit()), before);
    }
    void Released() override { isHeld = false; }

private:
    const Group& Current() const { return Groups()[group]; }
    // Null while no handle is chosen, as after a change of group.
    const Handle* Chosen() const { return chosen < 0 ? nullptr : &Current().handles[size_t(chosen)]; }
    // The length of one of the settings' pixels in the scene's units: the cue ball's diameter
    // divided by 50.
    float Pixel() const { return 2 * match->cueBallBody->Radius / BallPixels; }

    void Move(const Handle& handle, float pixels, float from)
    {
        const float by = handle.perPixel == OneLength ? pixels / length : pixels * handle.perPixel;
        // Each way of moving a handle ends here, so neither a drag nor a key leaves the handle's
        // range.
        guide->manual.*handle.value = std::clamp(from + by, handle.least, handle.most);
    }

    Vec2 AxisOf(const Handle& handle) const
    {
        const Guide::Drawn drawn = *guide->AsDrawn(Current().piece);
        const Vec2 way = drawn.to - drawn.from;
        // A circle, or a piece of almost no length, has no direction of its own to normalize, so
        // the aim's direction stands in.
        const Vec2 axis = Current().piece == Guide::Piece::Circle || glm::length(way) < 1e-3f ? match->aimDirection
                                                                                              : glm::normalize(way);
        // A quarter turn to the left: along (1, 0) the width is dragged towards (0, 1).
        return handle.isWidth ? Vec2(-axis.y, axis.x) : axis;
    }
    // On the page, y down.
    Vec2 PointOf(const Handle& handle) const
    {
        const Guide::Drawn drawn = *guide->AsDrawn(Current().piece);
        Vec2 at = engine::Lerp(drawn.from, drawn.to, handle.along);
        // Half the drawn width, out from the middle line, puts the point on the piece's edge.
        if (handle.isWidth) at += AxisOf(handle) * (drawn.width / 2);
        return OnPage(match->scene.WorldToScreen(at));
    }
    // Beside its point: the piece stays in sight, and on a short one the three don't lie over each other.
    Rect PlaceOf(size_t handle) const
    {
        // One offset for each handle of a group, so a group can't have more than three.
        constexpr Vec2 Beside[]{{-48, -40}, {48, -40}, {0, 44}};
        const Vec2 middle = PointOf(Current().handles[handle]) + Beside[handle];
        return {middle.x - HandleSize.x / 2, middle.y - HandleSize.y / 2, HandleSize.x, HandleSize.y};
    }

    // These three are initialized in the order they are declared: guide is read from match, and
    // undo starts from guide's settings. A match must exist when the editor is created, which the
    // key's isHere condition provides for.
    const Ref<GameRebuildBootstrap> match = engine::FindFirst<GameRebuildBootstrap>();
    const Ref<Guide> guide = match->aimLine.originalCueBallView;
    ValueUndo<Settings> undo{guide ? guide->manual : Settings{}};
    size_t group = 0;
    int chosen = -1; // of the group's handles
    bool isHeld = false;
    Vec2 grip{0, 0}, axis{1, 0};
    // length is the scale from Pressed, in pixels for a value of 1, and only handles marked
    // OneLength use it.
    float before = 0, length = 100; // at the drag's beginning
};

} // namespace

void AddAimEditor()
{
    // The avatar page's editor is bound to F9 as well; the isHere conditions decide which of the
    // two applies.
    AuthorKeys::Add({.key = Key::F9, .name = "aim guide", .isHere = IsAtMatch, .open = [] {
                         return Object::Create("AIM EDITOR")->Add<AimEditor>();
                     }});
}
