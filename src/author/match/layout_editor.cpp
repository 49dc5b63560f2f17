/*
 * Lets an author arrange the whole pieces of the match screen in four tabs, each showing only the
 * pieces whose names TabOf assigns to it. The table print and the whole table are listed beside
 * ordinary pieces under keys of their own, and the overrides handle those keys before passing
 * anything else on to MatchScreenEditing. Pocket and chat values belong to no piece: they are
 * saved as soon as they change, and Values and GiveValues carry them as JSON so that they can be
 * taken back. Static preview flags are switched with the tab and must be cleared when the editor
 * goes.
 */
#include "author/match/layout_editor.h"

#include "author/match/match_screen_editing.h"
#include "author/match/pocket_drops.h"
#include "author/match/whole_table.h"
#include "device/doors.h"
#include "editing/keys.h"
#include "editing/piece_editing.h"
#include "editing/piece_names.h"
#include "engine/core/math_records.h"
#include "engine/data/text.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/ui/widgets.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/core/table_physics.h"
#include "match/cosmetics/table_print.h"
#include "match/layout/editor_flags.h"
#include "match/layout/layer_stack.h"
#include "match/layout/piece_keys.h"
#include "match/panels/chat_look.h"
#include "match/presentation/match_scene.h"
#include "shop/shop_catalog.h"

#include <algorithm>

using engine::Input;
using engine::Object;
using engine::Ref;

namespace {

// The order is that of the names in Tabs().
enum Tab { Gameplay, Table, Chat, Added };

bool HasAny(const std::string& text, std::initializer_list<const char*> words)
{
    // A plain search for parts of the text that minds upper and lower case, so TabOf lowers the
    // name before it asks.
    return std::ranges::any_of(words, [&](const char* word) { return text.find(word) != text.npos; });
}

class LayoutEditor final : public MatchScreenEditing {
public:
    explicit LayoutEditor(Layout& layout)
        : MatchScreenEditing({"Layout editor", "محرر اللعبة"}, "VRX_V261_EDITOR_LOCK_MOBILE_L", layout, Kind::Pieces)
    {
        Layout::IsEditing = true;
    }
    ~LayoutEditor() override
    {
        // These flags are static and would outlive the editor, leaving the match in its preview
        // state.
        Layout::IsEditing = false;
        ChatLook::isPreviewed = ChatLook::showsWindow = false;
        // print is a plain reference into the match's object, so it may be touched only while
        // match still refers to something.
        if (match) print.previewed.clear();
    }
    void Start() override
    {
        MatchScreenEditing::Start();
        // The first tab opens without a click, so its previews have to be switched on here, once
        // the base has started.
        TabChanged();
    }

protected:
    std::vector<Words> Tabs() const override
    {
        return {{"Gameplay", "واجهة اللعبة"},
                {"Table + pockets", "الطربيزة والجيوب"},
                {"Chat", "الشات"},
                {"Added pictures", "إضافة صور"}};
    }

    void ShowAdded() override
    {
        // The tab is set by hand here, so TabChanged has to be called by hand too, or way and the
        // previews would stay those of the tab before.
        tab = Added;
        TabChanged();
    }

    void TabChanged() override
    {
        way = tab == Added ? AsNew : OnElement;
        // Messages can be set on both the Gameplay and the Chat tab, so both preview them; the
        // window can be set on Chat alone.
        ChatLook::isPreviewed = tab == Gameplay || tab == Chat;
        ChatLook::showsWindow = tab == Chat;
        // Previewing a print from the shop gives the author a picture to place on the Table tab.
        // Any other tab takes the preview away.
        print.previewed = tab == Table ? AnyPrint() : "";
        MatchScreenEditing::TabChanged();
    }

