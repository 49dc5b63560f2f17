#pragma once

void AddCallArrowEditor(); // of the arrows that ask for the black's pocket
