#include "GameRebuild/match/table_layout.h"
#include "engine/storage/files.h"
#include "game/touch_player.h"

#include <gtest/gtest.h>

using engine::Files;

// Which ball lies where, and how the triangle is turned, differs from rack to rack.
static Vec2 MiddleOfRack(const GameRebuildBootstrap& match)
{
    Vec2 sum{0, 0};
    for (const auto& [number, position] : match.OpeningPlaces())
        if (number != 0) sum += match.manualTablePhysics->WorldToSourcePixel(position);
    return sum / float(match.OpeningPlaces().size() - 1);
}

TEST(TableLayout, SavedStartPointsMoveTheNextRack)
{
    OpenMatch open(13);
    GameRebuildBootstrap& match = *open.match;
    ManualTablePhysics& table = *match.manualTablePhysics;
    const Vec2 cue = match.CueBallStart(), rack = MiddleOfRack(match);
    table.cueBallStartPoint += Vec2(-30, 50);
    table.rackStartPoint += Vec2(0, 60);
    ASSERT_TRUE(table.SaveLayout());
    table.cueBallStartPoint += Vec2(5, 0);
    ASSERT_TRUE(table.SaveLayout()) << "over the old file";
    EXPECT_EQ(Files::List("TablePhysicsLayouts/Level_13"), std::vector<std::string>{"TablePhysicsLayout.json"});

    table.cueBallStartPoint = table.rackStartPoint = {0, 0};
    table.LoadLayout();
    match.InitializeOpeningRack();
    const Vec2 moved = table.WorldToSourcePixel(match.CueBallStart()) - table.WorldToSourcePixel(cue);
    EXPECT_NEAR(moved.x, -25, 0.01f);
    EXPECT_NEAR(moved.y, 50, 0.01f);
    EXPECT_NEAR(MiddleOfRack(match).y - rack.y, 60, 15);
    match.InitializeOpeningRack("shared");
    EXPECT_EQ(match.CueBallStart(), cue) << "two devices must agree";
}

TEST(TableLayout, WhatIsDamagedOrOffTheTableIsPassedOver)
{
    OpenMatch open(3);
    ManualTablePhysics& table = *open.match->manualTablePhysics;
    const Vec2 printed = table.cueBallStartPoint;
    PhysicsLayoutFile file;
    file.allPoolBreakPixelsSetV152 = true;
    file.allPoolCueXv152 = 1300;
    for (const std::string& text : {std::string("{\"elements\": [tru"), engine::ToJson(file)}) {
        Files::Write(PhysicsLayoutFile::PathOf(3), text);
        table.cueBallStartPoint = {1, 1};
        table.LoadLayout();
        EXPECT_EQ(table.cueBallStartPoint, printed) << text;
    }
}
