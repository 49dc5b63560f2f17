#include "shop/remote_art.h"
#include "shop/remote_sheets.h"

#include <gtest/gtest.h>

TEST(RemoteArt, ASheetsFramesAreReadAllOrNone)
{
    const struct {
        const char* text;
        size_t frames;
    } cases[] = {{"0,0,0,64,64,64,64,0,0;0,64,0,64,64,64,64,0,0;", 2},
                 {" 0 , +1,2,3,4,5,6,-7,8", 1},
                 {"0,0,0,64,64,64,64,0,0;0,64,0,64,64,64,64,0", 0},
                 {"0,0,0,64,64,64,64,0,0,9", 0},
                 {"0,0,0,x,64,64,64,0,0", 0},
                 {"0,0,0,99999999999,64,64,64,0,0", 0},
                 {"", 0}};
    for (const auto& [text, frames] : cases) EXPECT_EQ(ParseAtlasFramesV114(text).size(), frames) << text;
}

TEST(RemoteArt, AFrameGetsItsMarginsBack)
{
    const auto sheet = engine::Texture::Create(10, 10, {9, 9, 9, 255});
    sheet->Edit()[size_t((10 - 1 - 2) * 10 + 3)] = {200, 0, 0, 255}; // the frame's upper left pixel
    const auto frame = CutFromSheet(sheet, {0, 3, 2, 4, 5, 8, 9, 1, 2});
    ASSERT_TRUE(frame);
    const engine::Texture& whole = *frame->Picture();
    EXPECT_EQ(engine::Vec2(whole.Width(), whole.Height()), engine::Vec2(8, 9));
    EXPECT_EQ(whole.At(1, 9 - 1 - 2).r, 200);
    EXPECT_EQ(whole.At(0, 6).a, 0);
    EXPECT_EQ(whole.At(4, 2).a, 255);
    EXPECT_EQ(whole.At(4, 1).a, 0);
    EXPECT_FALSE(CutFromSheet(sheet, {0, 7, 2, 4, 5, 4, 5, 0, 0})) << "one pixel beyond the sheet";
    EXPECT_FALSE(CutFromSheet(sheet, {0, 2147483647, 0, 2147483647, 1, 1, 1, 0, 0}));
}

TEST(RemoteArt, MovesForwardAndBack)
{
    PoolRemoteCueAssets::Animation animation;
    for (int i = 0; i < 4; ++i) animation.frames.push_back(engine::Sprite::Create(engine::Texture::Create(1, 1)));
    animation.fps = 1;
    animation.yoyo = true;
    std::string seen;
    for (int t = 0; t < 8; ++t)
        for (size_t i = 0; i < 4; ++i)
            if (animation.At(t) == animation.frames[i]) seen += std::to_string(i);
    EXPECT_EQ(seen, "01232101");
}
