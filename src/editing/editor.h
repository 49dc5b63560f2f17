#pragma once

#include "engine/core/component.h"

// What all editors have in common. While one is open, Ctrl+S saves, Tab hides its panels and brings them back, and
// Escape closes it.
class Editor : public engine::Component {
public:
    virtual void Save() {}
    virtual bool ClosesPart() { return false; } // Escape closes a menu of its own first
    bool panelsHidden = false;
};
