#pragma once

// The editors and the measuring instruments of the game's authors: their keys work with --author.
void OpenAuthorRoom();
