// Authors place the pieces of a level's match in files of their own.
#include "engine/running_engine.h"
#include "engine/storage/files.h"
#include "match/layout/design_layout.h"
#include "match/layout/piece_keys.h"
#include "match/layout/unified_layout.h"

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
    file.elements.push_back(
        {.key = BuildKey(*tray, "SpriteRenderer"), .x = 5.0f, .sortingLayerId = UnifiedLayout::OwnLayer});
    Save(engine::ToJson(file));
    Open();
    EXPECT_EQ(tray->transform.LocalPosition(), Vec3(5, 2, 0));
    EXPECT_EQ(tray->transform.LocalScale(), Vec3(2, 2, 2));
    EXPECT_TRUE(tray->Get<SpriteRenderer>()->Enabled());
    EXPECT_EQ(tray->Get<SpriteRenderer>()->sortingLayer, 0);
    EXPECT_EQ(clock->transform.LocalPosition(), Vec3(3, 0, 0));

    engine->Step(5); // it doesn't creep, and follows when the game puts it elsewhere
    EXPECT_EQ(tray->transform.LocalPosition(), Vec3(5, 2, 0));
    tray->transform.SetLocalPosition({0, 0, 0});
    engine->Step(1);
    EXPECT_EQ(tray->transform.LocalPosition(), Vec3(4, 0, 0));
}

// A match sizes and turns some of its pieces, such as the cue, only after its layout has been read.
TEST_F(LevelLayout, ThePieceThatTheGameSizesLaterIsAsLargeAsSaved)
{
    const auto cue = Piece("Cue", {0, 0, 0}), earlier = Piece("Earlier", {0, 0, 0});
    Layout file;
    file.elements.push_back({.key = BuildKey(*cue, "SpriteRenderer"), .sx = 3, .rz = 95, .builtSx = 2, .builtRz = 90});
    file.elements.push_back({.key = BuildKey(*earlier, "SpriteRenderer"), .sx = 3, .rz = 5}); // counts from 1 and 0
    Save(engine::ToJson(file));
    Open();
    for (const auto& piece : {cue, earlier}) {
        piece->transform.SetLocalScale(2);
        piece->transform.SetLocalRotation(engine::TurnZ(200));
    }
    engine->Step(1);
    EXPECT_NEAR(cue->transform.LocalScale().x, 3, 1e-4f);
    EXPECT_NEAR(LocalPose::Of(*cue).Turn(), -155, 0.01f);
    EXPECT_NEAR(earlier->transform.LocalScale().x, 6, 1e-4f);
    EXPECT_NEAR(LocalPose::Of(*earlier).Turn(), -155, 0.01f);
}

TEST_F(LevelLayout, ADesignFindsEachOfTwoPiecesOfOneNameOnItsLevelAlone)
{
    const auto table = Object::Create("TABLE"), first = Piece("Net", {1, 0, 0}), second = Piece("Net", {2, 0, 0});
    first->SetParent(table);
    second->SetParent(table);
    ASSERT_TRUE(UnifiedLayout::Save(
        {.level = 5, .elements = {{.key = DesignLayout::KeyOf(*second), .x = 7.0f, .visible = false}}},
        UnifiedLayout::Kind::Design));
    const std::string written = *Files::Read("GameDesignLayouts/Level_05/GameLayout.json");
    EXPECT_NE(written.find("/Net#1\""), written.npos);
    Open();
    EXPECT_EQ(first->transform.LocalPosition().x, 1);
    EXPECT_EQ(second->transform.LocalPosition().x, 7);
    EXPECT_TRUE(second->Get<SpriteRenderer>()->forcedOff);
    EXPECT_FALSE(first->Get<SpriteRenderer>()->forcedOff);
    Files::Write("GameDesignLayouts/Level_04/GameLayout.json", written);
    EXPECT_TRUE(UnifiedLayout::Load(4, UnifiedLayout::Kind::Design).elements.empty());
}

