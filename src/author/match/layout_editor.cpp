#include "author/match/layout_editor.h"

#include "author/match/on_table.h"
#include "author/match/pocket_drops.h"
#include "author/match/whole_table.h"
#include "device/doors.h"
#include "editing/keys.h"
#include "editing/piece_editing.h"
#include "editing/piece_names.h"
#include "engine/data/text.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/ui/widgets.h"
#include "match/core/table_physics.h"
#include "match/cosmetics/table_print.h"
#include "match/layout/editor_flags.h"
#include "match/layout/layer_stack.h"
#include "match/layout/piece_keys.h"
#include "match/panels/chat_look.h"
#include "shop/shop_catalog.h"

#include <algorithm>

using engine::Input;
using engine::Object;
using engine::Ref;

namespace {

enum Tab { Gameplay, Table, Chat, Added };

bool HasAny(const std::string& text, std::initializer_list<const char*> words)
{
    return std::ranges::any_of(words, [&](const char* word) { return text.find(word) != text.npos; });
}

// What both editors of the match screen share. One places whole pieces, the other works on all that lies in them.
class MatchScreenEditing : public PieceEditing {
public:
    void Update() override
    {
        PieceEditing::Update();
        if (!Selected() || Input::SomebodyTypes() || !Input::WentDown(engine::Key::Delete)) return;
        IsAdded(*Selected()) ? DeleteAdded() : DeleteOwn(*Selected());
    }

protected:
    using Layout = VantrelGameplayLayoutControllerV26;
    using Kind = UnifiedLayout::Kind;
    MatchScreenEditing(Words title, const char* lockPrefix, Layout& layout, Kind kind)
        : PieceEditing(std::move(title), lockPrefix + std::to_string(layout.level) + "_",
                       {.keeper = Ref<Layout>(&layout),
                        .places = &layout.places,
                        .file = &layout.files[size_t(kind)],
                        .save = [&layout, kind](const auto& file) { return layout.Save(file, kind); },
                        .added = layout.AddedImages(kind)}),
          level(layout.level), kind(kind)
    {
    }

    virtual void DeleteOwn(const LayoutElement&) {} // one of the game's

    std::string Badge() const override { return "Level " + std::to_string(level); }

    std::vector<LayoutElement> Elements() override
    {
        auto all = AddedElements();
        for (const Layout::Piece& piece : Layout::Pieces(kind)) all.push_back(NamedElement(piece.object, piece.key));
        return all;
    }

    bool HasLayers(const LayoutElement& element) const override
    {
        return bool(element.object->Get<engine::SpriteRenderer>());
    }
    void MoveLayer(const LayoutElement& element, Layer to) override
    {
        const auto picture = element.object->Get<engine::SpriteRenderer>();
        Remember();
        if (to == Layer::Up || to == Layer::Down)
            Layers::MoveOne(picture, to == Layer::Up ? 1 : -1, level);
        else
            Layers::MoveExtreme(picture, to == Layer::Front, level);
    }
    Layers::Stack StackNow() const override { return Layers::Now(); }
    void GiveStack(const Layers::Stack& stack) override { Layers::Give(stack, level); }
    void ResetLayer(const LayoutElement& element) override
    {
        if (HasLayers(element)) Layers::Reset(element.object->Get<engine::SpriteRenderer>(), level);
    }

    void MoveNextTo(const LayoutElement& element, const LayoutElement& other, bool isAbove) override
    {
        const auto picture = other.object->Get<engine::SpriteRenderer>();
        if (!picture)
            return Say({"That one lies over the whole table", "العنصر ده فوق كل الطبقات"}, EditorFrame::Kind::Refused);
        Remember();
        Layers::PlaceRelative(element.object->Get<engine::SpriteRenderer>(), *picture, isAbove, level);
        Say({isAbove ? "Now above it" : "Now below it", "تم"});
    }

    std::vector<Words> ShelfWays() const override
    {
        return {{"On the element", "على العنصر"}, {"As a new one", "عنصر جديد"}};
    }

    const int level;
    const Kind kind;
};

class LayoutEditor final : public MatchScreenEditing {
public:
    explicit LayoutEditor(Layout& layout)
        : MatchScreenEditing({"Layout editor", "محرر اللعبة"}, "VRX_V261_EDITOR_LOCK_MOBILE_L", layout, Kind::Pieces)
    {
        Layout::IsEditing = true;
    }
    ~LayoutEditor() override
    {
        Layout::IsEditing = false;
        ChatLook::isPreviewed = ChatLook::showsWindow = false;
        if (match) print.previewed.clear();
    }
    void Start() override
    {
        MatchScreenEditing::Start();
        TabChanged();
    }
    void Update() override
    {
        MatchScreenEditing::Update();
        isSliding = isSliding && Input::PointerIsHeld();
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
        tab = Added;
        TabChanged();
    }

