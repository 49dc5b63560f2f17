#pragma once

// Adds the measurements to the table behind F7.
void AddMeasurements();
// Shows how long frames take, when the address that the game was started by asks for it.
void MeasureByLink();
