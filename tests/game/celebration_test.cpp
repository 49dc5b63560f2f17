#include "GameRebuild/cosmetics/celebration_player.h"
#include "game/touch_player.h"
#include "shop/shop_catalog.h"

#include <gtest/gtest.h>

// A film, and an effect that the game draws: a table that stayed dark would be dark for the rest of the match.
TEST(Celebrations, PlayToTheirEndAndLeaveNothing)
{
    OpenMatch open(1);
    for (const char* id : {"vrx_fx_black_fire_attack_3d_v2", "vrx_fx_star_confetti_v1"}) {
        const auto show = CelebrationPlayer::Play(*VantrelGlobalShopCatalog::Find(id));
        ASSERT_TRUE(show) << id;
        open.engine->Step(60);
        EXPECT_TRUE(show) << id << " ends at once";
        for (int frame = 0; frame < 7 * 60 && show; ++frame) open.engine->Step();
        EXPECT_FALSE(show) << id;
        EXPECT_FALSE(engine::FindObject("CELEBRATION EFFECT CANVAS V109 GAME BOUNDS")) << id;
    }
}
