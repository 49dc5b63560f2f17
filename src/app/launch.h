#pragma once

#include <string>
#include <vector>

// Starts the game as the command line asks for and runs it to its end. The result is the process's exit code.
int LaunchGame(const std::vector<std::string>& arguments);
