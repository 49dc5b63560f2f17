#include "author/match/window_editors.h"

#include "GameRebuild/layout/editor_flags.h"
#include "GameRebuild/layout/saved_record.h"
#include "GameRebuild/layout/window_layout.h"
#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "GameRebuild/results/match_summary.h"
#include "GameRebuild/results/player_card.h"
#include "author/tools/keys.h"
#include "author/tools/layout_editing.h"
#include "engine/storage/files.h"
#include "engine/ui/widgets.h"

#include <algorithm>
#include <cmath>

namespace {

// Places the texts and pictures of a window that a match shows. It opens the window, and closes it again.
class WindowEditor : public LayoutEditing {
protected:
    WindowEditor(Words title, const char* window, const char* file)
        : LayoutEditing(std::move(title), std::string("VRX_WINDOW_EDITOR_LOCK_") + window + "_"), window(window),
          file(file)
    {
    }

    std::vector<LayoutElement> Elements() override
    {
        std::vector<LayoutElement> all;
        if (const auto root = engine::FindObject(window))
            for (const WindowLayout::Piece& piece : WindowLayout::Pieces(*root))
                all.push_back({piece.object,
                               piece.path,
                               {piece.path.substr(piece.path.rfind('/') + 1), ""},
                               piece.object->Get<ui::Text>() ? tool::Icon::Text : tool::Icon::Picture});
        return all;
    }

    std::optional<ElementLook> LookOf(const LayoutElement& element) const override
    {
        const auto group = element.object->Get<ui::CanvasGroup>();
        return ElementLook{.opacity = group ? group->alpha : 1, .isHidden = group && group->alpha == 0};
    }
    void Dress(const LayoutElement& element, const ElementLook& look) override
    {
        element.object->GetOrAdd<ui::CanvasGroup>()->alpha = look.isHidden ? 0 : look.opacity;
    }

    void Fields(Column& column, const LayoutElement& element) override
    {
        const auto text = element.object->Get<ui::Text>();
        if (!text) return;
        textSize = float(text->fontSize);
        column.Heading({"Text", "النص"});
        if (!column.Value({"Text size", "حجم النص"}, textSize, {6, 180, textSize, 1})) return;
        text->fontSize = std::clamp(int(textSize), 6, 180);
        MarkChanged(element);
    }

    bool Write(const std::vector<LayoutElement>& changed) override
    {
        auto layout = ReadSaved<WindowLayout::LayoutFile>(file).value_or(WindowLayout::LayoutFile{});
        for (const LayoutElement& element : changed) {
            std::erase_if(layout.elements, [&](const auto& state) { return state.path == element.key; });
            const LocalPose pose = LocalPose::Of(*element.object);
            const auto text = element.object->Get<ui::Text>();
            layout.elements.push_back({.path = element.key,
                                       .x = pose.position.x,
                                       .y = pose.position.y,
                                       .scaleX = pose.scale.x,
                                       .scaleY = pose.scale.y,
                                       .rotationZ = pose.Turn(),
                                       .alpha = LookOf(element)->opacity,
                                       .fontSize = text ? text->fontSize : 0});
        }
        return engine::Files::Write(file, engine::ToJson(layout, engine::JsonStyle::Indented));
    }

    const Ref<GameRebuildBootstrap> match = engine::FindFirst<GameRebuildBootstrap>();

private:
    const char *window, *file;
    float textSize = 0;
};

class PlayerCardEditor final : public WindowEditor {
public:
    PlayerCardEditor()
        : WindowEditor({"Player card", "بطاقة اللاعب"}, "Full Player Card Modal", WindowLayout::PlayerCard)
    {
    }
    void Awake() override
    {
        MatchProfileLayoutEditor::IsEditing = true;
        match->playerCard->OpenMatchProfileModal(MatchTurn::Player);
    }
    void OnDestroy() override
    {
        LayoutEditing::OnDestroy();
        MatchProfileLayoutEditor::IsEditing = false;
        if (match) match->playerCard->CloseMatchProfileModal();
    }
};

class SummaryEditor final : public WindowEditor {
public:
    SummaryEditor()
        : WindowEditor({"Match summary", "ملخص المباراة"}, "Final Match Summary Modal", WindowLayout::Summary)
    {
    }
    void Awake() override
    {
        MatchSummaryLayoutEditor::IsEditing = true;
        match->summary.OpenMatchStatisticsPopup();
    }
    void Update() override
    {
        match->summary.UpdateMatchStatisticsPopup(); // the match itself stands still
        LayoutEditing::Update();
    }
    void OnDestroy() override
    {
        LayoutEditing::OnDestroy();
        MatchSummaryLayoutEditor::IsEditing = false;
        if (match) match->summary.CloseMatchStatisticsPopupImmediate();
    }
};

template <class T>
Ref<engine::Component> Open()
{
    return Object::Create("WINDOW EDITOR")->Add<T>();
}

} // namespace

void AddWindowEditors()
{
    AuthorKeys::Add(
        {.key = engine::Key::F3, .name = "player card", .isHere = IsAtMatch, .open = Open<PlayerCardEditor>});
    AuthorKeys::Add(
        {.key = engine::Key::F5, .name = "match summary", .isHere = IsAtMatch, .open = Open<SummaryEditor>});
}
