#pragma once

// The older game: earlier looks and players for today's table, and scenes of their own.
void OpenLegacyRoom();
