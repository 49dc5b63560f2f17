#pragma once

#include "kit/looks.h"
#include "kit/sheet.h"

namespace kit {

// How a field to write in looks. What is written there is read from the object's `ui::InputField`.
struct FieldLook {
    ui::Content hint; // until something is written
    ui::Content text = Words("", 36, engine::Anchor::MiddleLeft);
    ui::Fill inside{18, 2, 18, 2};
    int limit = 0; // of letters; 0: none
    Look ground = looks::Board;
};
// In a screen's list: {"NAME", kit::Field({.hint = kit::Words("Your name", 30)}), ui::Centre{0, 0, 400, 60}}
ui::Made Field(FieldLook look);

} // namespace kit
