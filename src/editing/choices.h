#pragma once

#include "engine/gui/controls.h"

#include <functional>
#include <string>
#include <vector>

// A row of a table of choices: what it is called, its values, where it shows, and what it sets. The first value is
// always today's game, and a choice lasts until the game ends.
struct Choice {
    std::string text, arabic;
    std::vector<std::string> values{"Off", "On"};
    std::function<bool()> isHere = [] { return true; };
    std::function<void(int)> set = [](int) {};
    std::function<bool(int)> isOffered = [](int) { return true; }; // single values, where not all are
    // Draws a value; the values are cards then, three side by side.
    std::function<void(const gui::Rect&, int)> draw;
    // Below the row, while another value than the first is chosen.
    std::function<void(const gui::Rect&, int)> show;
    float showHeight = 60;
    std::string needs; // another option, while it isn't given: the row is grey and names it
    int chosen = 0;
};

class Choices {
public:
    Choices(std::string title, std::string help, const gui::Rect& place)
        : title(std::move(title)), help(std::move(help)), place(place)
    {
    }
    void Add(Choice choice) { all.push_back(std::move(choice)); }
    // Below the choices: what opens at a press.
    void AddOpener(std::string text, std::function<bool()> isHere, std::function<void()> open)
    {
        openers.push_back({std::move(text), std::move(isHere), std::move(open)});
    }
    int Chosen(std::string_view text) const; // 0 when there is no such choice
    void Choose(std::string_view text, int value);
    engine::Ref<engine::Component> Open(); // its window

    std::string foot;

    static Choices& Looks();   // F12: what no platform ever shows
    static Choices& Measure(); // F7: measurements, each of which starts by itself

private:
    class View;
    static void Set(Choice& choice, int value);
    std::string title, help;
    gui::Rect place;
    std::vector<Choice> all;
    struct Opener {
        std::string text;
        std::function<bool()> isHere;
        std::function<void()> open;
    };
    std::vector<Opener> openers;
};
