// The controls of the authors' windows, worked by finger, wheel and keyboard.
#include "engine/gui/controls.h"

#include "engine/running_engine.h"

namespace {

using namespace engine;

class Tool final : public Component {
public:
    void OnGui() override
    {
        gui::Rows rows(window);
        pressed += rows.Button("Press");
        rows.Toggle("Locked", locked);
        rows.Slider("Width", width, 0, 10);
        rows.Number("Number", number, 0.5f);
        rows.Field("Name", name);
        for (int i = 0; i < 12; ++i) rows.Button("Row");
    }
    gui::Window window{"Tool", {0, 0, 600, 500}};
    int pressed = 0;
    bool locked = false;
    float width = 0, number = 1;
    std::string name = "a";
};

// Places are counted on the windows' page of 1080 lines.
class ControlsTest : public RunningEngine {
protected:
    void SetUp() override
    {
        RunningEngine::SetUp();
        Screen::SetLines(1080);
        engine->Step();
        tool = Object::Create("Tool")->Add<Tool>();
        engine->Step(3);
    }
    // The middle of a row, at a share of its width.
    static Vec2 Row(int row, float share = 0.5f) { return {14 + 572 * share, 50 + 44 * float(row) + 19}; }
    void TapRow(int row, float share = 0.5f) { Tap(Row(row, share).x, Row(row, share).y); }

    Ref<Tool> tool;
};

TEST_F(ControlsTest, EachChangesItsValue)
{
    TapRow(0);
    EXPECT_EQ(tool->pressed, 1);
    TapRow(1);
    EXPECT_TRUE(tool->locked);

    // A finger that went down on the slider keeps it, wherever it goes.
    Press(0, Row(2, 0.6f).x, Row(2).y);
    engine->Step(2);
    EXPECT_NEAR(tool->width, 4.6f, 0.5f);
    Move(0, 1200, 900);
    engine->Step(2);
    Release(0, 1200, 900);
    engine->Step(2);
    EXPECT_EQ(tool->width, 10);

    ASSERT_TRUE(ScriptPlayer(*engine, "hover 450 200\nwheel 2\n").Run());
    EXPECT_EQ(tool->number, 2);
    TapRow(3, 0.8f);
    ASSERT_TRUE(ScriptPlayer(*engine, "key Backspace\ntype \"-1.5\"\nkey Enter\n").Run());
    EXPECT_EQ(tool->number, -1.5f);
    TapRow(4, 0.8f);
    ASSERT_TRUE(ScriptPlayer(*engine, "type \"bc\"\n").Run());
    EXPECT_TRUE(Input::SomebodyTypes()); // keys are letters now
    TapRow(1);                           // elsewhere: the typing ends
    EXPECT_EQ(tool->name, "abc");
    engine->Step(2);
    EXPECT_FALSE(Input::SomebodyTypes());
}

TEST_F(ControlsTest, AWindowScrollsAndIsDraggedAndKeepsTouchesFromWhatLiesBelow)
{
    int clicks = 0;
    ui::Build(Canvas(), {"Below", ui::Press{"", "", [&] { ++clicks; }}, ui::Fill{}});
    ASSERT_TRUE(ScriptPlayer(*engine, "hover 300 300\nwheel -1\n").Run());
    EXPECT_GT(tool->window.scrolled, 30);
    ASSERT_TRUE(ScriptPlayer(*engine, "wheel -50\n").Run());
    Tap(300, 52); // the first button is out of the view, although it would lie there
    EXPECT_EQ(tool->pressed, 0);

    ASSERT_TRUE(ScriptPlayer(*engine, "drag 200 20 700 320 0.2\n").Run());
    EXPECT_EQ(tool->window.place.x, 500);
    EXPECT_EQ(tool->window.place.y, 300);
    EXPECT_EQ(clicks, 0);
    Tap(100, 100);
    EXPECT_EQ(clicks, 1);
}

} // namespace
