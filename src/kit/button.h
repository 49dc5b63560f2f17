#pragma once

#include "engine/ui/build.h"
#include "kit/plate.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

// The buttons of all screens. They sound, and sink under the finger.
namespace kit {

using engine::Object;
using engine::Ref;

// What buttons look like: enamel in one of these colours. A chosen one of a row is green, as is what goes ahead; red
// gives something up; dark is what leads away or can't be had yet.
enum class Style : uint8_t { Plain, Go, Danger, Blue, Dark, Gold, Orange };

// In a screen's list: {"RETURN", kit::Button("Return", [=] { GoHome(); }), ui::Centre{0, -250, 360, 96}}. Letters are
// as large as the height allows, unless told.
ui::Made Button(std::string caption, std::function<void()> press, Style style = Style::Plain, float letters = 0);
ui::Made Cross(std::function<void()> close); // the round one in a window's corner

void SetCaption(Object& button, std::string_view caption);
// Of keys that stand side by side: each in one line, all in letters of one size, whichever language has the long word.
void MatchCaptions(const std::vector<Ref<Object>>& row);
void SetStyle(Object& button, Style style);
Look EnamelOf(Style style);                                 // without a shadow, for what is drawn anew in each frame
void SetEnamel(Object& button, const engine::Color& color); // the same enamel in a colour of its own
inline void SetChosen(Object& button, bool chosen) { SetStyle(button, chosen ? Style::Go : Style::Plain); }

// The same, made at once.
Ref<Object> AddKey(Ref<Object> parent, const std::string& name, const std::string& caption, const ui::Centre& place,
                   float letters, std::function<void()> press);

// Plays the click of all buttons, whatever else this one does.
void AddClickSound(Object& button);

// A plate whose picture is drawn upright and laid on its side: its ends keep their shape at any length.
Ref<Object> AddPlate(Ref<Object> parent, const std::string& picture, float w, float h);
// A button on such a plate.
Ref<Object> AddButton(Ref<Object> parent, const std::string& name, const std::string& caption,
                      const std::string& picture, const ui::Centre& place, std::function<void()> click,
                      float letters = 0);

} // namespace kit
