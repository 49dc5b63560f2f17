#pragma once

#include "engine/core/object.h"

// What all editors have in common. While one is open, Ctrl+S saves, Tab hides its panels and brings them back, and
// Escape closes it. What has changed is saved when it closes and when the game ends; one that can't save stays open.
class Editor : public engine::Component {
public:
    virtual bool Save() { return true; } // false: it couldn't, and has said so
    virtual bool HasChanges() const { return false; }
    virtual bool KeepWork() { return !HasChanges() || Save(); }
    virtual bool WorksOn(const engine::Object&) const { return false; } // or on anything in it, with changes
    virtual bool ClosesPart() { return false; }                         // Escape closes a menu of its own first
    virtual void TellDiskIsFull() {}
    bool panelsHidden = false;
};
