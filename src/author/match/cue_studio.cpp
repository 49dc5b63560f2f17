/*
 * Arranges the fans of cues on both sides of a match, and the place of the top players below the
 * table. The pages change the layout of the chosen fan directly, while saved holds what was last
 * kept and feeds the revert buttons. CueFan::arranged tells the fans which of them is being worked
 * on. Changes to places wait for Save or KeepWork and are flagged by side; layers and the starter
 * cue's lock are written at once. The top players have their own values, history and save.
 */
#include "author/match/cue_studio.h"

#include "desk/match/page.h"
#include "editing/frame.h"
#include "editing/keys.h"
#include "editing/screen_editing.h"
#include "editing/value_undo.h"
#include "engine/core/object.h"
#include "match/fan/cue_fan.h"
#include "shop/cue_database.h"
#include "shop/product_texts.h"
#include "shop/shop_catalog.h"

#include <algorithm>

using engine::Object;
using engine::Ref;

namespace {

// Farthest places for the pieces of a fan and for the closed tab, and the largest turn in degrees.
constexpr float Reach = 20, PartReach = 50, FullTurn = 360;
// One index, precision, picks from all three: its last choice steps places by 1, sizes by 0.25 and
// turns by 10. The captions in DrawSteps are those of the places.
constexpr float PlaceSteps[]{0.01f, 0.1f, 1}, ScaleSteps[]{0.01f, 0.05f, 0.25f}, TurnSteps[]{0.1f, 1, 10};

// The order has to match Tabs(), because tab holds the index of the open page.
enum Page { Sticks, Wheel, Tab, SingleCue, Layers, TopPlayers, SavePage };

// A value beyond its limits, as an older file may hold, comes back by whole steps and doesn't jump.
float Stepped(float value, float wanted, float least, float most)
{
    // With limits of -20 and 20, a value of 25 and a wanted 24 give 24, where a plain clamp would
    // jump to 20. Once inside, the limits hold: from 19.5, a wanted 20.5 gives 20.
    if (value < least) return wanted > value ? std::min(wanted, most) : wanted;
    if (value > most) return wanted < value ? std::max(wanted, least) : wanted;
    return std::clamp(wanted, least, most);
}

// Arranges the fans of cues of both sides: the sticks, their wheel, the tab that they swing out of, and each cue.
class CueStudio final : public EditorFrame {
public:
    // Needs at least one fan, as front() of an empty list is undefined. The key's isHere checks
    // for that.
    CueStudio() : EditorFrame({"CUE CONTROL STUDIO", "استوديو العصيان"}) { TakeSide(Fans().front()); }
    ~CueStudio() override
    {
        // The fans can outlive the studio, so what it set on them is taken back.
        CueFan::arranged = {};
        if (fan) fan->showsClosedTab = false;
    }

    static std::vector<Ref<CueFan>> Fans()
    {
        auto fans = engine::FindAll<CueFan>();
        // false sorts before true, so the player's side at the left comes first and is the one
        // that the studio opens with.
        std::ranges::sort(fans, {}, [](const Ref<CueFan>& side) { return side->IsAtRight(); });
        return fans;
    }

    void Update() override
    {
        const auto page = engine::FindFirst<DeskMatchPage>();
        // There are two histories and one is followed at a time, so an undo acts on the page in
        // view.
        if (tab == TopPlayers && page) {
            undoPlace.Follow(page->topPlayers);
        } else if (fan) {
            // Follow can change the layout itself when a step is undone. Comparing before and
            // after marks that as unsaved too, as Number does for steps made by hand.
            const FanLayout before = fan->layout;
            undo.Follow(fan->layout);
            if (fan->layout != before) IsChanged() = true;
        }
        // "Open anew" clears arranged. Waiting here until no fan is open lets the fan close first,
        // and then open again from its present layout.
        if (!CueFan::arranged && !CueFan::IsAnyOpen()) CueFan::arranged = fan;
    }

