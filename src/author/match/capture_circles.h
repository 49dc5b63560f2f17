#pragma once

#include "author/tools/column.h"
#include "engine/core/component.h"

#include <functional>

class ManualTablePhysics;

// The circles around a snooker table's pockets that are kept with its layout: shown over the table, and tuned one by
// one. Each change is saved at once. Balls drop where the pockets are drawn, whatever is set here.
class CaptureCircles {
public:
    explicit CaptureCircles(ManualTablePhysics& table) : table(&table) {}
    void DrawProperties(Column& column);
    void DrawOverTable(const std::function<gui::Vec2(gui::Vec2 world)>& onPage) const;

private:
    const engine::Ref<ManualTablePhysics> table;
    int pocket = 0;
    bool areShown = true;
    float x = 0, y = 0, radius = 0; // the fields
};
