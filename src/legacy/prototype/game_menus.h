#pragma once

// The two menus of the older screens. While one is open it takes every touch, so nobody shoots.
void ToggleGameSettings(); // sound, music, controls, giving up
void OpenPauseMenu();
void CloseGameMenus();
