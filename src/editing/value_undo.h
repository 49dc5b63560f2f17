#pragma once

#include "engine/input/input.h"

#include <deque>
#include <utility>

// Settings that an author turns by hand. Each change can be taken back by Ctrl+Z, once the mouse has let go, and
// brought back by Ctrl+Y.
template <class Settings>
class ValueUndo {
public:
    explicit ValueUndo(const Settings& now) : last(now), saved(now) {}

    void Follow(Settings& now) // in each frame
    {
        using engine::Input;
        if (Input::CtrlIsHeld() && !Input::SomebodyTypes()) {
            if (Input::WentDown(engine::Key::Z)) GoBack(now, undo, redo);
            if (Input::WentDown(engine::Key::Y)) GoBack(now, redo, undo);
        }
        if (now == last || Input::PointerIsHeld()) return;
        undo.push_back(std::exchange(last, now));
        if (undo.size() > Steps) undo.pop_front();
        redo.clear();
    }
    bool IsSaved(const Settings& now) const { return now == saved; }
    void NoteSaved(const Settings& now) { saved = now; }

private:
    static constexpr size_t Steps = 40;
    void GoBack(Settings& now, std::deque<Settings>& from, std::deque<Settings>& to)
    {
        if (from.empty()) return;
        to.push_back(now);
        now = last = from.back();
        from.pop_back();
    }

    Settings last, saved;
    std::deque<Settings> undo, redo;
};
