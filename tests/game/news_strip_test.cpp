// What a player is told at the screen's edge lies over nothing that he wants to press or read.
#include "engine/running_engine.h"

#include "engine/graphics/screen.h"
#include "engine/ui/painter.h"
#include "kit/button.h"
#include "kit/layers.h"
#include "kit/news_strip.h"
#include "kit/window.h"

using engine::Rect;

namespace {

bool Overlap(const Rect& a, const Rect& b)
{
    return a.x < b.Right() && b.x < a.Right() && a.y < b.Top() && b.y < a.Top();
}

class NewsStripTest : public RunningEngine {
protected:
    Rect PlaceOfNews()
    {
        engine->Step(30); // it looks about now and then
        const Rect place = kit::NewsStrip::Place();
        EXPECT_GT(place.w, 0);
        EXPECT_GE(std::min(place.x, place.y), 0);
        EXPECT_LE(place.Right(), engine::Screen::Width());
        EXPECT_LE(place.Top(), engine::Screen::Height());
        return place;
    }
};

} // namespace

TEST_F(NewsStripTest, MakesRoomForKeysAndWordsAsSoonAsTheyAreSeen)
{
    const auto page = kit::NewScreen("PAGE", kit::layer::Home);
    const auto key = ui::Build(page, {"KEY", kit::Button("Buy", [] {}), ui::Centre{0, -350, 1200, 60}});
    const auto name = ui::Build(page, {"NAME", ui::Label{"Ann and her friends", 30}, ui::Centre{0, 365, 200, 40}});
    const auto window = kit::NewScreen("WINDOW", kit::layer::Profile);
    kit::BuildWindow(window, {.title = "HELP", .place = {0, 0, 300, 300}});
    kit::NewsStrip::Stand(page, [] { return std::string("Your tournament match is waiting."); });
    const Rect overWindow = PlaceOfNews();
    EXPECT_TRUE(Overlap(overWindow, ui::ScreenBox(*key))) << "nobody presses it now";

    engine::Destroy(window);
    const Rect overPage = PlaceOfNews();
    EXPECT_FALSE(Overlap(overPage, ui::ScreenBox(*key)));
    EXPECT_FALSE(Overlap(overPage, ui::ScreenBox(*name)));

    engine::Destroy(key);
    const Rect again = PlaceOfNews();
    EXPECT_EQ(again.x, overWindow.x) << "its usual place is free";
    EXPECT_EQ(again.y, overWindow.y);
}

TEST_F(NewsStripTest, HidesAWordRatherThanAKeyWhereNothingIsFree)
{
    const auto page = kit::NewScreen("PAGE", kit::layer::Home);
    const auto key = ui::Build(page, {"KEY", kit::Button("Save", [] {}), ui::Centre{0, -350, 1200, 60}});
    ui::Build(page, {"SCORE", ui::Label{"0 - 0", 30}, ui::Centre{0, 365, 200, 40}});
    kit::NewsStrip::Stand(page, [] {
        return std::string("Your opponent has left the match. You win when this turn ends, at the latest.");
    });
    EXPECT_FALSE(Overlap(PlaceOfNews(), ui::ScreenBox(*key)));
}

TEST_F(NewsStripTest, LiesAboveAWindowThatOpensLater)
{
    const auto page = kit::NewScreen("PAGE", kit::layer::Home);
    kit::NewsStrip::Stand(page, [] { return std::string("Your tournament match is waiting."); });
    PlaceOfNews();
    kit::NewScreen("SHOP", kit::layer::Shop);
    PlaceOfNews();
    EXPECT_EQ(ui::Canvas::Overlays().back()->Owner().Name(), "NEWS");
}
