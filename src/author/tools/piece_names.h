#pragma once

#include <string>

// What a piece of the match screen is called in Arabic; nothing for one without a name there.
std::string ArabicNameOfPiece(const std::string& name);
