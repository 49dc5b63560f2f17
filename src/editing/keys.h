#pragma once

#include "engine/core/component.h"
#include "engine/input/input.h"

#include <functional>
#include <string>
#include <vector>

// One thing that an author's function key opens. Pressed again, the key closes it.
struct AuthorKey {
    engine::Key key;
    bool shift = false;
    std::string name;             // for the log, and for the one who is refused
    std::function<bool()> isHere; // whether the screen that it edits is open
    // Makes it, on an object of its own or another's; destroying the component closes it.
    std::function<engine::Ref<engine::Component>()> open;
    int front = 0;                         // of two screens that are open, the one in front has the higher number
    engine::Key also = engine::Key::Count; // a letter that does the same
    bool isEditor = true;                  // there is one editor at a time; windows such as F12 open beside it
};

// The table of keys. Rooms add their rows when their doors open; with --author one component listens.
class AuthorKeys {
public:
    static void Add(AuthorKey key);
    static const std::vector<AuthorKey>& All();
    static void Listen(); // a start-up hook

    static bool IsEditorOpen();
    static bool SaveWork();                         // false: it couldn't, and has said so
    static void CloseEditor();                      // unless it can't save
    static void Press(engine::Key key, bool shift); // as from the keyboard
};

// Where an author may stand.
bool IsAtMatch();
bool IsAtHome();
