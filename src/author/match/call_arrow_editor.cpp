/*
 * Lets an author move, size and turn the arrows at the pockets, level by level. LayoutEditing
 * works with whole poses while the layout in blackPocket holds differences, so Built and Place
 * translate between the two. After a change to that layout, ShowArrowsForAuthor has to run for the
 * arrows to follow it. Write puts the current level's differences into the file beside those of
 * the other levels.
 */
#include "author/match/call_arrow_editor.h"

#include "device/doors.h"
#include "editing/keys.h"
#include "editing/layout_editing.h"
#include "engine/data/log.h"
#include "engine/storage/files.h"
#include "match/core/black_pocket.h"
#include "match/core/game_rebuild_bootstrap.h"

#include <cmath>

namespace {

using Layout = CallArrowLayout;

// In the order of blackPocket.Arrows(), since Elements pairs the two by index.
const Words Pockets[]{{"Upper left", "أعلى اليسار"}, {"Upper middle", "أعلى الوسط"}, {"Upper right", "أعلى اليمين"},
                      {"Lower left", "أسفل اليسار"}, {"Lower middle", "أسفل الوسط"}, {"Lower right", "أسفل اليمين"}};

// What an author does to an arrow is kept as the difference to where the game puts it.
class CallArrowEditor final : public LayoutEditing {
public:
    CallArrowEditor() : LayoutEditing({"Call arrows", "أسهم جيب السوداء"}, "VRX_CALL_ARROW_LOCK_")
    {
        // match is set by its own initializer before this body runs. It has to exist, which the
        // key's isHere asks for.
        match->blackPocket.ShowArrowsForAuthor();
    }
    void OnDestroy() override
    {
        LayoutEditing::OnDestroy();
        if (match)
            match->blackPocket.HideLevel12BlackPocketCallVisualsV170(); // those that are due come back by themselves
    }

protected:
    std::string Badge() const override { return "Level " + std::to_string(match->currentGameLevel); }

    std::vector<LayoutElement> Elements() override
    {
        std::vector<LayoutElement> all;
        for (size_t i = 0; i < Layout::Arrows; ++i)
            all.push_back({Ref<Object>(&match->blackPocket.Arrows()[i]->Owner()), std::to_string(i), Pockets[i]});
        return all;
    }

    LocalPose Built(const LayoutElement& element) const override
    {
        Layout::Arrow& arrow = Of(element);
        // The game's own pose is measured, not computed: the difference is emptied, the arrows are
        // drawn, the pose is read, and the difference is put back. Without the second drawing the
        // arrow would stay at the game's place.
        const Layout::Arrow now = std::exchange(arrow, {});
        match->blackPocket.ShowArrowsForAuthor();
        const LocalPose built = LocalPose::Of(*element.object);
        arrow = now;
        match->blackPocket.ShowArrowsForAuthor();
        return built;
    }

    void Place(const LayoutElement& element, const LocalPose& pose) override
    {
        const LocalPose built = Built(element);
        const Vec3 moved = pose.position - built.position, times = pose.scale / built.scale;
        // The layout has one size for both directions, so it takes the geometric mean of the two
        // factors: 1.44 across and 1 up give 1.2.
        Of(element) = {moved.x, moved.y, std::sqrt(std::abs(times.x * times.y)), pose.Turn() - built.Turn()};
        Of(element).Normalize();
        match->blackPocket.ShowArrowsForAuthor();
    }

    void Fields(Column& column, const LayoutElement&) override
    {
        column.Heading({"File", "الملف"});
        if (!column.Button({"Export", "تصدير"})) return;
        Save();
        engine::LogInfo("The call arrows of all levels are in " + engine::Files::FullPath(Layout::SavedPath));
    }

    bool Write(const std::vector<LayoutElement>&) override
    {
        if (!match) return false; // the match has gone
        // The file is read again and one level replaced, so the other levels keep what they have.
        Layout all = Layout::Load();
        all.OfLevel(match->currentGameLevel) = match->blackPocket.layout;
        return engine::Files::Write(Layout::SavedPath, engine::ToJson(all, engine::JsonStyle::Indented));
    }

private:
    Layout::Arrow& Of(const LayoutElement& element) const
    {
        // The key is the index that Elements wrote as text; stoi throws on a key that isn't a
        // number.
        return match->blackPocket.layout[size_t(std::stoi(element.key))];
    }

    const Ref<GameRebuildBootstrap> match = engine::FindFirst<GameRebuildBootstrap>();
};

} // namespace

void AddCallArrowEditor()
{
    AuthorKeys::Add({.key = engine::Key::F1,
                     .name = "call arrows",
                     .isHere = [] { return IsAtMatch() && !IsPhone(); }, // phones keep the arrows where they are
                     .open = [] { return Object::Create("CALL ARROW EDITOR")->Add<CallArrowEditor>(); }});
}
