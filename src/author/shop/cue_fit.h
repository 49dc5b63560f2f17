#pragma once

void AddCueFit(); // to F12 in the shop for players at a desk: other ways in which cues lie on their cards
