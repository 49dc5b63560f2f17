#pragma once

#include "engine/core/math.h"

#include <span>
#include <string>

namespace engine {

enum class TouchPhase : uint8_t { Began, Moved, Stationary, Ended, Cancelled };

struct Touch {
    int id = 0;
    TouchPhase phase = TouchPhase::Began;
    Vec2 position{0, 0}; // pixels from the lower left
    Vec2 delta{0, 0};
    float pressure = 1, radius = 0;
};

enum class Key : uint8_t { Escape, Enter, Backspace, Left, Right, Up, Down, Tab, Space, Count };

// One consistent picture of all fingers for the whole frame. A touch shows at least two frames, began and ended;
// a cancelled one is told apart from an ended one. On a desktop the mouse acts as finger 0.
class Input {
public:
    static std::span<const Touch> Touches();
    static const Touch* FindTouch(int id);

    // The first finger down. After a release it stays where it was.
    static Vec2 PointerPosition();
    static bool PointerWentDown();
    static bool PointerIsHeld();
    static bool PointerWentUp();

    // For players at a desk: the mouse, whether a button is down or not, and the Shift key.
    static Vec2 MousePosition();
    static bool ShiftIsHeld();

    static bool WentDown(Key key);
    static const std::string& TypedText(); // of this frame, UTF-8
    // Escape and the phone's back key: one press, one screen. The last opened screen takes it.
    static bool TakeBack(const void* screen);
    static void OpenScreen(const void* screen);
    static void CloseScreen(const void* screen);

    // For the platform, scripts and tests: what happens to a finger from the next frame on.
    static void Feed(int id, TouchPhase phase, Vec2 position);
    static void Feed(Key key);
    static void FeedMouse(Vec2 position);
    static void FeedShift(bool held);
    static void FeedText(std::string_view text);
    static void BeginFrame();
    static void CancelAll(); // focus loss, a call
};

// The phone's keyboard, polled. "Done" does not send.
class TouchKeyboard {
public:
    struct Options {
        std::string text, placeholder;
        bool multiline = false, correction = true, digits = false;
        int limit = 0;
    };
    static bool IsSupported();
    static void Open(const Options& options);
    static const std::string& Text();
    static void SetText(std::string_view text);
    enum class Status : uint8_t { Closed, Visible, Done, Cancelled, LostFocus };
    static Status State();
    static void Close();
};

} // namespace engine
