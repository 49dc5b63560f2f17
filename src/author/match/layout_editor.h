#pragma once

void AddLayoutEditors(); // of the match's pieces, level by level: both of them
void AddDesignEditor();
