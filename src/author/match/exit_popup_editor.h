#pragma once

void AddExitPopupEditor(); // of the question whether to leave the match
