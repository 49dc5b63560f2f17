#pragma once

void AddLayoutEditor(); // of the match's pieces, level by level
