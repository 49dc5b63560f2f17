/*
 * Records how elements, the stack, the values and the tab stood before a change, and puts them
 * back. Remember reads the live objects, so it has to run before the change; Keep then adds the
 * step to undo and empties redo. GoBack takes a step from one deque and leaves the state it
 * replaces on the other, so the same code serves both directions. Beside the steps, sinceSave
 * holds the first remembered state of an element, for GoBackToLastSave.
 */
#include "editing/layout_editing.h"

#include "engine/input/input.h"

#include <algorithm>

// What takes an author's work back: step by step, to the last save, or to how it was built.

static constexpr size_t UndoSteps = 40;

void LayoutEditing::Remember()
{
    std::vector<LayoutElement> before{*Selected()};
    if (const auto companion = CompanionOf(*Selected())) before.push_back(*companion);
    Remember(before);
    // Keep drops from the front, so the back is still the step just added.
    undo.back().chosen = Selected()->key;
}

LayoutEditing::Step LayoutEditing::StepNow() const { return {.stack = StackNow(), .values = values, .tab = tab}; }

void LayoutEditing::Keep(Step step)
{
    undo.push_back(std::move(step));
    if (undo.size() > UndoSteps) undo.pop_front();
    redo.clear();
}

void LayoutEditing::Remember(const std::vector<LayoutElement>& before)
{
    Step step = StepNow();
    for (const LayoutElement& element : before) {
        step.states.push_back(AsItIs(element));
        const auto isIt = [&](const State& state) { return state.element.key == element.key; };
        // The first state wins: an element moved from x 0 to 5 and then to 9 stays here at 0,
        // while the steps hold 0 and 5.
        if (std::ranges::none_of(sinceSave, isIt)) sinceSave.push_back(step.states.back());
    }
    Keep(std::move(step));
}

void LayoutEditing::FollowValues()
{
    // Waiting for the release makes one step of a whole drag. StepNow still carries the old
    // values, as they are replaced after Keep.
    if (engine::Input::PointerIsHeld()) return;
    std::string now = Values();
    if (now == values) return;
    Keep(StepNow());
    values = std::move(now);
}

LayoutEditing::State LayoutEditing::AsItIs(const LayoutElement& element) const
{
    return {element, LocalPose::Of(*element.object), LookOf(element)};
}

LayoutEditing::State LayoutEditing::AsBuilt(const LayoutElement& element) const
{
    return {element, Built(element), LookOf(element) ? std::optional(BuiltLook(element)) : std::nullopt};
}

// Elements are known by their keys: a page may have been built anew since.
void LayoutEditing::Restore(const State& state)
{
    LayoutElement element = state.element;
    if (!element.object) {
        const auto known = std::ranges::find(elements, element.key, &LayoutElement::key);
        if (known == elements.end() || !known->object) return;
        element = *known;
    }
    Place(element, state.pose);
    if (state.look) Dress(element, *state.look);
    MarkChanged(element);
}

// The author sees what comes back.
void LayoutEditing::GoBack(std::deque<Step>& from, std::deque<Step>& to)
{
    if (from.empty()) return Say({"There is nothing to take back", "لا شيء للاسترجاع"}, Kind::Refused);
    const Step step = from.back();
    from.pop_back();
    if (tab != step.tab) {
        tab = step.tab;
        TabChanged();
    }
    // Taken before anything is restored: the same elements as they are now make up the step for
    // the way back.
    Step now = StepNow();
    now.chosen = step.chosen;
    for (const State& state : step.states)
        if (state.element.object) now.states.push_back(AsItIs(state.element));
    to.push_back(std::move(now));
    for (const State& state : step.states) Restore(state);
    if (step.stack != StackNow()) GiveStack(step.stack);
    if (step.values != values) GiveValues(step.values);
    // Otherwise FollowValues would take the restored values for a new change, keep a step and
    // empty redo.
    values = Values();
    if (!step.states.empty()) Select(step.chosen);
}

// Its key stands beside others: who pressed it by mistake takes it back like any step.
void LayoutEditing::GoBackToLastSave()
{
    if (!sinceSave.empty() || values != savedValues) {
        Step now = StepNow();
        for (const State& state : sinceSave)
            if (state.element.object) now.states.push_back(AsItIs(state.element));
        Keep(std::move(now));
    }
    for (const State& state : sinceSave) Restore(state);
    if (values != savedValues) GiveValues(savedValues);
    values = Values();
    // Restore has just marked these elements as changed, so the list is emptied after it.
    changed.clear();
    Say({"As last saved; Ctrl Z takes it back", "تم تحميل آخر حفظ"});
}

// Locked ones stay.
void LayoutEditing::ResetAll()
{
    std::vector<LayoutElement> free = elements;
    std::erase_if(free, [this](const LayoutElement& element) {
        return !element.object || IsLocked(element) || LookOf(element).value_or(ElementLook{}).isDeleted;
    });
    // One step for all of them, kept before the first is reset. It carries the old values too, so
    // going back once also undoes ResetValues.
    Remember(free);
    for (const LayoutElement& element : free) {
        ResetMore(element);
        if (const State built = AsBuilt(element); !(AsItIs(element) == built)) Restore(built);
    }
    ResetValues(free);
    values = Values();
    selected = -1;
    Say({"All as built; Ctrl Z takes it back", "تم إرجاع الكل للأصل"});
}