// Other tools tell where a picture lay among their sources, and its folder and name.
TEST_F(LevelLayout, ADesignsPicturesAreFoundByPathThenByFolderAndName)
{
    const std::string spin = "Resources/vantrelglobal/Texture2D/Spin";
    const struct {
        std::string path, folder, name, found;
    } cases[]{{"Assets/" + spin + ".png", "", "Spin", "Assets/" + spin + ".png"},
              {"Assets/Texture2D/UI/Spin.png", "vantrelglobal/Texture2D", "Spin_0", spin},
              {"", "Elsewhere", "Spin", spin},
              {"Assets/Gone.png", "Elsewhere", "Gone", "Assets/Gone.png"}};
    for (const auto& [path, folder, name, found] : cases) {
        Files::Write("GameDesignLayouts/Level_05/GameLayout.json",
                     R"({"elements": [{"userCreated": true, "objectName": "Mine", "assetPath": ")" + path +
                         R"(", "resourceFolder": ")" + folder + R"(", "spriteName": ")" + name + R"("}]})");
        const auto layout = UnifiedLayout::Load(5, UnifiedLayout::Kind::Design);
        const std::string shown = layout.addedImages.at(0).imagePath;
        EXPECT_EQ(shown.substr(0, found.size()), found);
    }
}

TEST_F(LevelLayout, TheFileOfAllLevelsLeavesEachVenueItsBackground)
{
    const std::string file =
        R"({"elements": [{"designId": "scene:Original Gameplay Background#0", "spriteOverride": true,
        "objectName": "Original Gameplay Background", "assetPath": "Resources/Other", "localX": 1, "scaleX": 3}]})";
    const auto background = [&](const char* path) {
        Files::Write(path, file);
        return UnifiedLayout::Load(5, UnifiedLayout::Kind::Design).elements.at(0);
    };
    EXPECT_EQ(background("GameDesignLayouts/GameLayout.json").imagePath, "");
    EXPECT_EQ(background("GameDesignLayouts/GameLayout.json").x, 1);
    EXPECT_FALSE(background("GameDesignLayouts/GameLayout.json").sx) << "that fits the other picture";
    EXPECT_EQ(background("GameDesignLayouts/Level_05/GameLayout.json").imagePath, "Resources/Other");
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
    using Pieces = std::vector<VantrelGameplayLayoutControllerV26::Piece>;
    std::vector<UnifiedLayout::ElementState> saved{
        {.key = "Game|/A[0]|S"}, {.key = "Game|/B[0]|S"}, {.key = "Game|/B[1]|S"}};
    const StatesByKey states(saved, Pieces{{{}, "Other|/A[7]|S"}, {{}, "Game|/B[1]|S"}, {{}, "Game|/B[2]|S"}});
    EXPECT_EQ(states.Find("Other|/A[7]|S"), &saved[0]);
    EXPECT_EQ(states.Find("Game|/B[1]|S"), &saved[2]);
    EXPECT_EQ(states.Find("Game|/B[2]|S"), &saved[1]);
    const StatesByKey many(saved, Pieces{{{}, "Game|/B[2]|S"}, {{}, "Game|/B[3]|S"}});
    EXPECT_EQ(many.Find("Game|/B[2]|S"), nullptr) << "two could be meant";
    std::vector<UnifiedLayout::ElementState> twins{{.key = "Game|/Desk[3]/Bar[0]|S"},
                                                   {.key = "Game|/Desk[3]/Bar[1]|S"}};
    const StatesByKey moved(twins, Pieces{{{}, "Game|/Desk[5]/Bar[0]|S"}, {{}, "Game|/Desk[5]/Bar[1]|S"}});
    EXPECT_EQ(moved.Find("Game|/Desk[5]/Bar[1]|S"), &twins[1]) << "only the root stands elsewhere";
}

} // namespace
