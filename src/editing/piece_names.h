#pragma once

#include "editing/layout_editing.h"

// An element as lists show it: by its object's name and, since many texts are called alike, by its words.
LayoutElement NamedElement(const Ref<Object>& object, std::string key);