    std::vector<LayoutElement> Elements() override
    {
        auto all = MatchScreenEditing::Elements();
        std::erase_if(all, [this](const LayoutElement& element) { return TabOf(element) != tab; });
        if (tab != Table) return all;
        // The print's own object leaves the list because print.place is added below to stand for
        // it. With both, the print could be chosen twice, and one of the two would bypass the
        // handling of PrintKey.
        std::erase_if(all,
                      [](const auto& one) { return one.object->Name() == VantrelTablePrintSelectorV1::PrintName; });
        for (LayoutElement& element : all)
            for (const auto& [object, words] : PocketDrops::Pockets) {
                // Cuts the prefix off, so that one ending serves both objects: "POCKET - Top Left"
                // gives "Top Left", which labels the pocket "Pocket, top left" and finds "EFFECT -
                // Top Left" for "Effect, top left".
                const std::string at = std::string(object).substr(PocketName.size());
                if (element.object->Name() == object)
                    element.label = {"Pocket, " + engine::ToLower(at), words.arabic};
                else if (element.object->Name() == EffectName + at)
                    element.label = {"Effect, " + engine::ToLower(at), words.arabic};
            }
        all.push_back({print.place, PrintKey, {"Table print", "رسمة الطاولة"}});
        // The cloth stands for the whole table in the list; its key, not its object, is what sends
        // it to table.Place.
        if (table.CanMove())
            all.push_back({table.Cloth(), WholeTableKey, {"Whole table", "الطربيزة كاملة"}, tool::Icon::Group});
        return all;
    }

    // Neither is a piece like the others: the balls go with the table, and a print is woven anew.
    void Place(const LayoutElement& element, const LocalPose& pose) override
    {
        // The pose goes to the place first and Follow() comes after it, as the print takes its
        // position from there. The flag tells Write that there is something to save.
        if (element.key == PrintKey) {
            pose.Give(*print.place);
            print.Follow();
            isPrintMoved = true;
        } else if (element.key == WholeTableKey) {
            table.Place(pose);
            isTableMoved = true;
        } else {
            MatchScreenEditing::Place(element, pose);
        }
    }
    LocalPose Built(const LayoutElement& element) const override
    {
        // The print's place is built with a default pose, so putting it back means no shift, turn
        // or change of size of its own.
        if (element.key == PrintKey) return {};
        return element.key == WholeTableKey ? table.Packaged() : MatchScreenEditing::Built(element);
    }
    // A pocket's circle for effects goes with it, and lies within it again as soon as the pocket gets another size.
    std::optional<LayoutElement> CompanionOf(const LayoutElement& element) const override
    {
        // Only pockets have a companion: the object beside them under the same parent with the
        // same ending, so "POCKET - Top Left" takes "EFFECT - Top Left" along. A locked circle is
        // not handed out and stays where it is.
        const std::string name = element.object->Name();
        if (!name.starts_with(PocketName)) return {};
        const auto effect = element.object->Parent()->Find(EffectName + name.substr(PocketName.size()));
        const LayoutElement companion{effect, BuildKey(*effect, "CircleCollider2D"), {}};
        return IsLocked(companion) ? std::nullopt : std::optional(companion);
    }
    LocalPose Follow(const LocalPose& companion, const LocalPose& from, const LocalPose& to) const override
    {
        constexpr float Share = 0.92f;
        // A new size puts the circle back on the pocket at 0.92 of its scale: a pocket scaled to 2
        // gives a circle of 1.84, with z left alone. The small threshold keeps rounding noise from
        // counting as a new size, which would throw away a circle placed by hand.
        if (glm::distance(to.scale, from.scale) > 1e-4f)
            return {to.position, to.rotation, to.scale * Vec3(Share, Share, 1)};
        // With the size unchanged, the circle is only shifted by the pocket's own step. A pocket
        // going from x 1 to 1.5 moves it by 0.5, and its own offset, turn and size survive.
        LocalPose moved = companion;
        moved.position += to.position - from.position;
        return moved;
    }
    Rect BoxOf(const LayoutElement& element) const override
    {
        // A pocket's box comes from its radius. A reach of 0.2 units at 100 pixels per unit is 20
        // pixels, so the box is 40 wide and 40 high around the middle.
        if (element.object && element.object->Get<VRXPocketAnchor>()) {
            const Vec2 reach = ReachOf(*element.object) * match->scene.PixelsPerUnit(),
                       middle = match->scene.WorldToScreen(Vec2(element.object->transform.Position()));
            return {middle.x - reach.x, middle.y - reach.y, 2 * reach.x, 2 * reach.y};
        }
        // The print is framed by the renderer that shows it, not by its place. While no print is
        // shown the box is empty.
        if (element.key != PrintKey) return MatchScreenEditing::BoxOf(element);
        const auto shown = print.ActivePrintRendererV1();
        return shown ? MatchScreenEditing::BoxOf({&shown->Owner(), "", {}}) : Rect{};
    }
    std::optional<ElementLook> LookOf(const LayoutElement& element) const override
    {
        // The key is compared first, then the object. The whole table and the pockets have no look
        // to set, so nothing is returned for them.
        if (element.key == WholeTableKey || element.object->Get<VRXPocketAnchor>()) return {};
        if (element.key != PrintKey) return MatchScreenEditing::LookOf(element);
        return ElementLook{.opacity = print.opacity, .isHidden = print.opacity == 0};
    }
    void Dress(const LayoutElement& element, const ElementLook& look) override
    {
        if (element.key != PrintKey) return MatchScreenEditing::Dress(element, look);
        // The print has no hidden flag, only an opacity, and 0 means hidden. The earlier opacity
        // is therefore lost on hiding: a look that is no longer hidden but still carries 0 becomes
        // 1, as the print would otherwise stay invisible.
        print.opacity = look.isHidden ? 0 : look.opacity > 0 ? look.opacity : 1;
        isPrintMoved = true;
    }
    bool HasLayers(const LayoutElement& element) const override
    {
        // Print and whole table are moved through their own classes, so the layer tools are not
        // offered for them.
        return !IsOfTable(element) && MatchScreenEditing::HasLayers(element);
    }
    void Fields(Column& column, const LayoutElement& element) override
    {
        if (element.object->Get<VRXPocketAnchor>())
            return column.Text({"A mark for other tools. Balls drop where the table's picture has its pockets.",
                                "علامة لأدوات أخرى. الكرات تنزل في جيوب صورة الطاولة."});
        if (!IsOfTable(element)) return MatchScreenEditing::Fields(column, element);
        if (element.key == PrintKey)
            column.Text({"All prints of this level lie so, whichever is chosen.",
                         "كل الرسومات في هذا المستوى تظهر بنفس الشكل"});
    }
    bool Write(const std::vector<LayoutElement>& changed) override
    {
        auto pieces = changed;
        // The print and the whole table are not entries of the piece file, so the base gets the
        // list without them.
        std::erase_if(pieces, IsOfTable);
        // When the pieces can't be written, this returns before the flags are cleared, so a later
        // Write still saves the table and the print.
        if (!MatchScreenEditing::Write(pieces)) return false;
        // exchange reads the flag and clears it in one step, so an untouched table or print is not
        // saved again by the next Write.
        if (std::exchange(isTableMoved, false)) table.Save();
        if (std::exchange(isPrintMoved, false)) print.SavePlace();
        return true;
    }

