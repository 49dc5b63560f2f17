#pragma once

// Looks of every text on the screen: whole texts of another script in one face, and everything bold.
void AddTextLooks();
