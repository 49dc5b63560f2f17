// Authors place the pieces of a level's match in files of their own.
#include "GameRebuild/layout/piece_keys.h"
#include "GameRebuild/layout/unified_layout.h"
#include "engine/running_engine.h"
#include "engine/storage/files.h"

#include <gtest/gtest.h>

namespace {

using engine::Files;
using Layout = UnifiedLayout::LayoutFile;

class LevelLayout : public RunningEngine {
protected:
    Ref<Object> Piece(const char* name, Vec3 at)
    {
        const auto object = Object::Create(name);
        object->transform.SetLocalPosition(at);
        object->Add<SpriteRenderer>();
        return object;
    }
    void Save(const std::string& text) { Files::Write(UnifiedLayout::LayoutPath(5), text); }
    void Open()
    {
        Object::Create("LEVEL")->Add<VantrelGameplayLayoutControllerV26>(5);
        engine->Step(1);
    }
};

TEST_F(LevelLayout, APieceStandsAsSavedAndWhatTheEntryLeavesOutStays)
{
    const auto tray = Piece("Tray", {1, 2, 0}), clock = Piece("Clock", {3, 0, 0});
    tray->transform.SetLocalScale(2);
    Layout file;
    file.elements.push_back({.key = BuildKey(*tray, "SpriteRenderer"), .x = 5.0f});
    Save(engine::ToJson(file));
    Open();
    EXPECT_EQ(tray->transform.LocalPosition(), Vec3(5, 2, 0));
    EXPECT_EQ(tray->transform.LocalScale(), Vec3(2, 2, 2));
    EXPECT_TRUE(tray->Get<SpriteRenderer>()->Enabled());
    EXPECT_EQ(clock->transform.LocalPosition(), Vec3(3, 0, 0));

    engine->Step(5); // it doesn't creep, and follows when the game puts it elsewhere
    EXPECT_EQ(tray->transform.LocalPosition(), Vec3(5, 2, 0));
    tray->transform.SetLocalPosition({0, 0, 0});
    engine->Step(1);
    EXPECT_EQ(tray->transform.LocalPosition(), Vec3(4, 0, 0));
}

TEST_F(LevelLayout, ADamagedFileIsSetAsideAndNeverLost)
{
    for (const char* text : {"{\"elements\": [", "{", "{]"}) {
        Save(text);
        EXPECT_TRUE(UnifiedLayout::Load(5).elements.empty());
        EXPECT_FALSE(Files::Exists(UnifiedLayout::LayoutPath(5)));
    }
    const std::string aside = UnifiedLayout::LayoutPath(5) + ".damaged";
    EXPECT_EQ(Files::Read(aside), "{\"elements\": [");
    EXPECT_EQ(Files::Read(aside + "3"), "{]");
}

TEST(LevelLayoutKeys, FindTheirPieceAlsoWhenSiblingsHaveCome)
{
    EXPECT_EQ(NormalizeUnifiedKeyIgnoringSiblingIndexes("Game|/HUD[0]/Cue[x][12]|Sprite"),
              "*|/HUD[*]/Cue[x][*]|Sprite");
    const std::vector<UnifiedLayout::ElementState> saved{
        {.key = "Game|/A[0]|S"}, {.key = "Game|/B[0]|S"}, {.key = "Game|/B[1]|S"}};
    const StatesByKey states(saved);
    EXPECT_EQ(states.Find("Other|/A[7]|S"), &saved[0]);
    EXPECT_EQ(states.Find("Game|/B[1]|S"), &saved[2]);
    EXPECT_EQ(states.Find("Game|/B[2]|S"), nullptr); // two could be meant
}

} // namespace
