#pragma once

#include <string>

// How shots are taken by touch. Pro: the table turns the aim, a bar at the left strikes. +Pro: a second finger steers
// the spin meanwhile. Precise: one finger aims and pulls on the table.
class VRXMobileControlProV122565 {
public:
    static constexpr int Precise = 0, Pro = 1, PlusPro = 2;

    static int Mode();
    static bool Enabled() { return Mode() != Precise; }
    static bool PlusProEnabled() { return Mode() == PlusPro; }
    static void SetMode(int mode);

    static bool TapAimEnabled();
    static bool DragAimEnabled();
    static std::string TapAimLabel() { return TapAimEnabled() ? "Tap aim: On" : "Tap aim: Off"; }
    static std::string DragAimLabel() { return DragAimEnabled() ? "Drag aim: On" : "Drag aim: Off"; }
    static void ToggleTapAim();
    static void ToggleDragAim();
};