    // Decides both the panel and the drawing over the table. Choosing any piece ends it, and
    // DrawProperties then shows that piece's fields instead.
    bool HasPockets() const { return tab == Table && !Selected() && match->IsSnookerMode(); }
    void DrawOverGame() override
    {
        MatchScreenEditing::DrawOverGame();
        // The plain circles and the detailed drawing of one pocket take turns, so they never lie
        // over each other.
        if (tab == Table && !HasPockets()) DrawPocketCircles();
        if (HasPockets())
            drops.DrawOverTable(pocket, [&](Vec2 world) { return OnPage(match->scene.WorldToScreen(world)); });
    }

    void DrawProperties(Column& column) override
    {
        if (HasPockets()) return DrawPockets(column);
        // Chat and Gameplay have panels of their own only while nothing is selected. The other
        // tabs fall back on the base here, and so does the Table tab outside snooker mode.
        if (Selected() || (tab != Chat && tab != Gameplay)) return MatchScreenEditing::DrawProperties(column);
        if (tab == Gameplay) DrawGameButtons(column);
        DrawMessages(column);
    }

    std::string Values() const override
    {
        if (!match) return {};
        const ChatLook& now = ChatLook::Now();
        // Outside snooker mode a default table fills the slot so that the record keeps its form;
        // GiveValues leaves that slot unused in the same case.
        return engine::ToJson(Turned{match->IsSnookerMode() ? match->manualTablePhysics->File() : PhysicsLayoutFile{},
                                     now.own, now.opponents, now.window, now.letters});
    }
    void GiveValues(const std::string& values) override
    {
        auto before = engine::FromJson<Turned>(values);
        // Text that can't be read as a Turned changes nothing, neither chat nor table.
        if (!before || !match) return;
        ChatLook{before->own, before->opponents, before->window, before->letters}.Save();
        // The chat is given back in every mode, the table only in snooker mode. Without this check
        // the default table from Values would replace the real settings.
        if (!match->IsSnookerMode()) return;
        match->manualTablePhysics->File() = std::move(before->table);
        match->manualTablePhysics->SaveLayout();
    }
    void ResetValues(const std::vector<LayoutElement>& free) override
    {
        // Only the Table tab in snooker mode has values to reset. The drop is shared by all
        // pockets, so it goes back to its usual values whichever pockets are among the free
        // elements.
        if (tab != Table || !match->IsSnookerMode()) return;
        drops.Reset(free);
        match->manualTablePhysics->SaveLayout();
    }

private:
    // Values fills this by position, so the order of the fields must stay that of its list.
    struct Turned { // kept at once, and taken back like all others
        PhysicsLayoutFile table;
        Vec2 own{0, 0}, opponents{0, 0}, window{0, 0};
        float letters = 1;
        RECORD(Turned, table, own, opponents, window, letters)
    };

