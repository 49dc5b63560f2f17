#include "engine/storage/files.h"
#include "game/touch_player.h"
#include "match/hud/top_row_report.h"

#include <gmock/gmock.h>

TEST(TopRowReport, OnlyItsLastFewReportsAreKept)
{
    OpenMatch open(4);
    const std::string folder = "VRX_DIAGNOSTICS/";
    for (const char* day : {"01", "02", "03", "04", "05", "06", "07"})
        engine::Files::Write(folder + "TOP_HUD_ICON_LAYOUT_V2_202001" + day + "_120000.txt", "old");
    engine::Files::Write(folder + "OTHER.txt", "of somebody else");
    open.engine->Step(90);

    const auto files = engine::Files::List(folder);
    ASSERT_EQ(files.size(), size_t(VRXTopHudIconLayoutV2::KeptReports + 1));
    EXPECT_EQ(files.front(), "OTHER.txt");
    const std::string newest = engine::Files::Read(folder + files.back()).value_or("");
    EXPECT_THAT(newest, testing::HasSubstr("PLAYER_CUP=KEPT"));
    EXPECT_THAT(newest, testing::HasSubstr("OPPONENT_CUP=KEPT"));
}
