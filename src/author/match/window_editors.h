#pragma once

void AddWindowEditors(); // of the player card and the final summary of a match