    void TabChanged() override
    {
        way = tab == Added ? AsNew : OnElement;
        ChatLook::isPreviewed = tab == Gameplay || tab == Chat;
        ChatLook::showsWindow = tab == Chat;
        print.previewed = tab == Table ? AnyPrint() : "";
        MatchScreenEditing::TabChanged();
    }

    std::vector<LayoutElement> Elements() override
    {
        auto all = MatchScreenEditing::Elements();
        std::erase_if(all, [this](const LayoutElement& element) { return TabOf(element) != tab; });
        if (tab != Table) return all;
        std::erase_if(all,
                      [](const auto& one) { return one.object->Name() == VantrelTablePrintSelectorV1::PrintName; });
        all.push_back({print.place, PrintKey, {"Table print", "رسمة الطاولة"}});
        if (table.CanMove())
            all.push_back({table.Cloth(), WholeTableKey, {"Whole table", "الطربيزة كاملة"}, tool::Icon::Group});
        return all;
    }

    // Neither is a piece like the others: the balls go with the table, and a print is woven anew.
    void Place(const LayoutElement& element, const LocalPose& pose) override
    {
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
        if (element.key == PrintKey) return {};
        return element.key == WholeTableKey ? LayoutEditing::Built(element) : MatchScreenEditing::Built(element);
    }
    Rect BoxOf(const LayoutElement& element) const override
    {
        if (element.key != PrintKey) return MatchScreenEditing::BoxOf(element);
        const auto shown = print.ActivePrintRendererV1();
        return shown ? MatchScreenEditing::BoxOf({&shown->Owner(), "", {}}) : Rect{};
    }
    std::optional<ElementLook> LookOf(const LayoutElement& element) const override
    {
        if (element.key == WholeTableKey) return {};
        if (element.key != PrintKey) return MatchScreenEditing::LookOf(element);
        return ElementLook{.opacity = print.opacity, .isHidden = print.opacity == 0};
    }
    void Dress(const LayoutElement& element, const ElementLook& look) override
    {
        if (element.key != PrintKey) return MatchScreenEditing::Dress(element, look);
        print.opacity = look.isHidden ? 0 : look.opacity > 0 ? look.opacity : 1;
        isPrintMoved = true;
    }
    bool HasLayers(const LayoutElement& element) const override
    {
        return !IsOfTable(element) && MatchScreenEditing::HasLayers(element);
    }
    void Fields(Column& column, const LayoutElement& element) override
    {
        if (!IsOfTable(element)) return MatchScreenEditing::Fields(column, element);
        if (element.key == PrintKey)
            column.Text({"All prints of this level lie so, whichever is chosen.",
                         "كل الرسومات في هذا المستوى تظهر بنفس الشكل"});
    }
    bool Write(const std::vector<LayoutElement>& changed) override
    {
        auto pieces = changed;
        std::erase_if(pieces, IsOfTable);
        if (!MatchScreenEditing::Write(pieces)) return false;
        if (std::exchange(isTableMoved, false)) table.Save();
        if (std::exchange(isPrintMoved, false)) print.SavePlace();
        return true;
    }

    bool HasPockets() const { return tab == Table && !Selected() && match->IsSnookerMode(); }
    void DrawOverGame() override
    {
        MatchScreenEditing::DrawOverGame();
        if (HasPockets()) drops.DrawOverTable(pocket, [&](Vec2 world) { return OnPage(OnScreen(*match, world)); });
    }

    void DrawProperties(Column& column) override
    {
        if (HasPockets()) return DrawPockets(column);
        if (Selected() || (tab != Chat && tab != Gameplay)) return MatchScreenEditing::DrawProperties(column);
        if (tab == Gameplay) DrawGameButtons(column);
        DrawMessages(column);
    }

private:
    static constexpr const char *WholeTableKey = "WHOLE TABLE", *PrintKey = VantrelTablePrintSelectorV1::PlaceName;
    static bool IsOfTable(const LayoutElement& element)
    {
        return element.key == WholeTableKey || element.key == PrintKey;
    }
    static std::string AnyPrint()
    {
        for (const ShopProduct* product : VantrelGlobalShopCatalog::Products())
            if (product->IsTablePrint() && product->enabled) return product->id;
        return "";
    }

