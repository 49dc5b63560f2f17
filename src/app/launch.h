#pragma once

#include "device/doors.h"

#include <string>
#include <vector>

// Starts the game as the command line asks for and runs it to its end. The result is the process's exit code.
// The rooms are those that this build has around the phone's game.
int LaunchGame(const std::vector<std::string>& arguments, const std::vector<Room>& rooms = {});
