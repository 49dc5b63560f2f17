#pragma once

// Adds the rows that a match has in the table of looks.
void AddMatchLooks();
