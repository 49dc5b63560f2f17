/*
 * Binds F11 to the cue studio and Shift+F11 to the top players.
 */
#pragma once

void AddCueStudio();
