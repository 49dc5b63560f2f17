#include "author/match/window_editors.h"

#include "editing/keys.h"
#include "editing/screen_editing.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/layout/editor_flags.h"
#include "match/results/match_summary.h"
#include "match/results/player_card.h"

namespace {

// Both edit a window that the match shows only now and then: they open it, and close it again.
class PlayerCardEditor final : public ScreenEditing {
public:
    static constexpr const LayoutStore& Store = ScreenLayout::PlayerCard;
    static void Show(GameRebuildBootstrap& match) { match.playerCard->OpenMatchProfileModal(MatchTurn::Player); }

    PlayerCardEditor(GameRebuildBootstrap& match, ScreenLayout& layout)
        : ScreenEditing({"Player card", "بطاقة اللاعب"}, layout), match(&match)
    {
        MatchProfileLayoutEditor::IsEditing = true;
    }
    void OnDestroy() override
    {
        ScreenEditing::OnDestroy();
        MatchProfileLayoutEditor::IsEditing = false;
        if (match) match->playerCard->CloseMatchProfileModal();
    }

private:
    const Ref<GameRebuildBootstrap> match;
};

class SummaryEditor final : public ScreenEditing {
public:
    static constexpr const LayoutStore& Store = ScreenLayout::Summary;
    static void Show(GameRebuildBootstrap& match) { match.summary.OpenMatchStatisticsPopup(); }

    SummaryEditor(GameRebuildBootstrap& match, ScreenLayout& layout)
        : ScreenEditing({"Match summary", "ملخص المباراة"}, layout), match(&match)
    {
        MatchSummaryLayoutEditor::IsEditing = true;
    }
    void Update() override
    {
        match->summary.UpdateMatchStatisticsPopup(); // the match itself stands still
        ScreenEditing::Update();
    }
    void OnDestroy() override
    {
        ScreenEditing::OnDestroy();
        MatchSummaryLayoutEditor::IsEditing = false;
        if (match) match->summary.CloseMatchStatisticsPopupImmediate();
    }

private:
    const Ref<GameRebuildBootstrap> match;
};

template <class T>
Ref<engine::Component> Open()
{
    const auto match = engine::FindFirst<GameRebuildBootstrap>();
    T::Show(*match);
    const auto layout = ScreenEditing::Find(T::Store);
    if (!layout) return {};
    return Object::Create("WINDOW EDITOR")->Add<T>(*match, *layout);
}

} // namespace

void AddWindowEditors()
{
    AuthorKeys::Add(
        {.key = engine::Key::F3, .name = "player card", .isHere = IsAtMatch, .open = Open<PlayerCardEditor>});
    AuthorKeys::Add(
        {.key = engine::Key::F5, .name = "match summary", .isHere = IsAtMatch, .open = Open<SummaryEditor>});
}