    static constexpr std::string_view PocketName = "POCKET - ";
    static constexpr const char* EffectName = "EFFECT - ";
    static constexpr const char *WholeTableKey = "WHOLE TABLE", *PrintKey = VantrelTablePrintSelectorV1::PlaceName;
    static bool IsOfTable(const LayoutElement& element)
    {
        return element.key == WholeTableKey || element.key == PrintKey;
    }
    static std::string AnyPrint()
    {
        // The first enabled print in the catalog's order is taken; with none, the id is empty.
        for (const ShopProduct* product : VantrelGlobalShopCatalog::Products())
            if (product->IsTablePrint() && product->enabled) return product->id;
        return "";
    }

    static Vec2 ReachOf(const Object& pocket)
    {
        // The absolute value keeps the reach positive when a pocket is mirrored by a negative
        // scale.
        return pocket.Get<VRXPocketAnchor>()->radius * glm::abs(Vec2(pocket.transform.LocalScale()));
    }
    void DrawPocketCircles() const
    {
        constexpr engine::Color Mouth{1, 0.4f, 0.08f, 0.95f}, Effect{1, 0.15f, 0.95f, 0.98f};
        for (const auto& pocket : engine::FindAll<VRXPocketAnchor>()) {
            const Vec2 at(pocket->Pose().Position());
            const bool isChosen = Selected() && Selected()->object == Ref<Object>(&pocket->Owner());
            // The ring takes its radius from the reach across. It goes from world units to pixels
            // and then to units of the page, as gui draws in the latter.
            const float reach = ReachOf(pocket->Owner()).x * match->scene.PixelsPerUnit() * PagePerPixel();
            gui::Ring(OnPage(match->scene.WorldToScreen(at)), reach, isChosen ? 4 : 2,
                      pocket->pocketIndex < 0 ? Effect : Mouth);
        }
    }

    void DrawGameButtons(Column& column)
    {
        column.Text({"Click on an element, or choose it in the list.", "اختر عنصرًا من اللعبة واسحبه بالماوس"});
        column.Heading({"Game buttons", "أزرار اللعبة"});
        // Same order as the two labels below, since the index of the pressed one picks the
        // object's name. Both names contain "button", so TabOf keeps them on Gameplay, where
        // Elements() can find them.
        constexpr const char* Buttons[]{"Effect Button", "Table Prints Button"};
        const int pressed = column.Buttons({{"Celebrations", "الاحتفالات"}, {"Table prints", "رسومات الطاولة"}});
        if (pressed >= 0)
            for (const LayoutElement& element : Elements())
                if (element.object->Name() == Buttons[pressed]) Select(element.key);
        if (!IsPhone())
            column.Text({"Shift F6 places the flag, Shift F2 the round buttons.", "Shift F6 للعلم و Shift F2 للأزرار"});
    }