    bool Save() override
    {
        if (!fan) return false; // the match has gone
        fan->showsClosedTab = false;
        fan->layout.Save();
        // From here on the revert buttons lead back to this state.
        saved = fan->layout;
        IsChanged() = false;
        Say({"Saved: " + NameOf(*fan).english, "تم الحفظ"});
        return true;
    }
    bool KeepWork() override
    {
        // Unlike Save this covers both sides, because a side keeps its flag when the other one is
        // chosen. The exchange clears the flag, so a second call doesn't write the same side
        // again.
        for (const Ref<CueFan>& side : Fans())
            if (std::exchange(isChanged[side->IsAtRight()], false)) side->layout.Save();
        const auto page = engine::FindFirst<DeskMatchPage>();
        // The top players' place has no flag of its own; comparing it with the saved one decides
        // whether it is written.
        if (page && page->topPlayers != TopPlayersPlace::Saved()) page->topPlayers.Save();
        return true;
    }

protected:
    std::vector<Words> Tabs() const override
    {
        return {{"All cues", "العصيان كلها"},
                {"Wheel", "العجلة"},
                {"CUES button", "زر CUES"},
                {"One cue", "عصاية واحدة"},
                {"Layers", "الطبقات"},
                {"Top players", "أفضل اللاعبين"},
                {"Save", "الحفظ"}};
    }

    void DrawList(Column& column) override
    {
        if (!fan) return;
        column.FootText(IsChanged() ? Words{"Not saved", "غير محفوظ"} : Words{"Saved", "محفوظ"},
                        IsChanged() ? gui::tone::Accent : gui::tone::Faint);
        tool::Pair(column.Next(28), {"Side", "الجهة"}, 15);
        // Choose stands first in the condition because it also draws the row. Picking the side
        // that is already chosen must not reach TakeSide, which would drop the undo history.
        for (const Ref<CueFan>& side : Fans())
            if (column.Choose({.words = NameOf(*side), .icon = tool::Icon::Group, .isChosen = side == fan}) &&
                side != fan)
                TakeSide(side);
        column.Next(8);
        tool::Pair(column.Next(28), {"Cues", "العصيان"}, 15);
        column.Scroll();
        const auto& cues = fan->Listed();
        if (cues.empty())
            column.Text(
                {"This side has no cues, so no fan opens. Two at one device play with the same cue: arrange the "
                 "opponent's in a match against the computer.",
                 "لا توجد عصيان لهذه الجهة، لذلك لا تفتح المروحة. لاعبان على جهاز واحد يلعبان بالعصاية نفسها: "
                 "رتّب عصيان الخصم في مباراة ضد الكمبيوتر."});
        for (size_t i = 0; i < cues.size(); ++i) {
            const bool isLocked = IsStarter(cues[i]) && fan->layout.isStarterLocked;
            // A cue is marked as chosen only while its own page is open, and picking one leads to
            // that page.
            if (!column.Choose({.words = {NameOf(cues[i]), std::to_string(i + 1)},
                                .isChosen = tab == SingleCue && i == cue,
                                .isLocked = isLocked}))
                continue;
            cue = i;
            tab = SingleCue;
        }
    }

    void DrawProperties(Column& column) override
    {
        if (!fan) return;
        FanLayout& now = fan->layout;
        DrawSteps(column);
        switch (tab) {
        case Sticks:
            // The three values of this page go back together, and unsaved changes to the wheel,
            // the tab and single cues stay. The rows below already show the restored values in
            // this pass.
            if (Reverts(column)) {
                now.sticks = saved.sticks;
                now.sticksSize = saved.sticksSize;
                now.spacing = saved.spacing;
            }
            column.Text({"Moves the cues together. Wheel and button stay.",
                         "يحرك مجموعة العصيان فقط. العجلة والزر لا يتغيران."});
            DrawPiece(column, now.sticks, saved.sticks, Reach);
            Number(column, {"Size", "الحجم"}, now.sticksSize, saved.sticksSize, 0.05f, 10, ScaleSteps);
            Number(column, {"Between two cues", "المسافة بين العصيان"}, now.spacing, saved.spacing,
                   FanLayout::LeastSpacing, FanLayout::MostSpacing, PlaceSteps);
            return;
        case Wheel:
            if (Reverts(column)) now.wheel = saved.wheel;
            column.Text({"The wheel alone.", "العجلة فقط. لا يعاد ترتيب أي عصاية."});
            DrawPiece(column, now.wheel, saved.wheel, Reach);
            return;
        case Tab:
            return DrawTab(column);
        case SingleCue:
            return DrawCue(column);
        case Layers:
            return DrawLayers(column);
        case TopPlayers:
            return DrawTopPlayers(column);
        default:
            column.Text({"Saving keeps the chosen side alone, closing both.", "الحفظ يخص الجهة الحالية فقط."});
            if (column.Button({"Save " + NameOf(*fan).english, "حفظ"}, tool::Look::Main)) Save();
            if (column.Button({"Open anew", "تحديث المعاينة"})) CueFan::arranged = {};
        }
    }

