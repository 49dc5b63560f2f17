#pragma once

// Earlier versions of the game kept a gift or a spin that wasn't answered yet in ways of their own. After the update it
// is an errand like any other.
void TakeOverEarlierClaims();
