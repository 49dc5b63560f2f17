#pragma once

// What the game server tells unasked reaches the screens that show it.
void ShowServerNews();