    // Each change is kept at once.
    void DrawPockets(Column& column)
    {
        const auto& all = PocketDrops::Pockets;
        // The chosen pocket is handed in to be marked. A negative result means that none was
        // pressed in this frame, so the choice stays.
        const int pressed = column.Buttons(
            {all[0].words, all[1].words, all[2].words, all[3].words, all[4].words, all[5].words}, pocket);
        if (pressed >= 0) pocket = pressed;
        column.Scroll();
        if (drops.DrawFields(column, pocket)) match->manualTablePhysics->SaveLayout();
    }

    // The chat is drawn anew in each frame and has no pieces: its values are kept at once.
    void DrawMessages(Column& column)
    {
        constexpr Column::Range Way{-900, 900, 0, 2};
        // A press on the foot button counts as a change, so the default look loaded below is also
        // saved at the end.
        bool isChanged = column.FootButtons({{"Messages as usual", "إرجاع الرسائل"}}) == 0;
        column.Scroll();
        // Loaded anew each frame, so values that were taken back show up at once. It is a member
        // and not a local because sliders know their value by its address.
        chat = isChanged ? ChatLook() : ChatLook::Now();
        column.Heading({"My messages", "رسالتي"});
        // The call stands to the right of |=, so each field is still drawn after an earlier one
        // has changed.
        isChanged |= column.Value({"Across X", "أفقي X"}, chat.own.x, Way);
        isChanged |= column.Value({"Down Y", "رأسي Y"}, chat.own.y, Way);
        column.Heading({"The opponent's", "رسالة الخصم"});
        isChanged |= column.Value({"Across X", "أفقي X"}, chat.opponents.x, Way);
        isChanged |= column.Value({"Down Y", "رأسي Y"}, chat.opponents.y, Way);
        if (tab == Chat) {
            // The window may move only within the limits that ChatLook gives, unlike the messages
            // with their fixed range.
            const Rect& reach = ChatLook::WindowReach();
            column.Heading({"Window and buttons", "نافذة الشات"});
            isChanged |= column.Value({"Across X", "أفقي X"}, chat.window.x, {reach.x, reach.Right(), 0, 2});
            isChanged |= column.Value({"Down Y", "رأسي Y"}, chat.window.y, {reach.y, reach.Top(), 0, 2});
        }
        column.Heading({"Chat", "الشات"});
        isChanged |= column.Value({"Size of letters", "خط الشات"}, chat.letters, {0.75f, 1.35f, 1, 0.1f});
        if (isChanged) chat.Save();
    }

    // Must stay above print and drops: members are built in this order, and both are taken from
    // match.
    const Ref<GameRebuildBootstrap> match = engine::FindFirst<GameRebuildBootstrap>();
    VantrelTablePrintSelectorV1& print = *match->Owner().Get<VantrelTablePrintSelectorV1>();
    PocketDrops drops{*match};
    int pocket = 0;
    WholeTable table;
    // Set by Place and Dress, cleared by Write once the save of that part begins.
    bool isTableMoved = false, isPrintMoved = false;
    ChatLook chat;
    Tab TabOf(const LayoutElement& element) const
    {
        // Added pictures are sorted out first, whatever their name. Chat words then win over table
        // words, and "button" keeps a piece off the Table tab: "Table Prints Button" is Gameplay,
        // "EFFECT - Top Left" is Table. The space in "net " keeps out a name such as "netting".
        if (IsAdded(element)) return Added;
        const std::string name = engine::ToLower(element.object->Name());
        if (HasAny(name, {"chat", "speech", "hi button", "bubble"})) return Chat;
        return HasAny(name, {"table", "pocket", "effect - ", "net "}) && !HasAny(name, {"button"}) ? Table : Gameplay;
    }
};

} // namespace

void AddLayoutEditors()
{
    // F10 opens the editor, and IsAtMatch decides whether the key counts at the moment.
    AuthorKeys::Add(
        {.key = engine::Key::F10, .name = "layout", .isHere = IsAtMatch, .open = OpenMatchScreenEditor<LayoutEditor>});
    AddDesignEditor();
}
