// What authors place and tune in a running match.
#include "GameRebuild/match/prototype_ball.h"
#include "GameRebuild/match/rack.h"
#include "GameRebuild/match/table_physics.h"
#include "author/match/table_editor.h"
#include "author/tools/keys.h"
#include "engine/storage/files.h"
#include "game/touch_player.h"

#include <gtest/gtest.h>

namespace {

struct AuthorsMatch : OpenMatch {
    AuthorsMatch(int level, void (*addEditor)()) : OpenMatch(level)
    {
        addEditor();
        AuthorKeys::Listen();
    }
    ~AuthorsMatch() { AuthorKeys::CloseEditor(); }
    void Play(const char* script) const { ASSERT_TRUE(engine::ScriptPlayer(*engine, script).Run()); }
};

TEST(TableEditor, BallsFollowTheirStartsAndAGameUnderWayIsLeftAsItWas)
{
    AuthorsMatch open(1, AddTableEditor);
    GameRebuildBootstrap& match = *open.match;
    const auto place = [&](size_t ball) { return match.ballBodies[ball]->Position(); };
    const Vec2 cue = place(0), first = place(1);
    open.Play("key Shift+F4\nkey Right\nkey Shift+Up\n");
    EXPECT_LT(glm::length(place(1) - first - Vec2(0.02f, 0.1f)), 1e-3f);
    EXPECT_EQ(place(0), cue);
    EXPECT_FALSE(engine::Files::Exists(PhysicsLayoutFile::PathOf(1)));
    open.Play("key Ctrl+S\nkey Escape\n");
    EXPECT_TRUE(engine::Files::Exists(PhysicsLayoutFile::PathOf(1)));
    EXPECT_LT(glm::length(place(1) - first - Vec2(0.02f, 0.1f)), 1e-3f) << "before the break the rack stays there";

    match.openingBreakArrowBoostActiveV115 = false;
    match.ballBodies[1]->PutOnTable({0, 0});
    match.ballBodies[2]->TakeOffTable();
    open.Play("key F4\nkey Left\nkey F4\n");
    EXPECT_EQ(place(1), Vec2(0, 0));
    EXPECT_FALSE(match.ballBodies[2]->IsOnTable());
    EXPECT_FALSE(ManualTablePhysics::IsGameViewEditing);
}

} // namespace
