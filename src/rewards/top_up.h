#pragma once

// Leads to more coins or gold. The home has both, so whatever lies over it closes first.
void OpenTopUp(bool gold);
