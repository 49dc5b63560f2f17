#pragma once

// Leads to more coins or gold, over whatever page the player is on.
void OpenTopUp(bool gold);
