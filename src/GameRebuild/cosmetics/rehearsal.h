#pragma once

// A card's driver builds its programs when it first draws with them, which takes longer than a frame. While a match
// opens, all that celebrations are made of is drawn once, too small and faint to be seen.
void RehearseCelebrations();