    Keys OwnKeys() const override { return {{"Wheel", "on a number: one step"}, {"Ctrl Z", "undo"}}; }

private:
    // Indexed by whether the fan is at the right, so it needs a fan that still exists.
    bool& IsChanged() { return isChanged[fan->IsAtRight()]; }
    using Steps = const float (&)[3];

    static Words NameOf(const CueFan& side)
    {
        return side.IsAtRight() ? Words{"Opponent, right", "الخصم اليمين"} : Words{"Player, left", "اللاعب الشمال"};
    }
    static std::string NameOf(const std::string& cueId)
    {
        // A cue that the catalog doesn't know is listed by its id.
        const ShopProduct* product = VantrelGlobalShopCatalog::FindCue(cueId);
        return product ? shop::NameOf(*product) : cueId;
    }
    static bool IsStarter(const std::string& cueId) { return cueId == VantrelGlobalCueDatabase::StarterCue; }

    // The fan that was open has to swing back before the other one can open.
    void TakeSide(const Ref<CueFan>& side)
    {
        if (fan) fan->showsClosedTab = false;
        fan = side;
        CueFan::arranged = side;
        // saved has to belong to the same side as fan, or a revert would bring in the other side's
        // places. The history starts anew for the same reason, and the chosen cue because the two
        // lists can differ.
        saved = FanLayout(side->IsAtRight());
        undo = ValueUndo(side->layout);
        cue = 0;
    }

    void DrawSteps(Column& column)
    {
        const gui::Rect row = column.Next(44);
        tool::Pair({row.x, row.y, 112, 32}, {"One step", "دقة"}, 13, gui::tone::Quiet);
        constexpr const char* Names[]{"0.01", "0.10", "1.00"};
        for (size_t i = 0; i < std::size(Names); ++i)
            if (tool::Button({row.x + 120 + 60 * float(i), row.y, 56, 30}, {Names[i], ""},
                             i == precision ? tool::Look::Chosen : tool::Look::Plain))
                precision = i;
    }

    bool Number(Column& column, const Words& caption, float& value, float before, float least, float most, Steps steps)
    {
        // Value writes into the number itself, so the old one is kept for Stepped to tell the
        // direction. The last saved value goes in where other sliders give their default.
        const float old = value;
        if (!column.Value(caption, value, {least, most, before, steps[precision]})) return false;
        value = Stepped(old, value, least, most);
        return IsChanged() = true;
    }

    // before is the same piece taken from saved. reach limits the place alone; sizes and turns
    // have the same limits for each piece.
    void DrawPiece(Column& column, FanPiece& now, const FanPiece& before, float reach)
    {
        Number(column, {"Across X", "أفقي X"}, now.x, before.x, -reach, reach, PlaceSteps);
        Number(column, {"Up Y", "رأسي Y"}, now.y, before.y, -reach, reach, PlaceSteps);
        Number(column, {"Width", "العرض W"}, now.scaleX, before.scaleX, 0.05f, 10, ScaleSteps);
        Number(column, {"Height", "الارتفاع H"}, now.scaleY, before.scaleY, 0.05f, 10, ScaleSteps);
        Number(column, {"Turn", "الدوران"}, now.rotation, before.rotation, -FullTurn, FullTurn, TurnSteps);
    }

    // The key at the foot of a page. The rows after it scroll.
    static bool Reverts(Column& column)
    {
        const bool isPressed = column.FootButtons({{"Back to the last save", "رجوع لآخر حفظ"}}) == 0;
        column.Scroll();
        return isPressed;
    }

