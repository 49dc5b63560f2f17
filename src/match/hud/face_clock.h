#pragma once

#include "engine/ui/widgets.h"

// A turn's clock over the face of who plays, 116 units wide: the time that has gone lies in the shade, a thin ring
// shows the time that is left, and a short hand stands at its end.
void DrawFaceClock(ui::Shape& shape, float left, const engine::Color& ring);
