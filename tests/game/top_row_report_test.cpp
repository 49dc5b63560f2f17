#include "engine/storage/files.h"
#include "game/touch_player.h"
#include "match/hud/top_row_report.h"

#include <gmock/gmock.h>

namespace {

std::string Newest()
{
    const std::string folder = "VRX_DIAGNOSTICS/";
    return engine::Files::Read(folder + engine::Files::List(folder).back()).value_or("");
}

} // namespace

TEST(TopRowReport, TheFirstTableTellsOfItsKeysToo)
{
    using testing::HasSubstr;
    OpenMatch open(1);
    open.engine->Step(90);
    EXPECT_THAT(Newest(), testing::AllOf(HasSubstr("LEFT_CLUSTER_1="), HasSubstr("LEFT_UTILITIES=KEPT"),
                                         HasSubstr("CHAT=KEPT rect=")));
}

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
    EXPECT_THAT(Newest(), testing::HasSubstr("PLAYER_CUP=KEPT"));
    EXPECT_THAT(Newest(), testing::HasSubstr("OPPONENT_CUP=KEPT"));
    EXPECT_THAT(Newest(), testing::HasSubstr("NON_BASE_GAME="));
}
