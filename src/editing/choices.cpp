/*
 * Draws a table of choices in a window and applies what is pressed. Open creates an object whose
 * View draws the rows from OnGui, reading and changing the Choices it was given. Rows, cards,
 * Choose and the button for all go through Set, which calls a choice's own function when its value
 * changes. The values live in Choices, so closing the window loses none of them.
 */
#include "editing/choices.h"

#include "engine/core/object.h"
#include "languages/arabic_shaping.h"

#include <algorithm>

using gui::Rect;
namespace tone = gui::tone;

namespace {

constexpr float RowHeight = 54, Segment = 34, SegmentsWidth = 252, CardHeight = 118, CardGap = 8;
constexpr int InFront = -100000, CardsInARow = 3;

// The two lines end 47 below the top, which fits both a plain row of 54 and the 48 above cards.
void Caption(const Rect& row, const Choice& choice, bool isOffered)
{
    const Rect line{row.x, row.y + 4, row.w, 24}, below{row.x, row.y + 27, row.w, 20};
    gui::PlainLabel(line, choice.text, 19, -1, isOffered ? tone::Words : tone::Faint);
    gui::PlainLabel(below, ArabicGuiV579::Fix(choice.arabic), 15, -1, tone::Faint);
}

} // namespace

class Choices::View final : public engine::Component {
public:
    // Holds a reference, so the Choices must outlive the window. Looks and Measure do, being
    // static.
    explicit View(Choices& choices) : choices(choices), window{choices.title, choices.place} {}

    void OnGui() override
    {
        gui::SetDepth(InFront);
        gui::Rows rows(window);
        rows.Text(choices.help, 17);
        for (Choice& choice : choices.all)
            if (choice.isHere()) choice.draw ? Cards(rows, choice) : Line(rows, choice);
        for (const Opener& opener : choices.openers)
            if (opener.isHere() && rows.Button("Open: " + opener.text)) opener.open();
        const bool allAsToday = rows.Button(&choices == &Looks() ? "All as today" : "All off");
        if (!choices.foot.empty()) rows.Text(choices.foot, 16);
        // Reaches choices whose rows aren't shown now as well. Those already at 0 are passed over
        // by Set.
        if (allAsToday)
            for (Choice& choice : choices.all) Set(choice, 0);
        if (window.isClosed) engine::Destroy(engine::Ref<engine::Object>(&Owner()));
    }

private:
    void Line(gui::Rows& rows, Choice& choice)
    {
        const Rect row = rows.Next(RowHeight);
        Caption(row, choice, choice.needs.empty());
        gui::Fill({row.x, row.Top() + 2, row.w, 1}, tone::Line);
        const Rect values{row.Right() - SegmentsWidth, row.y + (RowHeight - Segment) / 2, SegmentsWidth, Segment};
        // Returns before the segments are drawn, so a row that still needs another option can't be
        // changed here.
        if (!choice.needs.empty()) return gui::PlainLabel(values, "with " + choice.needs, 17, 1, tone::Faint);
        // Segments changes this copy. Given choice.chosen itself, Set would find the value already
        // there and never call the choice's function.
        int wanted = choice.chosen;
        if (gui::Segments(values, choice.values, wanted)) {
            Set(choice, wanted);
            justChosen = &choice;
        }
        if (!choice.show || choice.chosen == 0) return;
        const Rect below = rows.Next(choice.showHeight);
        choice.show(below, choice.chosen);
        // The press comes in an earlier event than the drawing. Scrolling waits for the next
        // repaint, when the row below has its place, and happens once for each choosing.
        if (justChosen != &choice || gui::Current() != gui::Event::Repaint) return;
        rows.Reveal(below);
        justChosen = nullptr;
    }

    void Cards(gui::Rows& rows, Choice& choice)
    {
        Caption(rows.Next(RowHeight - 6), choice, true);
        Rect row;
        // Counts the offered values only, so one left out leaves no hole among the cards.
        int shown = 0;
        for (int value = 0; value < int(choice.values.size()); ++value) {
            if (!choice.isOffered(value)) continue;
            if (shown % CardsInARow == 0) row = rows.Next(CardHeight);
            // A card with its gap: a row of 472 gives 480 / 3 = 160, so the cards are 152 wide and
            // the last one ends at the row's edge.
            const float width = (row.w + CardGap) / CardsInARow;
            const Rect card{row.x + width * float(shown++ % CardsInARow), row.y, width - CardGap, CardHeight};
            const bool isChosen = value == choice.chosen;
            gui::Rounded(card, isChosen ? tone::Accent : tone::Line, 8);
            const Rect inside{card.x + 1, card.y + 1, card.w - 2, card.h - 2};
            gui::Rounded(inside, isChosen ? tone::Chosen : gui::Hovers(card) ? tone::Raised : tone::Field, 7);
            choice.draw({card.x + card.w / 2 - 34, card.y + 10, 68, 68}, value);
            engine::TextStyle style;
            style.size = 18;
            style.row = 1;
            style.color = tone::Words;
            // The button covers the card down to 8 above its edge, so a press on the picture
            // counts too. The index is the value's own, not its place among the shown cards.
            if (gui::Button({card.x, card.y, card.w, card.h - 8}, choice.values[size_t(value)], style))
                Set(choice, value);
        }
    }

    Choices& choices;
    gui::Window window;
    const Choice* justChosen = nullptr;
};

void Choices::Set(Choice& choice, int value)
{
    if (choice.chosen == value) return;
    // Stored before the call, so that a function that asks Chosen hears the new value.
    choice.chosen = value;
    choice.set(value);
}

int Choices::Chosen(std::string_view text) const
{
    const auto found = std::find_if(all.begin(), all.end(), [&](const Choice& choice) { return choice.text == text; });
    // 0 is also the first value, so an unknown name reads as today's game.
    return found == all.end() ? 0 : found->chosen;
}

void Choices::Choose(std::string_view text, int value)
{
    for (Choice& choice : all)
        if (choice.text == text) Set(choice, value);
}

// Each call makes another window. The caller can keep the reference to know whether one is open.
engine::Ref<engine::Component> Choices::Open()
{
    const auto object = engine::Object::Create(title);
    object->KeepAcrossLoads();
    return object->Add<View>(*this);
}

Choices& Choices::Looks()
{
    static Choices looks("Looks", "The first is today's. A choice lasts until the game ends.", {-512, 16, 496, 0});
    return looks;
}

Choices& Choices::Measure()
{
    static Choices measure("Measure", "Each starts by itself, since they disturb one another.", {30, 330, 496, 0});
    return measure;
}
