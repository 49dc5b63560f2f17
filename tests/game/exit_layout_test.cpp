// Where authors have put the leave-match popup.
#include "engine/running_engine.h"
#include "match/panels/exit_layout.h"

class ExitLayout : public RunningEngine {
protected:
    static void Save(const std::string& text) { engine::Files::Write(ExitPopupLayoutFile::SavedAt, text); }
};

TEST_F(ExitLayout, StaysOnTheScreenWhateverWasSaved)
{
    constexpr engine::Vec2 Screen{1920, 1080};
    const engine::Rect usual = ExitPopupLayoutFile::ForScreen(1080).PopupOn(Screen);
    EXPECT_NEAR(usual.x, 193, 0.01f);
    EXPECT_NEAR(usual.h, 750, 0.2f);

    Save(R"({"popupOffsetX":1e6,"popupOffsetY":-1e6,"popupScaleX":-3,"popupScaleY":50,"dimOpacity":1,
             "elements":[{"id":"TITLE","x":2,"y":-1,"width":0,"height":9,"fontSize":30,"opacity":7},{"id":"other"}]})");
    const auto layout = ExitPopupLayoutFile::ForScreen(1080);
    const engine::Rect popup = layout.PopupOn(Screen);
    EXPECT_NEAR(popup.x + popup.w, 1912, 0.01f);
    EXPECT_EQ(popup.y, 8);
    EXPECT_FLOAT_EQ(layout.dimOpacity, 0.95f);
    const engine::Rect title = layout.PlaceOf("title", popup.Size());
    EXPECT_EQ(title.w, 8);
    EXPECT_NEAR(title.x + title.w, popup.w - 5, 0.01f);
    EXPECT_NEAR(title.h, popup.h - 10, 0.01f);
    EXPECT_EQ(layout.Element("title").opacity, 1);
    EXPECT_EQ(layout.elements.size(), 6u);

    Save("{ half");
    EXPECT_EQ(ExitPopupLayoutFile::ForScreen(1080).PopupOn(Screen), usual);
}
