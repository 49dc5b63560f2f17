#pragma once

#include "device/doors.h"

#include <string>
#include <vector>

// The game's own files lie in the current folder, or beside the build that this program belongs to. Empty: nowhere.
std::string FindAssets();

// Starts the game as the command line asks for and runs it to its end. The result is the process's exit code.
// The rooms are those that this build has around the phone's game.
int LaunchGame(const std::vector<std::string>& arguments, const std::vector<Room>& rooms = {});
