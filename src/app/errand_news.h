#pragma once

// Whoever did something else when the server answered reads at the screen's edge what came of his errand.
void TellErrands();