    void DrawGameButtons(Column& column)
    {
        column.Text({"Click on an element, or choose it in the list.", "اختر عنصرًا من اللعبة واسحبه بالماوس"});
        column.Heading({"Game buttons", "أزرار اللعبة"});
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
        const Rect foot = column.Foot(34);
        column.Scroll();
        bool isChanged = false;
        chat = ChatLook::Now();
        column.Heading({"My messages", "رسالتي"});
        isChanged |= column.Value({"Across X", "أفقي X"}, chat.own.x, Way);
        isChanged |= column.Value({"Down Y", "رأسي Y"}, chat.own.y, Way);
        column.Heading({"The opponent's", "رسالة الخصم"});
        isChanged |= column.Value({"Across X", "أفقي X"}, chat.opponents.x, Way);
        isChanged |= column.Value({"Down Y", "رأسي Y"}, chat.opponents.y, Way);
        if (tab == Chat) {
            const Rect& reach = ChatLook::WindowReach();
            column.Heading({"Window and buttons", "نافذة الشات"});
            isChanged |= column.Value({"Across X", "أفقي X"}, chat.window.x, {reach.x, reach.Right(), 0, 2});
            isChanged |= column.Value({"Down Y", "رأسي Y"}, chat.window.y, {reach.y, reach.Top(), 0, 2});
        }
        column.Heading({"Chat", "الشات"});
        isChanged |= column.Value({"Size of letters", "خط الشات"}, chat.letters, {0.75f, 1.35f, 1, 0.1f});
        if (tool::Button(foot, {"Messages as usual", "إرجاع الرسائل"})) {
            chat = {};
            isChanged = true;
        }
        if (!isChanged) return;
        if (!std::exchange(isSliding, Input::PointerIsHeld())) chatsBefore.push_back(ChatLook::Now());
        chat.Save();
    }
    bool TakesBack() override
    {
        if (Selected() || chatsBefore.empty()) return false;
        chatsBefore.back().Save();
        chatsBefore.pop_back();
        return true;
    }

    const Ref<GameRebuildBootstrap> match = engine::FindFirst<GameRebuildBootstrap>();
    VantrelTablePrintSelectorV1& print = *match->Owner().Get<VantrelTablePrintSelectorV1>();
    PocketDrops drops{*match};
    int pocket = 0;
    WholeTable table;
    bool isTableMoved = false, isPrintMoved = false;
    ChatLook chat;
    std::vector<ChatLook> chatsBefore; // one for each change
    bool isSliding = false;
    Tab TabOf(const LayoutElement& element) const
    {
        if (IsAdded(element)) return Added;
        const std::string name = engine::ToLower(element.object->Name());
        if (HasAny(name, {"chat", "speech", "hi button", "bubble"})) return Chat;
        return HasAny(name, {"table", "pocket", "net "}) && !HasAny(name, {"button"}) ? Table : Gameplay;
    }
};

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
        if (Selected() && Input::WentDown(engine::Key::D) && Input::CtrlIsHeld()) AddCopy(LayoutElement(*Selected()));
    }

protected:
    void DeleteOwn(const LayoutElement& element) override
    {
        ElementLook look = *LookOf(element);
        look.isHidden = true;
        Wear(look);
    }

    std::vector<LayoutElement> Elements() override
    {
        auto all = MatchScreenEditing::Elements();
        const float edge = float(engine::Screen::Height()) * 0.82f;
        if (showsTopRow) std::erase_if(all, [&](const LayoutElement& one) { return BoxOf(one).Center().y < edge; });
        return all;
    }
    void DrawList(Column& column) override
    {
        if (column.Toggle({"Top row only", "الشريط العلوي فقط"}, showsTopRow)) Collect();
        MatchScreenEditing::DrawList(column);
    }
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
        ways.push_back({"While pressed", "بعد الضغط"});
        return ways;
    }
    bool CanFade() const override { return false; }

    void Fields(Column& column, const LayoutElement& element) override
    {
        TextFields(column, element);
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

template <class Editor>
Ref<engine::Component> Open()
{
    const auto layout = engine::FindFirst<VantrelGameplayLayoutControllerV26>();
    if (!layout) return {};
    return Object::Create("MATCH SCREEN EDITOR")->Add<Editor>(*layout);
}

} // namespace

void AddLayoutEditors()
{
    AuthorKeys::Add({.key = engine::Key::F2, .name = "design", .isHere = IsAtMatch, .open = Open<DesignEditor>});
    AuthorKeys::Add({.key = engine::Key::F10, .name = "layout", .isHere = IsAtMatch, .open = Open<LayoutEditor>});
}
