// A frame sees every finger in one phase, and no tap is too short to be seen.
#include "engine/input/input.h"

#include "engine/graphics/screen.h"
#include "engine/input/window_events.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <cstring>

namespace {

using namespace engine;

// Feeds touches, mouse events and keys by hand and looks at what each frame makes of them. Feed,
// or FeedInput for an SDL event, hands something in; the tests look at it after the next
// BeginFrame, which settles one phase for each finger. The state belongs to Input itself and not
// to the fixture, so it outlives a test and has to be emptied before the next one.
class InputTest : public testing::Test {
protected:
    // A cancelled touch is still listed for one frame, and phases that wait for their turn take a
    // frame each, so a single BeginFrame could leave a finger of the test before. Four frames let
    // them run out.
    void SetUp() override
    {
        Input::CancelAll();
        for (int i = 0; i < 4; ++i) Input::BeginFrame();
    }
};

TEST_F(InputTest, ATapWithinOneFrameIsSeenGoingDownAndUp)
{
    // Three events before one frame: the first frame shows Began, the second Ended, the third
    // nothing. The movement between them gets no frame of its own.
    Input::Feed(3, TouchPhase::Began, {10, 10});
    Input::Feed(3, TouchPhase::Moved, {12, 10});
    Input::Feed(3, TouchPhase::Ended, {12, 11});
    Input::BeginFrame();
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Began);
    // However much of the movement the first frame already counts, the finger still came from
    // where it landed, not from (12, 10).
    EXPECT_EQ(Input::Touches()[0].CameFrom(), Vec2(10, 10));
    EXPECT_TRUE(Input::PointerWentDown());
    Input::BeginFrame();
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Ended);
    EXPECT_TRUE(Input::PointerWentUp());
    EXPECT_FALSE(Input::PointerIsHeld());
    Input::BeginFrame();
    EXPECT_TRUE(Input::Touches().empty());
    // The pointer keeps its last place after the finger has gone.
    EXPECT_EQ(Input::PointerPosition(), Vec2(12, 11));
}

TEST_F(InputTest, MovementsAddUpAndAQuickSecondTapIsATouchOfItsOwn)
{
    Input::Feed(1, TouchPhase::Began, {0, 0});
    Input::BeginFrame();
    // From 0 to 5 to 9 within one frame: delta is the whole way since the last frame, 9, and not
    // the last step of 4.
    Input::Feed(1, TouchPhase::Moved, {5, 0});
    Input::Feed(1, TouchPhase::Moved, {9, 0});
    Input::BeginFrame();
    EXPECT_EQ(Input::FindTouch(1)->phase, TouchPhase::Moved);
    EXPECT_EQ(Input::FindTouch(1)->delta, Vec2(9, 0));
    Input::BeginFrame();
    EXPECT_EQ(Input::FindTouch(1)->phase, TouchPhase::Stationary);
    // The same id ends and begins again before a frame. Began has to wait a frame, or the end of
    // the first touch would be lost and the two would look like one that jumped to 50.
    Input::Feed(1, TouchPhase::Ended, {9, 0});
    Input::Feed(1, TouchPhase::Began, {50, 0});
    Input::BeginFrame();
    EXPECT_EQ(Input::FindTouch(1)->phase, TouchPhase::Ended);
    Input::BeginFrame();
    EXPECT_EQ(Input::FindTouch(1)->phase, TouchPhase::Began);
    EXPECT_EQ(Input::FindTouch(1)->position, Vec2(50, 0));
}

TEST_F(InputTest, TheFirstFingerIsThePointerAndACallCancelsAll)
{
    Input::Feed(1, TouchPhase::Began, {1, 1});
    Input::BeginFrame();
    Input::Feed(2, TouchPhase::Began, {7, 7});
    Input::BeginFrame();
    EXPECT_EQ(Input::PointerPosition(), Vec2(1, 1));
    // Cancelling doesn't empty the list at once: both fingers are shown as Cancelled for one
    // frame, so that whoever follows them can let go.
    Input::CancelAll();
    Input::BeginFrame();
    ASSERT_EQ(Input::Touches().size(), 2u);
    for (const Touch& touch : Input::Touches()) EXPECT_EQ(touch.phase, TouchPhase::Cancelled);
    Input::BeginFrame();
    EXPECT_TRUE(Input::Touches().empty());
}

