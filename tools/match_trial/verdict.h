#pragma once

#include <string>
#include <vector>

class Trial;

// What went wrong in a match, and by whose fault, in words. None: all is as it should be.
std::vector<std::string> Judge(Trial& trial);

// Only what can't be put right any more: such a match needn't be played to its end.
std::vector<std::string> JudgeSoFar(Trial& trial);

bool AreBooksEqual(Trial& trial); // both phones have the coins and the history that the server has
