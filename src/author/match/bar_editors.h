#pragma once

// F6 moves the language's flag, Shift+F2 the round buttons of a match at a desk.
void AddBarEditors();