// Of a window with half as many units as the screen has pixels; its upper edge is 0.
TEST_F(InputTest, MouseAndFingerTouchWhereTheyPoint)
{
    const float width = float(Screen::Width()), height = float(Screen::Height());
    // Takes the event by value, so the caller's copy can be sent again with another type.
    const auto happens = [&](SDL_Event event, Uint32 type) {
        event.type = type;
        FeedInput(event, {width / 2, height / 2});
        Input::BeginFrame();
    };
    SDL_Event mouse{}, finger{};
    mouse.button.button = SDL_BUTTON_LEFT;
    mouse.button.x = 100;
    mouse.button.y = 30;
    happens(mouse, SDL_MOUSEBUTTONDOWN);
    EXPECT_TRUE(Input::PointerWentDown());
    // Two pixels to a unit: 100 becomes 200, and 30 from the top becomes 60, which is height - 60
    // when counted from below.
    EXPECT_EQ(Input::PointerPosition(), Vec2(200, height - 60));
    happens(mouse, SDL_MOUSEBUTTONUP);
    EXPECT_TRUE(Input::PointerWentUp());
    // SDL gives fingers as fractions of the window with y downwards, so 1 is the lower edge and
    // becomes 0. Finger 4 is found under 5, one more than SDL's number.
    finger.tfinger.fingerId = 4;
    finger.tfinger.x = 0.25f;
    finger.tfinger.y = 1;
    happens(finger, SDL_FINGERDOWN);
    EXPECT_EQ(Input::FindTouch(5)->position, Vec2(width / 4, 0));
    happens(finger, SDL_FINGERUP);
    EXPECT_EQ(Input::FindTouch(5)->phase, TouchPhase::Ended);
}

// An Arabic keyboard writes its letter all the same. The syllable that somebody was still composing must not get lost.
TEST_F(InputTest, WithCtrlAKeyOfAnotherScriptIsAnOrderAndWritesNothing)
{
    SDL_Event key{}, text{};
    key.type = SDL_KEYDOWN;
    // The place on the keyboard is that of S while the letter is an Arabic one, so the order has
    // to be told by the scancode.
    key.key.keysym = {SDL_SCANCODE_S, 0x633, KMOD_LCTRL, 0};
    FeedInput(key, {1, 1});
    text.type = SDL_TEXTINPUT;
    for (const char* written : {"س", "녕"}) {
        std::strcpy(text.text.text, written);
        FeedInput(text, {1, 1});
    }
    Input::BeginFrame();
    EXPECT_TRUE(Input::WentDown(Key::S));
    EXPECT_EQ(Input::TypedText(), "녕");
}

TEST_F(InputTest, OnePressOfBackClosesOneScreen)
{
    int below = 0, above = 0;
    Input::OpenScreen(&below);
    Input::OpenScreen(&above);
    Input::Feed(Key::Escape);
    Input::BeginFrame();
    // Asking from below takes nothing away: the press is still there for the upper screen. Once
    // taken it is used up, even if the upper screen closes within the same frame.
    EXPECT_FALSE(Input::TakeBack(&below));
    EXPECT_TRUE(Input::TakeBack(&above));
    Input::CloseScreen(&above);
    EXPECT_FALSE(Input::TakeBack(&below));
    Input::Feed(Key::Escape);
    Input::BeginFrame();
    EXPECT_TRUE(Input::TakeBack(&below));
    // The screens are known by the addresses of local variables, which must not stay registered
    // after the test.
    Input::CloseScreen(&below);
}

} // namespace
