#pragma once

// How a venue receives whoever may play there now; none where nobody says a word.
const char* GreetingOf(int venue);
