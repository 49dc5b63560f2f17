#pragma once

// F1 at home: the fixed frame of the home's area, and how its background lies in it.
void AddBackgroundFrame();
