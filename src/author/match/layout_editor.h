#pragma once

void AddLayoutEditors(); // of the match's pieces, level by level