    void DrawTab(Column& column)
    {
        FanLayout& now = fan->layout;
        // A pointer to a member names the piece, so the four of them share one revert and one set
        // of rows.
        struct Part {
            Words name;
            FanPiece FanLayout::*piece;
        };
        static const Part Parts[]{{{"Body", "الجسم"}, &FanLayout::tab},
                                  {{"Joint", "السهم"}, &FanLayout::closedJoint},
                                  {{"Text", "النص"}, &FanLayout::tabText},
                                  {{"Closed", "مقفول"}, &FanLayout::closedTab}};
        const int pressed = column.Buttons({Parts[0].name, Parts[1].name, Parts[2].name, Parts[3].name}, int(part));
        if (pressed >= 0) part = size_t(pressed);
        const auto piece = Parts[part].piece;
        if (Reverts(column)) now.*piece = saved.*piece;
        // The joint to the control beside it is there only while the fan rests.
        fan->showsClosedTab = piece == &FanLayout::closedTab || piece == &FanLayout::closedJoint;
        // The closed tab as a whole may be moved by up to 50, the other three by 20.
        DrawPiece(column, now.*piece, saved.*piece, piece == &FanLayout::closedTab ? PartReach : Reach);
        column.Heading({"Layer", "طبقة زر CUES"});
        const int by = column.Buttons({{"Up", "فوق"}, {"Down", "تحت"}});
        if (by >= 0) {
            // A press beyond either end leaves the layer at that end. SaveLayers writes it at
            // once, so the side isn't flagged as unsaved.
            now.tabLayer = std::clamp(now.tabLayer + (by == 0 ? 1 : -1), -FanLayout::MostLayers, FanLayout::MostLayers);
            now.SaveLayers();
        }
        column.Text({"Now " + std::to_string(now.tabLayer) + ". Below 0 it lies behind the fan.",
                     "طبقة الزر الحالية: " + std::to_string(now.tabLayer)});
    }

    void DrawCue(Column& column)
    {
        FanLayout& now = fan->layout;
        const auto& cues = fan->Listed();
        // An empty list has to leave here, because size() - 1 below would wrap round to a huge
        // index.
        if (cues.empty()) return column.Text({"This side shows no cues.", "لا توجد عصيان ظاهرة في الجهة الحالية."});
        // Brings the index back into the list in case that has become shorter.
        cue = std::min(cue, cues.size() - 1);
        column.Title({std::to_string(cue + 1) + " / " + std::to_string(cues.size()) + "   " + NameOf(cues[cue]), ""});
        const int by = column.Buttons({{"Previous", "السابق"}, {"Next", "التالي"}});
        // Goes round at both ends: of 5 cues, Previous from index 0 gives (0 + 4) % 5 = 4, and
        // Next from 4 gives 0. Adding the size less one avoids a step below zero, which size_t
        // can't hold.
        if (by >= 0) cue = (cue + (by == 0 ? cues.size() - 1 : 1)) % cues.size();
        // The lock is offered on the player's side alone. While it holds, the return below leaves
        // out the revert and the numbers, so the starter cue can't be moved from this page.
        if (IsStarter(cues[cue]) && !fan->IsAtRight()) {
            if (column.Button(now.isStarterLocked ? Words{"Unlock the starter cue", "فك تثبيت العصاية الأساسية"}
                                                  : Words{"Lock the starter cue", "تثبيت العصاية الأساسية"})) {
                now.isStarterLocked = !now.isStarterLocked;
                now.SaveLayers();
            }
            if (now.isStarterLocked)
                return column.Text({"The starter cue is locked: it keeps its place.", "العصاية الأساسية مثبتة حاليًا."});
        }
        // A place belongs to a position in the list and not to a cue's id: one index serves the
        // list, the layout and saved.
        if (Reverts(column)) now.cues[cue] = saved.cues[cue];
        column.Text({"It slides along itself and turns a little; the others stay.", "لا تتحرك أي عصاية غير المختارة."});
        DrawPiece(column, now.cues[cue], saved.cues[cue], Reach);
    }

