#include "author/match/layout_editor.h"

#include "GameRebuild/layout/editor_flags.h"
#include "GameRebuild/layout/layer_stack.h"
#include "GameRebuild/layout/piece_keys.h"
#include "GameRebuild/match/table_physics.h"
#include "GameRebuild/panels/chat_look.h"
#include "GameRebuild/rules/levels.h"
#include "author/match/capture_circles.h"
#include "author/match/on_table.h"
#include "author/match/whole_table.h"
#include "author/tools/keys.h"
#include "author/tools/piece_editing.h"
#include "author/tools/piece_names.h"
#include "engine/data/text.h"
#include "engine/input/input.h"
#include "engine/ui/widgets.h"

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
        if (to == Layer::Up || to == Layer::Down)
            RuntimeEditorGlobalLayers::MoveOne(picture, to == Layer::Up ? 1 : -1, level);
        else
            RuntimeEditorGlobalLayers::MoveExtreme(picture, to == Layer::Front, level);
    }

    void MoveNextTo(const LayoutElement& element, const LayoutElement& other, bool isAbove) override
    {
        const auto picture = other.object->Get<engine::SpriteRenderer>();
        if (!picture)
            return Say({"That one lies over the whole table", "العنصر ده فوق كل الطبقات"}, EditorFrame::Kind::Refused);
        RuntimeEditorGlobalLayers::PlaceRelative(element.object->Get<engine::SpriteRenderer>(), *picture, isAbove,
                                                 level);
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
        ChatLook::isPreviewed = false;
    }

protected:
    std::vector<Words> Tabs() const override
    {
        return {{"Gameplay", "واجهة اللعبة"},
                {"Table + pockets", "الطربيزة والجيوب"},
                {"Chat", "الشات"},
                {"Added pictures", "إضافة صور"}};
    }

    void TabChanged() override
    {
        way = tab == Added ? AsNew : OnElement;
        ChatLook::isPreviewed = tab == Chat;
        MatchScreenEditing::TabChanged();
    }

    std::vector<LayoutElement> Elements() override
    {
        auto all = MatchScreenEditing::Elements();
        std::erase_if(all, [this](const LayoutElement& element) { return TabOf(element) != tab; });
        if (tab == Table && table.CanMove())
            all.push_back({table.Cloth(), WholeTableKey, {"Whole table", "الطربيزة كاملة"}, tool::Icon::Group});
        return all;
    }

    void Place(const LayoutElement& element, const LocalPose& pose) override
    {
        if (element.key != WholeTableKey) return MatchScreenEditing::Place(element, pose);
        table.Place(pose);
        isTableMoved = true;
    }
    LocalPose Built(const LayoutElement& element) const override
    {
        return element.key == WholeTableKey ? LayoutEditing::Built(element) : MatchScreenEditing::Built(element);
    }
    bool Write(const std::vector<LayoutElement>& changed) override
    {
        auto pieces = changed;
        std::erase_if(pieces, [](const LayoutElement& element) { return element.key == WholeTableKey; });
        if (!MatchScreenEditing::Write(pieces)) return false;
        if (std::exchange(isTableMoved, false)) table.Save();
        return true;
    }

    bool HasCaptureCircles() const { return tab == Table && rules::OfLevel(level).game == rules::Game::Snooker; }
    void DrawOverGame() override
    {
        MatchScreenEditing::DrawOverGame();
        if (HasCaptureCircles()) circles.DrawOverTable([&](Vec2 world) { return OnPage(OnScreen(*match, world)); });
    }

    // The chat is drawn anew in each frame and has no pieces: its values are kept at once.
    void DrawProperties(Column& column) override
    {
        if (HasCaptureCircles() && !Selected()) return circles.DrawProperties(column);
        if (tab != Chat || Selected()) return MatchScreenEditing::DrawProperties(column);
        constexpr Column::Range Way{-900, 900, 0, 2};
        const Rect foot = column.Foot(34);
        bool isChanged = false;
        chat = ChatLook::Now();
        column.Heading({"My messages", "رسالتي"});
        isChanged |= column.Value({"Across X", "أفقي X"}, chat.own.x, Way);
        isChanged |= column.Value({"Down Y", "رأسي Y"}, chat.own.y, Way);
        column.Heading({"The opponent's", "رسالة الخصم"});
        isChanged |= column.Value({"Across X", "أفقي X"}, chat.opponents.x, Way);
        isChanged |= column.Value({"Down Y", "رأسي Y"}, chat.opponents.y, Way);
        column.Heading({"Chat", "الشات"});
        isChanged |= column.Value({"Size of letters", "خط الشات"}, chat.letters, {0.75f, 1.35f, 1, 0.1f});
        if (tool::Button(foot, {"Reset", "إرجاع للأصل"})) {
            chat = {};
            isChanged = true;
        }
        if (isChanged) chat.Save();
    }

private:
    static constexpr const char* WholeTableKey = "WHOLE TABLE";
    const Ref<GameRebuildBootstrap> match = engine::FindFirst<GameRebuildBootstrap>();
    CaptureCircles circles{*match->manualTablePhysics};
    WholeTable table;
    bool isTableMoved = false;
    ChatLook chat;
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
        if (!Selected() || Input::SomebodyTypes()) return;
        const LayoutElement element = *Selected();
        if (Input::WentDown(engine::Key::D) && Input::CtrlIsHeld()) return AddCopy(element);
        if (!Input::WentDown(engine::Key::Delete)) return;
        if (IsAdded(element)) return DeleteAdded(element);
        ElementLook look = *LookOf(element);
        look.isHidden = true;
        Wear(look);
    }

protected:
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
