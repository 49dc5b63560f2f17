#pragma once

// The game as players at a desk see it: its doors open with --desk.
void OpenDeskRoom();