    void DrawLayers(Column& column)
    {
        column.Text({"Where the cues lie between the wheel and its rivet. It is kept at once.",
                     "يغير ترتيب العصيان فقط ولا يحركها."});
        const int pressed = column.Buttons({{"Up", "اطلع طبقة +1"},
                                            {"Down", "انزل طبقة -1"},
                                            {"To front", "إلى فوق الكل"},
                                            {"To back", "إلى تحت الكل"}});
        if (pressed < 0) return;
        int& layer = fan->layout.sticksLayer;
        // The wishes follow the order of the buttons and are cut to the range from -1 to 1: Up
        // from 1 wants 2 and stays at 1, while To front from -1 goes straight to 1.
        const int wanted[]{layer + 1, layer - 1, 1, -1};
        layer = std::clamp(wanted[pressed], -1, 1);
        fan->layout.SaveLayers();
    }

    // It has its own save: the fans' one is for a side.
    void DrawTopPlayers(Column& column)
    {
        const auto page = engine::FindFirst<DeskMatchPage>();
        if (!page) return column.Text({"This match has none.", "تحكم مكان التوب داخل الجيم غير متاح في هذه الشاشة."});
        // Asked for on each pass, so the players are in view while their page is open.
        page->ShowTopPlayers();
        TopPlayersPlace& now = page->topPlayers;
        constexpr float Far = TopPlayersPlace::Farthest;
        column.Heading({"Below the table alone", "مكان التوب داخل الجيم فقط"});
        column.Value({"Across X", "أفقي X"}, now.x, {-Far, Far, 0, 1});
        column.Value({"Up Y", "رأسي Y"}, now.y, {-Far, Far, 0, 1});
        column.Value({"Size", "الحجم"}, now.size, {TopPlayersPlace::Smallest, TopPlayersPlace::Largest, 1, 0.01f});
        const int pressed = column.Buttons({{"Save", "حفظ"}, {"Last save", "آخر حفظ"}, {"Usual", "افتراضي"}});
        if (pressed == 0) {
            now.Save();
            Say({"Saved: the top players' place", "تم حفظ مكان التوب"});
        }
        // Neither of these writes anything: the place reaches its file through the Save button
        // above or through KeepWork.
        if (pressed == 1) now = TopPlayersPlace::Saved();
        if (pressed == 2) now = {};
        column.Heading({"Its buttons and texts", "أزرار أفضل اللاعبين"});
        if (!column.Button({"Place them", "تحريك الأزرار"})) return;
        // The studio closes first, then the key press opens what Shift+F11 is bound to below.
        // Nothing of this object may be used after the closing.
        AuthorKeys::CloseEditor();
        AuthorKeys::Press(engine::Key::F11, true);
    }

    // Tests as false once the match has gone, so the methods check it before they use the layout.
    Ref<CueFan> fan;
    // Declared before undo, which is built from it; the constructor then gives both the values of
    // the first side.
    FanLayout saved{false};
    ValueUndo<FanLayout> undo{saved};
    ValueUndo<TopPlayersPlace> undoPlace{TopPlayersPlace::Saved()};
    // precision starts at the middle steps: 0.1 for places, 0.05 for sizes and 1 for turns.
    size_t cue = 0, part = 0, precision = 1;
    bool isChanged[2]{false, false}; // by side
};

} // namespace

void AddCueStudio()
{
    AuthorKeys::Add({.key = engine::Key::F11,
                     .name = "cue studio",
                     .isHere = [] { return IsAtMatch() && !CueStudio::Fans().empty(); },
                     .open = [] { return Object::Create("CUE STUDIO")->Add<CueStudio>(); }});
    AuthorKeys::Add({.key = engine::Key::F11,
                     .shift = true,
                     .name = "top players of the match",
                     .isHere = [] { return bool(ScreenEditing::Find(ScreenLayout::MatchTopPlayers)); },
                     .open = []() -> Ref<engine::Component> {
                         // The players are shown before the editor for their screen is made.
                         engine::FindFirst<DeskMatchPage>()->ShowTopPlayers();
                         return Object::Create("TOP PLAYERS EDITOR")
                             ->Add<ScreenEditing>(Words{"Top players", "أفضل اللاعبين"},
                                                  *ScreenEditing::Find(ScreenLayout::MatchTopPlayers));
                     }});
}
